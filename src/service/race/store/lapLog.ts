// Keeps every completed lap on disk: one file a session, one lap a line.
import { appendFile, truncate } from 'node:fs/promises';
import { join } from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { HistoryLap } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { createFileQueue, type FileQueue } from '../../lib/fileQueue.ts';
import { newestFirst, prepareFolder, readOrSetAside } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import { MAX_LAP_ROWS } from '../steppers/constants.ts';
import type { CompletedLap } from '../steppers/recordLaps.ts';
import { KEPT_FILES, LAP_LOG_SLACK_ROWS } from './constants.ts';

export interface StoredLaps {
  carIdx: number;
  /** Oldest first. */
  laps: HistoryLap[];
}

interface SessionLog {
  path: string;
  rows: number;
  cars: Set<number>;
  /** Not on disk yet: the last write failed, or has still to come. */
  unwritten: CompletedLap[];
  /** The file may end in half a line. */
  isTorn: boolean;
}

const PREFIX = 'laps-';
/** Read in about a millisecond. */
const SLICE_ROWS = 500;

export class LapLog {
  readonly #folder: string;
  readonly #queue: FileQueue;
  #session: SessionLog | null = null;
  #isDisposed = false;

  constructor(folder: string, log: Pick<Log, 'warn'>) {
    this.#folder = folder;
    this.#queue = createFileQueue(log, 'lap-log');
    void this.#queue(() => prepareFolder(folder, PREFIX), undefined);
  }

  /** From here on laps belong to this session. Gives those that it has already. */
  open(subSessionId: number, sessionNum: number): Promise<StoredLaps[]> {
    if (this.#isDisposed || !(subSessionId > 0)) return Promise.resolve([]);
    const path = join(this.#folder, `${PREFIX}${subSessionId}-${sessionNum}.ndjson`);
    const session: SessionLog = { path, rows: 0, cars: new Set(), unwritten: [], isTorn: true };
    const previous = this.#session;
    if (previous) void this.#queue(() => writeLaps(previous), undefined);
    this.#session = session;
    const stored = this.#queue(async () => {
      const rows = await readRows(path);
      session.isTorn = false;
      session.rows = rows.length;
      session.cars = new Set(rows.map((row) => row.carIdx));
      return lapsByCar(rows);
    }, []);
    void this.#queue(() => this.#deleteOldLogs(path), undefined);
    return stored;
  }

  append(rows: readonly CompletedLap[]): void {
    const session = this.#session;
    if (this.#isDisposed || !session || rows.length === 0) return;
    session.unwritten.push(...rows);
    void this.#queue(() => writeLaps(session), undefined);
  }

  /** Resolves once every lap is on disk or could not be written. */
  dispose(): Promise<void> {
    this.#isDisposed = true;
    const session = this.#session;
    return this.#queue(async () => session && writeLaps(session), undefined).then(() => {});
  }

  /** Those that were set aside count too. */
  async #deleteOldLogs(current: string): Promise<void> {
    const others = (await newestFirst(this.#folder, /^laps-/)).filter((path) => path !== current);
    for (const path of others.slice(KEPT_FILES - 1)) await removeFile(path);
  }
}

async function writeLaps(session: SessionLog): Promise<void> {
  const { path, cars } = session;
  const batch = session.unwritten.slice();
  if (batch.length === 0) return;
  if (session.isTorn) await readWhole(path);
  session.isTorn = true;
  await appendFile(path, toLines(batch), { flush: true });
  session.isTorn = false;
  session.unwritten.splice(0, batch.length);
  session.rows += batch.length;
  for (const { carIdx } of batch) cars.add(carIdx);
  if (session.rows > (cars.size + 1) * MAX_LAP_ROWS + LAP_LOG_SLACK_ROWS) await compact(session);
}

/** Leaves the newest laps of each car. */
async function compact(session: SessionLog): Promise<void> {
  const { path } = session;
  const cars = lapsByCar(await readRows(path));
  const pieces = cars.values().map(({ carIdx, laps }) => toLines(laps.map((lap) => ({ carIdx, ...lap }))));
  await writeFileAtomic(path, pieces, `${path}.tmp`);
  session.rows = cars.reduce((rows, { laps }) => rows + laps.length, 0);
}

/** A long race has thousands of rows: between the slices the race goes on. */
async function readRows(path: string): Promise<CompletedLap[]> {
  const lines = (await readWhole(path)).split('\n');
  const rows: CompletedLap[] = [];
  for (let start = 0; start < lines.length; start += SLICE_ROWS) {
    rows.push(...lines.slice(start, start + SLICE_ROWS).flatMap((line) => parseLine(line) ?? []));
    await nextTurn();
  }
  return rows;
}

/** The file's whole lines. What a crash left of the last one is cut off, so that the next lap begins a new line. */
async function readWhole(path: string): Promise<string> {
  const bytes = (await readOrSetAside(path)) ?? Buffer.alloc(0);
  const end = bytes.lastIndexOf('\n') + 1;
  if (end < bytes.length) await truncate(path, end);
  return bytes.toString('utf8', 0, end);
}

function parseLine(line: string): CompletedLap | null {
  try {
    return parseLapLogLine(JSON.parse(line));
  } catch {
    return null;
  }
}

export function parseLapLogLine(value: unknown): CompletedLap | null {
  if (!isRecord(value) || !Array.isArray(value.sectors)) return null;
  const { carIdx, lap, timeSec, sectors } = value;
  const isWhole = Number.isInteger(carIdx) && Number.isFinite(lap) && Number.isFinite(timeSec);
  if (!isWhole || !sectors.every((sector) => sector === null || Number.isFinite(sector))) return null;
  return { carIdx, lap, timeSec, sectors } as CompletedLap;
}

/** The newest laps of each car. A lap that comes again begins a race that was run anew: the old one's laps go. */
function lapsByCar(rows: readonly CompletedLap[]): StoredLaps[] {
  const byCar = new Map<number, HistoryLap[]>();
  for (const { carIdx, ...row } of rows) {
    const laps = byCar.get(carIdx) ?? [];
    while ((laps.at(-1)?.lap ?? Number.NEGATIVE_INFINITY) >= row.lap) laps.pop();
    laps.push(row);
    byCar.set(carIdx, laps);
  }
  return Array.from(byCar, ([carIdx, laps]) => ({ carIdx, laps: laps.slice(-MAX_LAP_ROWS) }));
}

function toLines(rows: readonly CompletedLap[]): string {
  return rows.map((row) => `${JSON.stringify(row)}\n`).join('');
}
