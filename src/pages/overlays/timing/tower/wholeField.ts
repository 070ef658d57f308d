import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';

/** For looks that always tell of the whole field, in one list: `useTowerField` then gives all of its cars. */
export function wholeField(tower: Leaderboard): Leaderboard {
  return {
    ...tower,
    classOnly: null,
    top3PerClass: false,
    focusedClassOnly: false,
    cycleBottom: false,
    groupByClass: false,
    maxRows: Number.MAX_SAFE_INTEGER,
  };
}
