// Keeps the finishes that the operator has yet to count: he may close the application after the race and do it next day.
import { join } from 'node:path';
import * as v from 'valibot';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { RaceFinish } from '../championships/contracts.ts';

export interface WaitingFinish {
  /** Whose data was in use; older files don't tell. */
  dataScope?: string;
  /** The championship that was on air at the flag. */
  championshipId: string;
  race: RaceFinish;
}

const VERSION = 1;

export function waitingFinishFile(folder: string, log: Pick<Log, 'warn'>) {
  const path = join(folder, 'waiting-finish.json');
  const inTurn = createFileQueue(log, 'waiting-finish');
  return {
    load: (): Promise<WaitingFinish[]> =>
      inTurn(async () => [(await readChecked(path, isWaitingFile))?.waiting ?? []].flat(), []),
    save(waiting: readonly WaitingFinish[]): Promise<void> {
      const text = JSON.stringify({ version: VERSION, waiting });
      return inTurn(() => writeFileAtomic(path, text, `${path}.tmp`), undefined);
    },
  };
}

const row = v.looseObject({
  custId: v.number(),
  carNumber: v.string(),
  driverName: v.string(),
  team: v.string(),
  finishPos: v.number(),
  classPos: v.number(),
  startPos: v.number(),
  lapsLed: v.number(),
  fastestLap: v.boolean(),
  dnf: v.boolean(),
  dsq: v.boolean(),
});

const finish = v.looseObject({
  dataScope: v.optional(v.string()),
  championshipId: v.string(),
  race: v.looseObject({
    roundKey: v.string(),
    finish: v.looseObject({ label: v.string(), rows: v.array(row) }),
  }),
});

const fileSchema = v.looseObject({
  version: v.literal(VERSION),
  /** Older files hold one race, or none. */
  waiting: v.nullable(v.union([v.array(finish), finish])),
});

function isWaitingFile(value: unknown): value is { waiting: WaitingFinish[] | WaitingFinish | null } {
  return v.is(fileSchema, value);
}
