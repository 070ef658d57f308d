// Keeps the finishes that a league hasn't taken yet: the service may be started anew before the league is back.
import { join } from 'node:path';
import * as v from 'valibot';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { SubmissionRecord } from './submissionRecord.ts';
import type { Submission } from './submitLeagueResults.ts';

export interface UnsentFinish {
  /** Whose data was in use; older files don't tell. */
  dataScope?: string;
  championshipId: string;
  /** With its event, once that is known. */
  submission: Submission;
  trigger: SubmissionRecord['trigger'];
  /** Of an event that was driven without a league. */
  isTest: boolean;
}

export interface UnsentFinishes {
  load(): Promise<readonly UnsentFinish[]>;
  save(finishes: readonly UnsentFinish[]): Promise<void>;
}

const VERSION = 1;

export function unsentFinishesFile(folder: string, log: Pick<Log, 'warn'>): UnsentFinishes {
  const path = join(folder, 'unsent-finishes.json');
  const inTurn = createFileQueue(log, 'unsent-finishes');
  return {
    load: () => inTurn(async () => (await readChecked(path, isFinishesFile))?.finishes ?? [], []),
    save(finishes) {
      const text = JSON.stringify({ version: VERSION, finishes });
      return inTurn(() => writeFileAtomic(path, text, `${path}.tmp`), undefined);
    },
  };
}

const fileSchema = v.looseObject({
  version: v.literal(VERSION),
  finishes: v.array(
    v.looseObject({
      dataScope: v.optional(v.string()),
      championshipId: v.string(),
      trigger: v.picklist(['auto', 'manual']),
      isTest: v.boolean(),
      submission: v.looseObject({
        leagueId: v.string(),
        seasonId: v.string(),
        captureKey: v.string(),
        label: v.string(),
        subsessionId: v.number(),
        sessionNum: v.number(),
        capturedAt: v.pipe(v.string(), v.isoTimestamp()),
        rows: v.array(v.looseObject({ custId: v.number(), finishPos: v.number() })),
      }),
    }),
  ),
});

function isFinishesFile(value: unknown): value is { finishes: UnsentFinish[] } {
  return v.is(fileSchema, value);
}
