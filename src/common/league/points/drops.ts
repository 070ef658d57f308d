// The worst rounds that a championship leaves out.

import { sum } from '../../lib/sum.ts';

export function wholeDropWorst(setting: number | undefined): number {
  return Math.max(0, Math.trunc(setting || 0));
}

/** Nothing is dropped until more rounds are scored than may be dropped. */
export function dropCount(dropWorst: number, scoredRounds: number): number {
  return scoredRounds > dropWorst ? dropWorst : 0;
}

export function dropLowest(scores: readonly number[], count: number): { kept: number; dropped: number } {
  const ascending = scores.toSorted((a, b) => a - b);
  return { kept: sum(ascending.slice(count)), dropped: sum(ascending.slice(0, count)) };
}
