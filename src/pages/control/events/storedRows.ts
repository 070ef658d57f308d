// A list of what happened outlives a reload of its window, as long as the same event is run; and windows that are opened
// later, also on other machines, begin with it.

import { type RaceList, raceListPath, raceLists } from '#common/domain/localPaths.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { accessKeyHeader } from '../../core/server/accessKey.ts';
import { fetchAnswer } from '../../core/server/fetchAnswer.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';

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
  /** The newer one of the service's list and this browser's. */
  read(now: RunningSession): Promise<readonly Row[]>;
  write(event: string, rows: readonly Row[]): void;
}

/** A list may change several times a second. */
const WRITE_MS = 1000;
const MAX_AGE_MS = 12 * 3_600_000;
/** A clock that stands before what has happened is that of another run. */
const CLOCK_SEC = 5;

const storageKey = (list: RaceList) => `qor.${list}`;

/** Whether a window keeps the lists now or not. */
export function forgetStoredRows(): void {
  for (const list of raceLists) {
    localStorage.removeItem(storageKey(list));
    tellService(list, 'null');
  }
}

function tellService(list: RaceList, text: string): void {
  const headers = { 'content-type': 'application/json', ...accessKeyHeader() };
  // Without the service, or the right to change anything there, this browser alone remembers it.
  fetch(overlayBaseUrl() + raceListPath(list), { method: 'POST', headers, body: text }).catch(() => {});
}

export function storedRows<Row extends StoredRow>(list: RaceList): StoredRows<Row> {
  const key = storageKey(list);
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
    tellService(list, next);
    next = null;
  }
  globalThis.addEventListener?.('pagehide', flush);

  return {
    async read({ event, sessionKey, sessionTime }) {
      const answer = await fetchAnswer(raceListPath(list));
      const isOfThisRun = (row: StoredRow) =>
        Date.now() - row.wallTime < MAX_AGE_MS &&
        (row.sessionKey !== sessionKey || row.sessionTime <= sessionTime + CLOCK_SEC);
      const rowsOf = (stored: unknown): readonly Row[] => {
        const known =
          isRecord(stored) && stored.event === event && Array.isArray(stored.rows) ? stored.rows : [];
        return known.filter((row): row is Row => isStoredRow(row) && isOfThisRun(row));
      };
      const own = rowsOf(parse(localStorage.getItem(key)));
      // It names drivers, and their league may have withdrawn them since.
      if (own.length === 0) localStorage.removeItem(key);
      const shared = rowsOf(answer?.list);
      return (shared[0]?.wallTime ?? 0) >= (own[0]?.wallTime ?? 0) ? shared : own;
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
