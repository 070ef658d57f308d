// The past of the invented league, so that cards about careers and earlier races have something to tell.
import type { LeagueHistory, LeagueHistoryResult } from '#common/domain/live/payloads.ts';
import { demoCars } from './demoField.ts';

const RACES = 6;
const RACES_A_SEASON = 3;
/** Ahead of whom the winner and the second crossed the line. */
const lapsLed = [24, 16];

/** Six races of the invented field, each won by the next driver. */
export const demoHistory: LeagueHistory = {
  status: 'ready',
  leagueId: 'demo',
  leagueName: 'QOR Demo League',
  fetchedAt: null,
  checkedAt: null,
  seasons: [
    { id: 'demo-1', name: 'Season 1' },
    { id: 'demo-2', name: 'Season 2' },
  ],
  races: Array.from({ length: RACES }, (_, race) => ({
    id: `demo-race-${race + 1}`,
    seasonId: `demo-${Math.floor(race / RACES_A_SEASON) + 1}`,
    trackName: 'Preview Raceway',
    trackId: 0,
    round: (race % RACES_A_SEASON) + 1,
    startsAt: new Date(Date.UTC(2026, race, 14, 18)).toISOString(),
    name: `Round ${(race % RACES_A_SEASON) + 1}`,
  })),
  drivers: demoCars.map(({ custId, driverName }) => ({ custId, name: driverName })),
  results: Array.from({ length: RACES }, (_, race) => resultsOf(race)).flat(),
};

function resultsOf(race: number): LeagueHistoryResult[] {
  const inOrder = [...demoCars.slice(race), ...demoCars.slice(0, race)];
  return inOrder.map((car, index) => ({
    race,
    custId: car.custId,
    finish: index + 1,
    classPos: inOrder.slice(0, index + 1).filter(({ classId }) => classId === car.classId).length,
    // The winner comes from second place, and who has started first ends up second.
    start: index < 2 ? 2 - index : index + 1,
    lapsLed: lapsLed[index] ?? 0,
    // The track gets faster with every race.
    bestLapMs: Math.round((car.bestLapTimeSec ?? 0) * 1000) + 60 * (RACES - race),
    fastestLap: car === demoCars[0],
    status: 'running',
    carClass: car.className ?? '',
    carNumber: car.carNumber,
    team: car.team ?? '',
  }));
}
