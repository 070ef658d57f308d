/*
 * Plays a race night on the mock simulator and checks the projected season table against points
 * that are worked out here from the cars alone. The season is pulled first, and its store serves
 * every projection. A race that is over counts through the shared list of finishes, while the
 * running one is read from the live state. The order matters: the simulator only moves forward,
 * and each race has to be captured at its cooldown before a later table can include it.
 */
import { expect, test } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { liveProjectionRound } from '#common/league/points/liveRound.ts';
import { roundForChampionship } from '#common/league/points/roundForChampionship.ts';
import { projectChampionship } from '../../race/model/championship.ts';
import type { PendingFinish } from '../../race/store/pendingFinishStore.ts';
import { MockSimulator } from '../../sim/mock/simulator.ts';
import { createOfficialSeasons } from './createOfficialSeasons.ts';
import { seasonScoring } from './seasonScoring.ts';

/**
 * Given to both the season and the simulator, so that the entries are as many as the cars on
 * track.
 */
const CARS = 12;
const TABLE = [50, 45, 41, 38, 36];
const log = { debug() {}, error() {} };

/** What a race brings each driver: his place, and a point each for the pole and the fastest lap. */
function pointsOf({ cars }: SimState): Map<number, number> {
  // A lap from qualifying, or none at all, becomes infinity and sorts behind every lap of the
  // race.
  const lapOf = ({ bestLapTimeSec, bestLapFromQual }: SimState['cars'][number]) =>
    (!bestLapFromQual && bestLapTimeSec) || Number.POSITIVE_INFINITY;
  const fastest = cars.toSorted((a, b) => lapOf(a) - lapOf(b))[0];
  // Winning from the pole with the fastest lap brings 50 + 1 + 1 = 52; sixth place and below bring
  // only their bonuses. Before anyone has set a lap the first car still sorts as the fastest, so
  // the lap has to be finite to earn the point.
  return new Map(
    cars.map((car) => [
      car.custId,
      (TABLE[car.position - 1] ?? 0) +
        (car.startPosition === 1 ? 1 : 0) +
        (car === fastest && Number.isFinite(lapOf(car)) ? 1 : 0),
    ]),
  );
}

function sum(...races: readonly ReadonlyMap<number, number>[]): Record<number, number> {
  // The drivers are those of the first race. One who is missing from a later race gets 0 for it.
  const ids = [...(races[0]?.keys() ?? [])];
  return Object.fromEntries(ids.map((id) => [id, races.reduce((all, race) => all + (race.get(id) ?? 0), 0)]));
}

test('through a night of heat and feature the season stands as its league will count it', {
  timeout: 60_000,
}, async () => {
  const link = { mode: 'official', leagueId: 'l', seasonId: 's' };
  const { config } = emptyChampionshipStore();
  // Any call to the backend is rejected, so the season can only come from the mock.
  const season = createOfficialSeasons({
    hosted: { mock: true, call: () => Promise.reject() },
    env: { mockCars: CARS, mockHeat: { scored: true, pointsOff: false, confirmed: false, wrongId: false } },
  });
  const pulled = await season.pull('c', { config: { ...config, cloudSeason: link }, rounds: [] });
  if (!pulled.ok || pulled.unchanged) throw new Error('no season');
  pulled.applied();
  const { store } = pulled;
  // Read afresh by each projection: a race that capture adds counts from the next table on.
  const finishes: PendingFinish[] = [];
  const standings = (state: SimState) => {
    const { standings: table } = projectChampionship(
      {
        store,
        all: null,
        state,
        cloud: season.state('c', link),
        finishes,
        entriesClosed: false,
        now: Date.now(),
      },
      seasonScoring,
    );
    return Object.fromEntries(table.drivers.map(({ custId, projectedPoints }) => [custId, projectedPoints]));
  };

  const mock = new MockSimulator({ log, heats: true, cars: CARS, start: 'green' });
  // Moves on by a second before it looks, so a second call never returns the state of the first.
  // After an hour of simulated time it gives up, rather than running on without end.
  const next = (isReached: (state: SimState) => boolean) => {
    for (let seconds = 0; seconds < 3600; seconds += 1) {
      mock.advance(1);
      const state = mock.getSnapshot();
      if (state && isReached(state)) return state;
    }
    throw new Error('never reached');
  };
  // Turns the cars as they stand into a round, the way a finish is kept while the league has not
  // confirmed it. No rounds of the store are tied to it.
  const capture = (state: SimState) => {
    const { subSessionId, sessionNum, roundLabel } = state;
    const round = roundForChampionship(store, liveProjectionRound(state.cars), state);
    finishes.push({ subSessionId, sessionNum, label: roundLabel ?? '', round, storeRoundIds: [] });
  };

  const heat = next(({ cars }) => cars.some(({ lapsCompleted }) => lapsCompleted === 4));
  expect(standings(heat)).toEqual(sum(pointsOf(heat)));
  const heatOver = next(({ racePhase }) => racePhase === 'cooldown');
  capture(heatOver);
  // The label and the phase are checked too, since a lap count alone doesn't say which race it
  // belongs to.
  const feature = next(
    ({ roundLabel, racePhase, cars }) =>
      roundLabel === 'FEATURE' &&
      racePhase === 'racing' &&
      cars.some(({ lapsCompleted }) => lapsCompleted === 4),
  );
  expect(standings(feature)).toEqual(sum(pointsOf(heatOver), pointsOf(feature)));
  const featureOver = next(({ racePhase }) => racePhase === 'cooldown');
  capture(featureOver);
  // The session is no longer a race, yet the cars are still there. The feature has to count
  // exactly once, from its captured finish.
  const afterwards = { ...featureOver, sessionKind: 'unknown' as const };
  expect(standings(afterwards)).toEqual(sum(pointsOf(heatOver), pointsOf(featureOver)));
});
