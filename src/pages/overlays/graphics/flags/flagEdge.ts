// When a change of flag is news.
import type { BannerFlag } from './flagCopy.ts';

/** A race without any flag for so long runs under green. */
export const GREEN_RUNNING_MS = 3000;

export interface FlagEdge {
  /** The last flag that was out; null before the first one, which is no news. */
  readonly last: BannerFlag | null;
  /** Since when the race has run without a flag. */
  readonly flaglessSince: number | null;
}

export interface FlagSeen {
  readonly flag: BannerFlag | null;
  /** The race is under way. */
  readonly racing: boolean;
  /** Any clock in ms. */
  readonly now: number;
}

export const noFlagSeen: FlagEdge = { last: null, flaglessSince: null };

export function stepFlagEdge(
  { last, flaglessSince }: FlagEdge,
  { flag, racing, now }: FlagSeen,
): { edge: FlagEdge; isNews: boolean } {
  if (!flag) return { edge: { last, flaglessSince: racing ? (flaglessSince ?? now) : null }, isNews: false };
  const ranGreen = flaglessSince !== null && now - flaglessSince >= GREEN_RUNNING_MS;
  // The green flag itself is news after any other one, however long the restart takes.
  const before = ranGreen && flag !== 'green' ? 'green' : last;
  return { edge: { last: flag, flaglessSince: null }, isNews: before !== null && before !== flag };
}
