// What counts while a race runs counts the same afterwards, whichever way its result takes into the championship.
import { expect, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import type {
  ChampionshipEntry,
  ChampionshipStore,
  PointsRules,
  StandingsTable,
} from '#common/league/points/types.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { spreadsheet } from '../../../../tests/lib/spreadsheet.ts';
import { readResults, writeResults } from '../../../pages/settings/championship/championshipCsv.ts';
import {
  commitRound,
  restageRound,
  resultsOf,
  stageRound,
} from '../../../pages/settings/championship/rounds.ts';
import { championshipFromSheet } from '../../document/sheets/championshipFromSheet.ts';
import { roundForSheet } from '../../document/sheets/roundForSheet.ts';
import { projectChampionship } from '../../race/model/championship.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RacedField } from '../contracts.ts';
import { finishToHandOver } from './captureFinish.ts';

/**
 * Used for every commit. The store that is committed a second time is compared as a whole, so
 * label and time have to be the same both times.
 */
const names = { label: 'Race', recordedAt: '2026-05-01T20:00:00.000Z' };
const atLine = {
  gapToWinnerSec: null,
  source: 'official',
  intervalSec: null,
  classIntervalSec: null,
} as const;
/**
 * The grid is the finish turned round: car 0 starts sixth and car 5 first, so a mix-up of start
 * and finish shows in the points. Car 0 also has the fastest lap, 90 seconds. The patch comes last
 * and replaces a whole field: a patch with a finish must bring all of it.
 */
const home = (carIdx: number, laps: number, patch: Partial<SimCar> = {}) =>
  simCar(carIdx, {
    ...{
      team: `Team ${carIdx + 1}`,
      startPosition: 6 - carIdx,
      lapsCompleted: laps,
      bestLapTimeSec: 90 + carIdx,
    },
    finish: { ...atLine, status: 'finished', lapsDown: 20 - laps },
    ...patch,
  });
/**
 * Class places are counted in the order of the array, so the cars have to come in their overall
 * order. With [2, 3, 5] as the slow ones, cars 0, 1 and 4 are GT3, and cars 2, 3 and 5 are GT4.
 */
const inClasses = (cars: readonly SimCar[], slow: readonly number[]) => {
  const placeIn = classCounter();
  return cars.map((car) => {
    const classId = slow.includes(car.carIdx) ? 2 : 1;
    return { ...car, classId, className: `GT${classId + 2}`, classPosition: placeIn(classId) };
  });
};
/**
 * Follows the same numbering as the entries below: car 0 is custId 100 with number 1.
 */
const led = (carIdx: number, lapsLed: number) => ({
  ...{ custId: 100 + carIdx, carNumber: `${carIdx + 1}`, name: '', lapsLed },
});
/**
 * Car 3 stopped after 5 of 20 laps, a quarter of the distance. It is the only one below the 15
 * laps that a share of 75 percent asks for; car 5 has 18.
 */
const field = [home(0, 20), home(1, 20), home(2, 19), home(3, 5), home(4, 19), home(5, 18)];
/**
 * Another driver of car 0, with an id outside the 100 to 105 of the leaders. His 91 seconds are
 * slower than the 90 of the car, so the fastest lap of the race doesn't move.
 */
const second = {
  carIdx: 0,
  carNumber: '1',
  driverName: 'Who Got Out',
  custId: 900,
  bestLapSec: 91,
  atLap: 3,
};
/**
 * Spread over a car of the field, this takes away its laps and its finish but leaves its start
 * position.
 */
const neverStarted = {
  offGrid: true,
  trackLoc: 'not-in-world',
  lapsCompleted: 0,
  finish: { ...atLine, status: 'retired', lapsDown: null },
} as const;
/**
 * The name and the number are worked out from the id: 100 becomes "Driver 1" with number 1.
 */
const entry = (custId: number, carClass: string): ChampionshipEntry => ({
  ...{ custId, carClass, displayName: `Driver ${custId - 99}`, carNumber: `${custId - 99}`, team: '' },
});

/**
 * Only the cars are needed. Points are laid over the default rules, so a case names just what it
 * changes.
 */
interface Case {
  cars: SimCar[];
  points?: Partial<PointsRules>;
  entries?: ChampionshipEntry[];
  driverBests?: SimState['driverBests'];
  leaders?: SimState['raceStats']['leaders'];
  classLeaders?: SimState['raceStats']['leaders'];
}

/**
 * The keys are the titles of the tests. Entries with ids from -1 downwards can't be found by a
 * real id, which leaves the name and the number. The operator's classes keep one iracingClassId,
 * 7, for all cars while classId still tells them apart, so scoring by the wrong one would put
 * everybody in one class.
 */
const cases: Record<string, Case> = {
  'a plain race': { cars: field },
  'a car that two drivers share': { cars: field, driverBests: [second] },
  'classes of the simulator': { cars: inClasses(field, [2, 3, 5]), points: { scoreByClass: true } },
  'a bonus for each class': {
    cars: inClasses(field, [2, 3, 5]),
    points: { scoreByClass: true, fastestLapPoints: 1, mostLapsLedPoints: 2 },
    leaders: [led(0, 20)],
    classLeaders: [led(0, 20), led(3, 4), led(5, 14)],
  },
  'classes that the operator has put in place of the simulator’s': {
    cars: inClasses(field, [2, 3, 5]).map((car) => ({ ...car, iracingClassId: 7 })),
    points: { scoreByClass: true, mostLapsLedPoints: 2 },
    leaders: [led(0, 20)],
    classLeaders: [led(0, 20), led(5, 14)],
  },
  'classes that only the entries know': {
    cars: field,
    points: { scoreByClass: true, qualifyingPoints: [3, 2, 1] },
    entries: field.map(({ custId }, index) => entry(custId, index % 2 ? 'Am' : 'Pro')),
  },
  'teams and classes of a list without ids': {
    cars: field,
    points: { scoreByClass: true },
    entries: field.map(({ custId }, index) => ({
      ...entry(custId, index % 2 ? 'Am' : 'Pro'),
      ...{ custId: -1 - index, team: index < 3 ? 'Hill' : 'Reef' },
    })),
  },
  'a winner who is disqualified': {
    cars: field.map((car) => (car.carIdx === 0 ? { ...car, carFlag: 'dsq' } : car)),
  },
  'points for laps led': {
    cars: field,
    points: { mostLapsLedPoints: 3 },
    leaders: [led(1, 20)],
  },
  'a share of the laps': { cars: field, points: { minLapsPct: 75 } },
  'a car that never left the grid': {
    cars: field.map((car) => (car.carIdx === 2 ? { ...car, ...neverStarted } : car)),
  },
};

/**
 * Only names and totals are compared, in sorted order. Ids are left out, and so is the order of
 * drivers who are level.
 */
const tableOf = ({ drivers, teams }: StandingsTable) => ({
  drivers: drivers.map((row) => [row.displayName, row.projectedPoints]).sort(),
  teams: teams.map((row) => [row.displayName, row.projectedPoints]).sort(),
});
const counted = (store: ChampionshipStore) =>
  tableOf(championshipStandings(store.config, store.rounds, null, new Map()));

test.each(Object.entries(cases))(
  '%s',
  (_, { cars, points, entries = [], driverBests = [], leaders = [], classLeaders }) => {
    // The store starts without rounds, so every point in the tables below comes from this one
    // race.
    const config = defaultChampionshipConfig();
    const store = { config: { ...config, entries, points: { ...config.points, ...points } }, rounds: [] };
    const empty = emptySimState();
    // Class leaders are set only where a case has them; otherwise those of the empty state stay,
    // rather than being overwritten with undefined.
    const state = {
      ...empty,
      raceStats: { ...empty.raceStats, leaders, ...(classLeaders && { classLeaders }) },
      sessionKind: 'race',
      racePhase: 'cooldown',
      cars,
      driverBests,
    } as SimState;
    // The table as it stands while the race is still live. Every way below has to arrive at
    // exactly this one.
    const live = tableOf(
      projectChampionship({
        ...{
          store,
          all: null,
          state,
          cloud: null,
          finishes: [],
          entriesClosed: false,
          now: 0,
          towToDnfSec: 300,
        },
      }).standings,
    );
    // Holds just the store and the latest state, the two things the hand-over is given to work
    // with here. If it comes to read more of the runtime, this has to grow with it.
    const runtime = {
      hub: { meta: { championship: store }, publisher: { latestState: () => state } },
    } as unknown as AppRuntime;
    const raced = { cars, label: 'Race', subSessionId: 7 } as unknown as RacedField;
    const finish = finishToHandOver(runtime, raced, '');

    // The first way: staged and committed at once. Each way begins again with the store that has
    // no rounds, so a commit that changed the store in place would count the race twice.
    const inWindow = commitRound(store, stageRound(store, '', finish.rows), names);
    expect(counted(inWindow)).toEqual(live);
    const [round] = inWindow.rounds;
    if (!round) return expect.unreachable();
    // Opening a committed round and committing it untouched must change nothing: no second round,
    // and no value lost on the way through the staged rows.
    expect(commitRound(inWindow, restageRound(inWindow, round), names)).toEqual(inWindow);

    // The second way hands over with an explicit null and stages with the extra flag. The rows may
    // differ from the first way, but the points may not.
    const { rows } = finishToHandOver(runtime, raced, '', null);
    const chosenLater = commitRound(store, stageRound(store, '', rows, undefined, true), names);
    expect(counted(chosenLater)).toEqual(live);

    // The third way writes the round out as a file and reads it back, so whatever the points
    // depend on has to survive as text.
    const file = writeResults(resultsOf(inWindow, round));
    expect(counted(commitRound(store, stageRound(store, '', readResults(file)), names))).toEqual(live);

    // The last way goes through a spreadsheet whose roster has a heading and no drivers. Teams and
    // classes therefore can't come from the roster rows.
    const { post, get } = spreadsheet({ 'GT3 Roster': [['custId', 'car', 'driver', 'team']] });
    expect(post({ action: 'appendResults', round: roundForSheet(finish) })).toMatchObject({ ok: true });
    const { snapshot } = get({ action: 'snapshot', sheet: 'GT3' }) as {
      snapshot: Parameters<typeof championshipFromSheet>[0];
    };
    expect(counted(championshipFromSheet({ ...snapshot, points: [] }, store))).toEqual(live);
  },
);
