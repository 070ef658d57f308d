// A list of what happened outlives a reload of its window, as long as the same event is run.
import { isRecord } from '#common/lib/isRecord.ts';

interface StoredRow {
  readonly sessionKey: string;
  /** Seconds. */
  readonly sessionTime: number;
  /** The page's clock, ms. */
  readonly wallTime: number;
  readonly carNumber: string;
}

interface RunningSession {
  /** What is run: rows of anything else are of no use. */
  readonly event: string;
  readonly sessionKey: string;
  /** Seconds. */
  readonly sessionTime: number;
}

export interface StoredRows<Row> {
  read(now: RunningSession): readonly Row[];
  write(event: string, rows: readonly Row[]): void;
}

/** A list may change several times a second. */
const WRITE_MS = 1000;
const MAX_AGE_MS = 12 * 3_600_000;
/** A clock that stands before what has happened is that of another run. */
const CLOCK_SEC = 5;

const lists = ['qor.events', 'qor.incidents'] as const;

/** Whether a window keeps the lists now or not. */
export function forgetStoredRows(): void {
  for (const key of lists) localStorage.removeItem(key);
}

export function storedRows<Row extends StoredRow>(key: (typeof lists)[number]): StoredRows<Row> {
  let next: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  function flush() {
    clearTimeout(timer);
    timer = undefined;
    if (next === null) return;
    try {
      localStorage.setItem(key, next);
    } catch (error) {
      console.warn(`[QOR] ${key} could not be stored:`, error);
    }
    next = null;
  }
  globalThis.addEventListener?.('pagehide', flush);

  return {
    read({ event, sessionKey, sessionTime }) {
      const stored = parse(localStorage.getItem(key));
      const isOfThisRun = (row: StoredRow) =>
        Date.now() - row.wallTime < MAX_AGE_MS &&
        (row.sessionKey !== sessionKey || row.sessionTime <= sessionTime + CLOCK_SEC);
      const known =
        isRecord(stored) && stored.event === event && Array.isArray(stored.rows) ? stored.rows : [];
      const rows = known.filter((row): row is Row => isStoredRow(row) && isOfThisRun(row));
      // It names drivers, and their league may have withdrawn them since.
      if (rows.length === 0) localStorage.removeItem(key);
      return rows;
    },
    write(event, rows) {
      next = JSON.stringify({ event, rows });
      timer ??= setTimeout(flush, WRITE_MS);
    },
  };
}

function isStoredRow(row: unknown): row is StoredRow {
  return (
    isRecord(row) &&
    typeof row.sessionKey === 'string' &&
    typeof row.sessionTime === 'number' &&
    typeof row.wallTime === 'number' &&
    typeof row.carNumber === 'string'
  );
}

function parse(text: string | null): unknown {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}
