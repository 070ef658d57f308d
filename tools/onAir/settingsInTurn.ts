/*
 * Keeps a fixed list of scene patches and hands out one for a turn number, so that a caller who
 * counts up goes through them in a cycle. The patches differ in columns, metrics, layouts and
 * stats, so figures missing from one can come up in another. Nothing is remembered between calls:
 * the same turn gives the same patch.
 */
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';

/** What operators can choose to be told of a car: each figure has its turn. */
const choices: readonly ScenePatch[] = [
  {
    leaderboard: { columns: ['pos', 'num', 'name', 'class', 'int', 'last'], groupByClass: true },
    ticker: { columns: ['pos', 'num', 'name', 'gap', 'last'] },
    horizontalLeaderboard: { metric: 'interval' },
    battleCard: { layout: 'two-up' },
    driverCard: { style: 'classic', stats: ['num', 'ir', 'best', 'last'] },
    onesToWatch: { style: 'spotlight', source: 'top', stats: ['start', 'net', 'gap', 'last'] },
  },
  {
    leaderboard: { columns: ['pos', 'num', 'name', 'gap', 'best', 'stops', 'gained'], groupByClass: false },
    ticker: { columns: ['pos', 'num', 'name', 'int', 'best'] },
    horizontalLeaderboard: { metric: 'gap' },
    battleCard: { layout: 'sectors', headlineStat: 'gap', lapStat: 'best' },
    driverCard: { style: 'pylon-plate', stats: ['overallpos', 'stops', 'best'] },
    onesToWatch: { style: 'spotlight', source: 'swing', stats: ['pos', 'interval', 'best', 'stops', 'laps'] },
  },
  {
    leaderboard: {
      columns: ['pos', 'num', 'name', 'classpos', 'int', 'avg', 'stintLaps'],
      groupByClass: true,
    },
    horizontalLeaderboard: { metric: 'best' },
    battleCard: { layout: 'sectors', headlineStat: 'interval', lapStat: 'last' },
    driverCard: { style: 'road', stats: ['overallpos', 'stops', 'last'] },
    onesToWatch: { style: 'feature', source: 'top', stats: ['classPos', 'gap', 'incidents'] },
  },
];

export function settingsInTurn(turn: number): ScenePatch {
  // The remainder wraps round: with three patches, turn 3 gives the first again and turn 4 the
  // second. A turn of -1 stays -1, finds nothing and gets the empty patch.
  return choices[turn % choices.length] ?? {};
}
