// Stands in for the scoring service in previews.
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import type { YazrekMeta } from './yazrekMeta.ts';

/**
 * The numbers must agree with each other: 3 of 8 rounds are run and scored with none behind, so
 * the next is round 4, and the title fight counts 5 left.
 */
export const sampleMeta: YazrekMeta = {
  seasonName: 'Demo Season',
  provenance: {
    roundsTotal: 8,
    roundsRun: 3,
    roundsScored: 3,
    roundsBehind: 0,
    lastScoredRound: 3,
    lastScoredLabel: null,
    lastScoredAtMs: null,
    maxRoundPoints: 25,
  },
  nextRound: {
    round: 4,
    playoffRound: null,
    hasArt: true,
    name: 'Demo 300',
    track: 'Demo Circuit',
    date: '12 Oct',
    raceLength: '45 laps',
    sponsor: '',
    broadcastText: '19:30',
    broadcastDate: '',
  },
};

/**
 * Without a 0, which moversOf would drop; the signs are mixed so that both lists fill. The seventh
 * driver starts again at 2.
 */
const changes = [2, -1, 1, -2, 3, -3];

/**
 * Fills gaps only: a row's own change stays, even 0, and its own stats are spread last so that
 * they win over the samples. The rows passed in are not altered.
 */
export function sampleDrivers(drivers: readonly DriverStandingsRow[]): readonly DriverStandingsRow[] {
  return drivers.map((row, index) => ({
    ...row,
    standingsChange: row.standingsChange ?? changes[index % changes.length],
    stats: { wins: row.wins, podiums: 2, top5: 3, top10: 3, averageFinish: 4.3, ...row.stats },
  }));
}
