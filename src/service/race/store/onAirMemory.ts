// What is on air by the operator's hand and stands in no setting: a restart in the middle of it goes on with it.
import { join } from 'node:path';
import isEqual from 'fast-deep-equal';
import * as v from 'valibot';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { HubMeta } from '../hubMeta.ts';

/** Ends are wall clock, ms; null when somebody has to end it. */
export interface OnAirByHand
  extends Pick<HubMeta, 'announcement' | 'activeBumper' | 'pitLane' | 'activeSequences' | 'cautionCause'> {
  readonly announcementEndsAt: number | null;
  readonly bumperEndsAt: number | null;
}

export interface OnAirMemory {
  /** What an earlier run had on air until a moment ago. */
  recall(): OnAirByHand | null;
  keep(onAir: OnAirByHand): void;
  /** Deletes what is there, with the names in it. `forGood`: the service ends, and nothing more is kept. */
  forget(forGood: boolean): Promise<void>;
  /** Resolves when everything is written. */
  dispose(): Promise<void>;
}

export const nothingOnAir: OnAirByHand = {
  announcement: null,
  announcementEndsAt: null,
  activeBumper: null,
  bumperEndsAt: null,
  pitLane: null,
  activeSequences: [],
  cautionCause: null,
};

const BEAT_MS = 15_000;
/** Longer than a restart takes. Whoever starts later begins another show. */
const EXPIRE_MS = 3 * 60_000;

const fileSchema = v.object({ version: v.literal(1), aliveAt: v.number(), onAir: v.looseObject({}) });
const isOnAirFile = (value: unknown): value is v.InferOutput<typeof fileSchema> => v.is(fileSchema, value);

export async function openOnAirMemory(
  folder: string,
  log: Pick<Log, 'warn'>,
  now: () => number = Date.now,
): Promise<OnAirMemory> {
  const path = join(folder, 'on-air.json');
  const queue = createFileQueue(log, 'on-air');
  const found = await queue(() => readChecked(path, isOnAirFile), null);
  let kept = nothingOnAir;
  let beat: NodeJS.Timeout | undefined;
  let isEnding = false;

  const write = () => {
    const text = JSON.stringify({ version: 1, aliveAt: now(), onAir: kept });
    return queue(() => writeFileAtomic(path, text, `${path}.tmp`), undefined);
  };
  const remove = () => {
    clearInterval(beat);
    return queue(() => removeFile(path), undefined);
  };

  return {
    recall: () =>
      found && now() - found.aliveAt < EXPIRE_MS ? { ...nothingOnAir, ...(found.onAir as object) } : null,
    keep(onAir) {
      if (isEnding || isEqual(onAir, kept)) return;
      kept = onAir;
      clearInterval(beat);
      if (isEqual(onAir, nothingOnAir)) return void remove();
      void write();
      beat = setInterval(write, BEAT_MS).unref();
    },
    forget(forGood) {
      isEnding = forGood;
      return remove();
    },
    dispose() {
      clearInterval(beat);
      return queue(async () => {}, undefined);
    },
  };
}
