import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';

/** All cars of the chosen classes: the pylon turns its own pages. */
export function allOfClasses(tower: Leaderboard): Leaderboard {
  const all = Number.POSITIVE_INFINITY;
  return { ...tower, maxRows: all, maxPerClass: all, cycleBottom: false, groupByClass: false };
}
