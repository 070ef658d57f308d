// Keeps the show-caller's bests in one file, so that a restart in the middle of qualifying costs nothing.
import { join } from 'node:path';
import * as v from 'valibot';
import { createFileQueue, type FileQueue } from '../../lib/fileQueue.ts';
import { prepareFolder, readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { ShowcallerBests } from '../contracts.ts';
import type { PracticeBests, SessionBests } from './bests.ts';
import { KEPT_PRACTICE, KEPT_SESSIONS, WRITE_DELAY_MS } from './constants.ts';

/**
 * Written into the file and required on reading: a file with another number fails `isBestsFile` as
 * a whole.
 */
const VERSION = 1;
const NAME = 'showcaller-bests';

/** Newest first. */
interface Kept {
  sessions: readonly SessionBests[];
  practice: readonly PracticeBests[];
}

export class ShowcallerBestsStore implements ShowcallerBests {
  readonly persistent = true;
  readonly #path: string;
  readonly #queue: FileQueue;
  #kept: Kept;
  /**
   * Set by each change and cleared when a write begins, so that a flush with nothing new leaves
   * the file alone.
   */
  #isDirty = false;
  #timer: NodeJS.Timeout | undefined;

  private constructor(path: string, queue: FileQueue, kept: Kept) {
    this.#path = path;
    this.#queue = queue;
    this.#kept = kept;
  }

  static async open(folder: string, log: Pick<Log, 'warn'>): Promise<ShowcallerBestsStore> {
    const path = join(folder, `${NAME}.json`);
    const queue = createFileQueue(log, NAME);
    const kept = await queue(
      async () => {
        await prepareFolder(folder, NAME);
        const file = await readChecked(path, isBestsFile);
        // Cut after the filter, so that damaged records take up none of the eight places.
        return {
          sessions: (file?.sessions ?? []).filter(isSessionBests).slice(0, KEPT_SESSIONS),
          practice: (file?.practice ?? []).filter(isPracticeBests).slice(0, KEPT_PRACTICE),
        };
      },
      { sessions: [], practice: [] },
    );
    return new ShowcallerBestsStore(path, queue, kept);
  }

  load(key: string): SessionBests | null {
    return this.#kept.sessions.find((bests) => bests.key === key) ?? null;
  }

  /**
   * The record goes to the front in place of any with the same key; a ninth falls off the end.
   */
  save(bests: SessionBests): void {
    const others = this.#kept.sessions.filter((other) => other.key !== bests.key);
    this.#keep({ sessions: [bests, ...others].slice(0, KEPT_SESSIONS) });
  }

  loadPractice(): readonly PracticeBests[] {
    return this.#kept.practice;
  }

  savePractice(record: PracticeBests): void {
    const others = this.#kept.practice.filter((other) => other.eventKey !== record.eventKey);
    this.#keep({ practice: [record, ...others].slice(0, KEPT_PRACTICE) });
  }

  /**
   * Writes now instead of when the timer ends. The task reads `#kept` when its turn comes, so
   * changes made while it waits in the queue go along.
   */
  flush(): Promise<void> {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    return this.#queue(async () => {
      if (!this.#isDirty) return;
      // Cleared before the write, not after: a `save` during the await sets it again, and that
      // change still gets written.
      this.#isDirty = false;
      try {
        const text = JSON.stringify({ version: VERSION, ...this.#kept });
        await writeFileAtomic(this.#path, text, `${this.#path}.tmp`);
      } catch (error) {
        // The change is still unsaved, so the next flush, after a later change or from `dispose`,
        // writes it.
        this.#isDirty = true;
        throw error;
      }
    }, undefined);
  }

  dispose(): Promise<void> {
    return this.flush();
  }

  #keep(change: Partial<Kept>): void {
    this.#kept = { ...this.#kept, ...change };
    this.#isDirty = true;
    // The delay runs from the first change, and later ones join the same write. Starting it anew
    // each time would let steady saving put the write off.
    this.#timer ??= setTimeout(() => void this.flush(), WRITE_DELAY_MS);
  }
}

/**
 * `JSON.parse` turns a literal such as 1e999 into Infinity, which `finite` refuses.
 */
const number = v.pipe(v.number(), v.finite());
const time = v.nullable(number);
const splits = v.array(time);
const layout = { trackId: number, bounds: v.array(number) };
const byClass = v.array(v.tuple([number, splits]));
const byDriver = <T extends v.GenericSchema>(value: T) => v.array(v.tuple([v.string(), value]));

/**
 * Has to keep step with `SessionBests`: `v.is` lets keys pass that aren't listed here, so a new
 * field would come in unchecked under the type.
 */
const sessionSchema = v.object({
  ...layout,
  key: v.string(),
  sectors: number,
  sessionTime: number,
  classBest: byClass,
  pbSplits: byDriver(splits),
  bestLap: byDriver(v.object({ time: number, cum: v.nullable(splits) })),
  sim: byDriver(v.object({ value: time, changedAt: time })),
});
const practiceSchema = v.object({ ...layout, eventKey: v.string(), sessionNum: number, classBest: byClass });
/**
 * The records stay `unknown` at this stage; with their schemas in here, one bad record would fail
 * the file.
 */
const fileSchema = v.object({
  version: v.literal(VERSION),
  sessions: v.array(v.unknown()),
  practice: v.array(v.unknown()),
});

function isSessionBests(value: unknown): value is SessionBests {
  return v.is(sessionSchema, value);
}

function isPracticeBests(value: unknown): value is PracticeBests {
  return v.is(practiceSchema, value);
}

function isBestsFile(value: unknown): value is v.InferOutput<typeof fileSchema> {
  return v.is(fileSchema, value);
}
