// What is on air by the operator's hand and stands in no setting: a restart in the middle of it goes on with it.
import { join } from 'node:path';
import isEqual from 'fast-deep-equal';
import * as v from 'valibot';
import type { PitLaneState } from '#common/domain/live/payloads.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { HubMeta } from '../hubMeta.ts';

/** Times are wall clock, ms. */
export interface WordsOnAir {
  readonly text: string;
  readonly at: number;
  /** Race control's own can wait before they are put on air. */
  readonly saidAt?: number;
  /** Null when somebody has to end it. */
  readonly endsAt: number | null;
  /** The session that they were put on air in; null until a live state names it. */
  readonly session: string | null;
  /** Who of race control sits there. */
  readonly by?: string;
  /** The prepared announcements that they answer. */
  readonly offers: readonly string[];
  /** Numbers of the cars whose incident they tell. */
  readonly cars?: readonly string[];
}

export interface PitLaneMemory {
  readonly pitLane: PitLaneState | null;
  readonly sessionKey: string | null;
  /** The race was stopped, and hasn't gone green since. */
  readonly neutralised: boolean;
  /** The race has gone on since, and nobody has seen its flags. */
  readonly isUnseen: boolean;
}

export interface OnAirByHand extends Pick<HubMeta, 'activeBumper' | 'activeSequences' | 'cautionCause'> {
  readonly announcement: WordsOnAir | null;
  /** As `WordsOnAir.endsAt`. */
  readonly bumperEndsAt: number | null;
  readonly pitLane: PitLaneMemory | null;
}

export interface OnAirMemory {
  /** What an earlier run had on air until a moment ago; of another show, only its sequences. */
  recall(): OnAirByHand | null;
  keep(onAir: OnAirByHand): void;
  /** Deletes what is there, with the names in it. `forGood`: the service ends, and nothing more is kept. */
  forget(forGood: boolean): Promise<void>;
  /** Resolves when everything is written. */
  dispose(): Promise<void>;
}

export const nothingOnAir: OnAirByHand = {
  announcement: null,
  activeBumper: null,
  bumperEndsAt: null,
  pitLane: null,
  activeSequences: [],
  cautionCause: null,
};

/** One more with every change of what is kept. */
const VERSION = 3;
const BEAT_MS = 15_000;
/** Longer than a restart takes. Whoever starts later begins another show. */
const EXPIRE_MS = 3 * 60_000;

const fileSchema = v.object({ version: v.literal(VERSION), aliveAt: v.number(), onAir: v.looseObject({}) });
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
  let namesForgottenAt = Number.NEGATIVE_INFINITY;
  let forgottenCause: OnAirByHand['cautionCause'] = null;
  let isEnding = false;

  const write = () => {
    const text = JSON.stringify({ version: VERSION, aliveAt: now(), onAir: kept });
    return queue(() => writeFileAtomic(path, text, `${path}.tmp`), undefined);
  };
  const remove = () => {
    clearInterval(beat);
    return queue(() => removeFile(path), undefined);
  };

  return {
    recall() {
      if (!found) return null;
      const onAir: OnAirByHand = { ...nothingOnAir, ...(found.onAir as object) };
      if (now() - found.aliveAt < EXPIRE_MS) return onAir;
      // The scene is still as they have left it, and only who ends them gets the one before back. None goes on by itself.
      const activeSequences = onAir.activeSequences.map(({ id, frame }) => ({ id, frame }));
      return { ...nothingOnAir, activeSequences };
    },
    keep({ announcement: words, cautionCause: cause, ...unnamed }) {
      // What names somebody and was on air when names had to be forgotten isn't written down again.
      const announcement = words && words.at > namesForgottenAt ? words : null;
      const cautionCause = cause === forgottenCause ? null : cause;
      const onAir: OnAirByHand = { ...unnamed, announcement, cautionCause };
      if (isEnding) return;
      const before = kept;
      kept = onAir;
      if (isEqual(onAir, before)) return;
      clearInterval(beat);
      if (isEqual(onAir, nothingOnAir)) return void remove();
      void write();
      beat = setInterval(write, BEAT_MS).unref();
    },
    forget(forGood) {
      isEnding = forGood;
      namesForgottenAt = now();
      forgottenCause = kept.cautionCause ?? forgottenCause;
      kept = nothingOnAir;
      return remove();
    },
    dispose() {
      clearInterval(beat);
      return queue(async () => {}, undefined);
    },
  };
}
