// Keeps what the telemetry worker must know again after a restart in the middle of an event.
import { join } from 'node:path';
import * as v from 'valibot';
import { createFileQueue, type FileQueue } from '../../lib/fileQueue.ts';
import { newestFirst, prepareFolder, pruneFiles, readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { WorkerStateSnapshot } from '../../sim/snapshot/savedState.ts';
import { EVENT_SAVE_DELAY_MS, KEPT_FILES, SAVED_LIST_ENTRIES } from './constants.ts';

const VERSION = 1;
const PREFIX = 'event-';

/**
 * A saved snapshot waits in #latest until the timer or a caller runs flush, which writes it to one
 * file per event. Reading happens once, in open, before the instance exists; that is why load
 * needs no promise and keeps giving the same state whatever is saved later.
 */
export class WorkerStateStore {
  readonly #folder: string;
  readonly #queue: FileQueue;
  readonly #found: WorkerStateSnapshot | null;
  #latest: WorkerStateSnapshot | null = null;
  #timer: NodeJS.Timeout | undefined;

  private constructor(folder: string, queue: FileQueue, found: WorkerStateSnapshot | null) {
    this.#folder = folder;
    this.#queue = queue;
    this.#found = found;
  }

  static async open(folder: string, log: Pick<Log, 'warn'>): Promise<WorkerStateStore> {
    const queue = createFileQueue(log, 'event-state');
    const found = await queue(async () => {
      await prepareFolder(folder, PREFIX);
      // The pattern allows only digits before ".json", so "event-7.json" counts and
      // "event-7.json.tmp" does not. Only the newest file is tried; if it fails the check, the
      // store starts with null.
      const [newest] = await newestFirst(folder, /^event-\d+\.json$/);
      return newest ? ((await readChecked(newest, isEventFile))?.snapshot ?? null) : null;
    }, null);
    return new WorkerStateStore(folder, queue, found);
  }

  /** The state of the last event before this start. */
  load(): WorkerStateSnapshot | null {
    return this.#found;
  }

  /** Saves that follow each other quickly become one write, of the last. Offline sessions are not kept. */
  save(snapshot: WorkerStateSnapshot | null): void {
    // Written as a negated comparison so that NaN is turned away along with 0 and negative
    // numbers. A snapshot already waiting stays in place.
    if (!snapshot || !(snapshot.subSessionId > 0)) return;
    this.#latest = snapshot;
    // A running timer is kept, not restarted: the delay counts from the first save, so a steady
    // stream of saves can't put off the write for ever.
    this.#timer ??= setTimeout(() => void this.flush(), EVENT_SAVE_DELAY_MS);
  }

  flush(): Promise<void> {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    // Taken out before the job is queued, so a save during the write starts a new timer and is not
    // lost. The snapshot becomes JSON only inside the job; whoever saved it must not change it
    // until then.
    const snapshot = this.#latest;
    this.#latest = null;
    return this.#queue(async () => {
      if (!snapshot) return;
      const path = join(this.#folder, `${PREFIX}${snapshot.subSessionId}.json`);
      await writeFileAtomic(path, JSON.stringify({ version: VERSION, snapshot }), `${path}.tmp`);
      // Runs after the write, so the new file counts among those kept.
      await pruneFiles(this.#folder, PREFIX, KEPT_FILES);
    }, undefined);
  }

  dispose(): Promise<void> {
    return this.flush();
  }
}

/**
 * JSON.stringify writes NaN and Infinity as null, which fails here, so a single such value in a
 * required number makes the whole file invalid.
 */
const number = v.pipe(v.number(), v.finite());
const record = v.looseObject({});
/**
 * A list that is too long fails the check; it is not cut.
 */
const list = <T extends v.GenericSchema>(entry: T) => v.pipe(v.array(entry), v.maxLength(SAVED_LIST_ENTRIES));
const byCar = <T extends v.GenericSchema>(value: T) => list(v.looseTuple([number, value]));
const sectors = v.array(v.nullable(number));

/**
 * Optional fields may be absent, but cachedRoundResults must be there, even if null. A new field
 * has to be optional too, or files saved without it no longer pass. Entries checked as record may
 * hold anything.
 */
const snapshotSchema = v.looseObject({
  subSessionId: number,
  liveSessionNum: number,
  eventEpoch: number,
  gridSessionNum: number,
  sessionTimeSec: number,
  gridLocked: v.boolean(),
  checkeredSeen: v.boolean(),
  gridSnapshot: byCar(number),
  qualSnapshot: byCar(record),
  finishLock: byCar(record),
  line: v.optional(byCar(record)),
  drivers: v.optional(byCar(record)),
  leftOn: v.optional(byCar(record)),
  runs: v.optional(byCar(record)),
  pit: byCar(record),
  stintPace: byCar(record),
  sectorBests: v.optional(byCar(sectors)),
  driverSectors: v.optional(byCar(list(v.looseTuple([v.string(), sectors])))),
  endurance: v.looseObject({
    cars: byCar(record),
    stintHistory: byCar(record),
    driverChanges: list(v.unknown()),
    driverBests: list(v.looseTuple([v.string(), record])),
  }),
  eventBests: v.optional(list(v.looseTuple([number, list(record)]))),
  homeAt: v.optional(list(v.looseTuple([number, byCar(number)]))),
  retired: v.optional(list(v.looseTuple([number, list(number)]))),
  scheduledLaps: v.optional(record),
  cachedRoundResults: v.nullable(list(v.unknown())),
  own: v.optional(
    v.looseObject({
      trackId: number,
      savedAtMs: number,
      blocks: list(v.looseObject({ sessionNum: number, name: v.string(), rows: list(record) })),
      seats: list(v.looseTuple([v.string(), number])),
      learnt: v.optional(list(v.nullable(number))),
      table: v.optional(v.looseObject({ standings: list(v.looseTuple([v.string(), record])) })),
    }),
  ),
});

export function isWorkerStateSnapshot(value: unknown): value is WorkerStateSnapshot {
  return v.is(snapshotSchema, value);
}

/**
 * Any other version fails as a whole, so raising VERSION gives up the state in existing files.
 */
function isEventFile(value: unknown): value is { version: number; snapshot: WorkerStateSnapshot } {
  return v.is(v.looseObject({ version: v.literal(VERSION), snapshot: snapshotSchema }), value);
}
