// Keeps the finishes that no championship has taken yet.
import { join } from 'node:path';
import * as v from 'valibot';
import type { NamedDriver } from '#common/league/points/findEntries.ts';
import type { ChampionshipRound } from '#common/league/points/types.ts';
import { createFileQueue, type FileQueue } from '../../lib/fileQueue.ts';
import { readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import { FINISHES_EXPIRE_MS } from './constants.ts';

export interface PendingFinish {
  subSessionId: number;
  sessionNum: number;
  label: string;
  round: ChampionshipRound;
  /** The rounds that the championship held when the race ended. */
  storeRoundIds: string[];
  /** The league that the race was run for, by the scope of its data. Absent in older files. */
  dataScope?: string;
}

/** A race that the operator has yet to count in the championship that it was run in. */
export interface WaitingRace {
  championshipId: string;
  /** As `raceKeyOf` gives it. */
  roundKey: string;
  drivers: readonly NamedDriver[];
}

interface FinishesFile {
  version: number;
  /** Wall clock, milliseconds. */
  savedAt: number;
  finishes: unknown[];
}

const VERSION = 1;

export class PendingFinishStore {
  readonly #path: string;
  readonly #queue: FileQueue;
  readonly #now: () => number;

  constructor(folder: string, log: Pick<Log, 'warn'>, now: () => number = Date.now) {
    this.#path = join(folder, 'pending-finishes.json');
    this.#queue = createFileQueue(log, 'pending-finishes');
    this.#now = now;
  }

  /** Empty when they are too old to be confirmed. One that is damaged takes no other with it. */
  load(): Promise<PendingFinish[]> {
    return this.#queue(async () => {
      const file = await readChecked(this.#path, isFinishesFile);
      return file && this.#now() - file.savedAt <= FINISHES_EXPIRE_MS ? file.finishes.filter(isFinish) : [];
    }, []);
  }

  save(finishes: readonly PendingFinish[]): Promise<void> {
    const text = JSON.stringify({ version: VERSION, savedAt: this.#now(), finishes });
    return this.#queue(() => writeFileAtomic(this.#path, text, `${this.#path}.tmp`), undefined);
  }
}

const finishSchema = v.looseObject({
  subSessionId: v.pipe(v.number(), v.gtValue(0)),
  sessionNum: v.number(),
  label: v.string(),
  storeRoundIds: v.array(v.string()),
  dataScope: v.optional(v.string()),
  round: v.looseObject({
    roundId: v.string(),
    rows: v.array(v.looseObject({ custId: v.number(), finishPos: v.number() })),
  }),
});

const fileSchema = v.looseObject({
  version: v.literal(VERSION),
  savedAt: v.number(),
  finishes: v.array(v.unknown()),
});

function isFinish(value: unknown): value is PendingFinish {
  return v.is(finishSchema, value);
}

function isFinishesFile(value: unknown): value is FinishesFile {
  return v.is(fileSchema, value);
}
