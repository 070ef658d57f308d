// A league's past that is made up, with the drivers of the simulated race.
import {
  emptyLeagueHistory,
  type LeagueHistory,
  type LeagueHistoryResult,
} from '#common/domain/live/payloads.ts';
import { mockDriver } from '../../sim/mock/drivers.ts';
import { oval, road } from '../../sim/mock/events.ts';
import { randomFor, spread } from '../../sim/mock/random.ts';

/**
 * Each year becomes one season of two tracks with two races each, so three years give 12 races.
 */
const YEARS = [2024, 2025, 2026];
const DAY_MS = 24 * 3600_000;

export function mockLeagueHistory(leagueId: string, driverCount = 24): LeagueHistory {
  const drivers = Array.from({ length: driverCount }, (_, index) => mockDriver(index));
  const history: LeagueHistory = {
    ...emptyLeagueHistory(),
    status: 'ready',
    leagueId,
    leagueName: 'Mock League',
  };
  for (const year of YEARS) {
    const seasonId = `mock-season-${year}`;
    history.seasons.push({ id: seasonId, name: `Season ${year}` });
    for (const [index, { trackName, trackId }] of [oval, road].entries()) {
      const track = index + 1;
      // Months count from zero, so 2 is March: the first track starts on 1 March at 08:00 UTC, the
      // second 14 days later. Both races at a track share this time.
      const startsAt = new Date(Date.UTC(year, 2, 1, 8) + 14 * DAY_MS * index).toISOString();
      for (const race of [1, 2]) {
        const id = `mock-race-${year}-${track}-${race}`;
        // Runs from 1 to 4 within a season: the second race at the second track is 2 * 1 + 2 = 4.
        const round = 2 * index + race;
        // Has to come before the race itself is pushed: the length of the list is then the index
        // this race is about to get, and its results refer to it by that index.
        history.results.push(...resultsOf(id, history.races.length, drivers));
        history.races.push({ id, seasonId, trackName, trackId, round, startsAt, name: `Race ${race}` });
      }
    }
  }
  history.drivers = drivers.map(({ custId, name }) => ({ custId, name }));
  return history;
}

function resultsOf(
  id: string,
  race: number,
  drivers: readonly ReturnType<typeof mockDriver>[],
): LeagueHistoryResult[] {
  const random = randomFor('history', id);
  const below = (limit: number) => Math.floor(random() * limit);
  // The lower pace finishes ahead. The place in the driver list is the base, and the random part
  // lets drivers near each other swap.
  const order = drivers
    .map((driver, index) => ({ driver, index, pace: index + 3 * spread(random) }))
    .sort((a, b) => a.pace - b.pace);
  // Shuffles the first four grid places by sorting them on random keys. From fifth on the start
  // equals the finish.
  const grid = [1, 2, 3, 4].map((place) => ({ place, at: random() })).sort((a, b) => a.at - b.at);
  const fastest = below(order.length);
  // When true, the last driver in the order gets the status 'dnf'.
  const retires = random() < 0.5;
  return order.map(({ driver }, index) => ({
    race,
    custId: driver.custId,
    finish: index + 1,
    classPos: index + 1,
    start: grid[index]?.place ?? index + 1,
    lapsLed: index === 0 ? 8 + below(12) : index < 3 ? below(5) : 0,
    bestLapMs: 92_000 + 140 * index + below(100) - (index === fastest ? 600 : 0),
    fastestLap: index === fastest,
    status: retires && index === order.length - 1 ? 'dnf' : 'running',
    carClass: '',
    carNumber: driver.carNumber,
    team: driver.team,
  }));
}
