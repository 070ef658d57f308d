/*
 * Checks which cars and rows a repeater shows, and in which order. Most tests share one small
 * field of five cars and one context, and replace only the parts of the context they are about.
 * Lists of cars are compared by car index, other lists mostly through `items`, which drops the car
 * of each row and keeps what the row tells. The fixtures are partial and cast to the payload
 * types, so a builder that reads another field may meet undefined here. The last tests call the
 * helpers for session results directly.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { ListSource } from '../../domain/data/listSource.ts';
import type { SessionPayload } from '../../domain/live/payloads.ts';
import type { SessionResult } from '../../domain/live/raceRecords.ts';
import type { BindingContext } from './context.ts';
import { type RepeaterSort, type RepeaterSortBy, repeaterSourceCars } from './repeaterCars.ts';
import { resolveRepeaterRows } from './repeaterRows.ts';
import { resolveDataPoint } from './resolveDataPoint.ts';
import { pickRoundResults, resultsRowItem } from './roundResults.ts';

/**
 * Each car differs in what it lacks: car 4 has a place but none in its class, car 5 has neither,
 * car 2 has no grid slot, cars 3 and 4 have no best lap. 999 stands for no place. The rows are not
 * in order of position, so a list that isn't sorted shows.
 */
const rows: [carIdx: number, position: number, classPosition: number, start: number | null, best: number][] =
  [
    [4, 4, 999, 1, 0],
    [1, 1, 1, 3, 92],
    [2, 2, 2, null, 90],
    [3, 3, 3, 2, 0],
    [5, 999, 999, 4, 80],
  ];
/**
 * Customer ids run from 501 to 505, in step with the index. Odd cars are in class 1, even ones in
 * class 0, and cars 3 and 5 are on pit road.
 */
const cars = rows.map(([carIdx, position, classPosition, startPosition, bestLapTimeSec]) =>
  simCar(carIdx, {
    position,
    classPosition,
    startPosition,
    bestLapTimeSec,
    ...{
      custId: 500 + carIdx,
      carNumber: String(carIdx),
      classId: carIdx % 2,
      onPitRoad: carIdx === 3 || carIdx === 5,
    },
  }),
);
/**
 * Car 2 is the focused one. The trigger names car 9, which isn't in the field and has to drop out
 * of the list, and has car 3 before car 1 to show that the order of firing is kept.
 */
const context = {
  standings: { cars },
  director: { focusedCarIdx: 2 },
  triggers: {
    pit: {
      instances: [
        { carIdx: 3, value: 1 },
        { carIdx: 1, value: 1 },
        { carIdx: 9, value: 1 },
      ],
    },
  },
} as unknown as BindingContext;

/**
 * Descending, so 92 comes before 90 and 80. Cars 3 and 4, whose time of 0 is none, must stay last
 * all the same.
 */
const byBest: RepeaterSortBy = {
  binding: { scope: 'car', field: 'bestLapTimeSec', selector: { type: 'row' } },
  direction: 'desc',
};

// By class place, cars 1, 2 and 3 lead and 4 and 5 wait in grid order. By start, the slots 1, 2, 3
// and 4 belong to cars 4, 3, 1 and 5, and car 2 without a slot ends the list. A `topN` without a
// number lists nobody, and partners are no cars at all.
test.each<[ListSource, RepeaterSort | undefined, RepeaterSortBy | undefined, number[]]>([
  // Car 5 has no place yet: lists by places leave it out.
  [{ type: 'standingsAll' }, undefined, undefined, [1, 2, 3, 4, 5]],
  [{ type: 'standingsAll' }, 'classPosition', undefined, [1, 2, 3, 4, 5]],
  [{ type: 'standingsAll' }, 'startPosition', undefined, [4, 3, 1, 5, 2]],
  [{ type: 'standingsAll' }, undefined, byBest, [1, 2, 5, 3, 4]],
  [{ type: 'standingsAll' }, undefined, { ...byBest, direction: 'asc' }, [5, 2, 1, 3, 4]],
  [{ type: 'standingsByClass', classId: 1 }, undefined, undefined, [1, 3, 5]],
  [{ type: 'topN', n: 9 }, undefined, undefined, [1, 2, 3, 4]],
  [{ type: 'topN', n: 2 }, undefined, undefined, [1, 2]],
  [{ type: 'topN' }, undefined, undefined, []],
  [{ type: 'pittedCars' }, undefined, undefined, [3, 5]],
  [{ type: 'focusedNeighbours', n: 1 }, undefined, undefined, [1, 2, 3]],
  [{ type: 'triggered', trigger: 'pit' }, undefined, undefined, [3, 1]],
  [{ type: 'partners' }, undefined, undefined, []],
])('%j by %s, %j lists the cars %j', (list, sort, sortBy, carIdxs) => {
  expect(repeaterSourceCars(list, context, sort, sortBy).map((car) => car.carIdx)).toEqual(carIdxs);
});

// All three cars have position 999, so the whole list comes from the waiting part of the field.
test('before anybody has a place the field waits in the order of the grid, else of the car numbers', () => {
  const waiting = (starts: readonly (number | null)[]) => {
    const field = ['12', '7', '9'].map((carNumber, carIdx) =>
      simCar(carIdx, { position: 999, carNumber, startPosition: starts[carIdx] ?? null }),
    );
    const shown = repeaterSourceCars({ type: 'standingsAll' }, { standings: { cars: field } } as never);
    return shown.map((car) => car.carNumber);
  };
  // Without grid slots the numbers decide, compared as numbers: as text, 12 would come before 7.
  expect(waiting([])).toEqual(['7', '9', '12']);
  // Slots 1, 3 and 2 belong to the numbers 12, 7 and 9, so the grid overrules the numbers.
  expect(waiting([1, 3, 2])).toEqual(['12', '9', '7']);
});

test('lists by lap times end with the laps that count for nothing', () => {
  // Car 0 is disqualified and car 2 had its last lap deleted. Times rise with the index, so any
  // other order must come from laps that don't count.
  const field = [{ carFlag: 'dsq' as const }, {}, { lastLapDeleted: true as const }, {}].map((told, index) =>
    simCar(index, { ...told, position: index + 1, bestLapTimeSec: 80 + index, lastLapTimeSec: 90 + index }),
  );
  const shown = (name: string) => {
    // No direction is given, which sorts ascending.
    const binding = { scope: 'car', field: name, selector: { type: 'row' } } as const;
    const race = { standings: { cars: field } } as never;
    return repeaterSourceCars({ type: 'standingsAll' }, race, undefined, { binding }).map(
      (car) => car.carIdx,
    );
  };
  // The disqualified car loses both its times, car 2 only its last one. In the second list both
  // are without a value and keep their order by position: 0, then 2.
  expect([shown('bestLapTimeSec'), shown('lastLapTimeSec')]).toEqual([
    [1, 2, 3, 0],
    [1, 3, 0, 2],
  ]);
});

/**
 * Changes replace whole top-level parts of the shared context: a test that passes `standings` has
 * only its own cars, others keep the five from above.
 */
function items(list: ListSource, changes: object): unknown[] {
  return resolveRepeaterRows(list, { ...context, ...changes }).map((row) => row.item);
}

// Car 2 is focused and has a best lap of 90, but laps from number 1 on are all there, so the best
// is sought among them: 91.6986.
test('the best lap of a car is marked, and a lap without a time has no difference to it', () => {
  const laps = [92.1004, 91.6986, 0].map((timeSec, i) => ({ lap: i + 1, timeSec, sectors: [] }));
  const history = { laps: [{ carIdx: 2, custId: 502, laps }], stints: [], incidents: [] };
  const shown = items({ type: 'carLaps', car: { type: 'focused' }, newestFirst: true }, { history });
  // The gap is that of the times as shown, 92.100 and 91.699, which is 0.401; the raw difference
  // would be 0.4018. The lap without a time gets null rather than a negative gap.
  expect(shown).toMatchObject([
    { lap: 3, isBest: false, deltaToBestSec: null },
    { lap: 2, isBest: true, deltaToBestSec: 0 },
    { lap: 1, isBest: false, deltaToBestSec: 0.401 },
  ]);
});

// The laps start at 301, so the car's best of 90 counts although its lap is no longer listed. The
// gaps are 1.7 and 0.5 to that time, and 90.5 isn't marked even though it is the fastest one
// listed.
test('of a long race, whose first laps are gone, no other lap is marked as the best', () => {
  const laps = [91.7, 90.5].map((timeSec, i) => ({ lap: 301 + i, timeSec, sectors: [] }));
  const history = { laps: [{ carIdx: 2, custId: 502, laps }], stints: [], incidents: [] };
  expect(items({ type: 'carLaps', car: { type: 'focused' } }, { history })).toMatchObject([
    { isBest: false, deltaToBestSec: expect.closeTo(1.7) },
    { isBest: false, deltaToBestSec: expect.closeTo(0.5) },
  ]);
});

// The car's best is 90, so 89.2 can only have been deleted. The next one, 90.1, takes its place
// and is marked.
test('a lap that was deleted is not the best of a car', () => {
  const laps = [90.1, 89.2].map((timeSec, i) => ({ lap: i + 1, timeSec, sectors: [] }));
  const history = { laps: [{ carIdx: 2, custId: 502, laps }], stints: [], incidents: [] };
  expect(items({ type: 'carLaps', car: { type: 'focused' } }, { history })).toMatchObject([
    { isBest: true, deltaToBestSec: 0 },
    { isBest: false, deltaToBestSec: null },
  ]);
});

// The same lap is judged differently by kind of session. In qualifying, no best time means that no
// lap counts. In a race the best may be missing for another reason, so the lap of 89.2 counts and
// is marked.
test('in qualifying nothing is the best of a car whose laps were all deleted', () => {
  const standings = { cars: [simCar(2, { custId: 502, bestLapTimeSec: null })] };
  const laps = [{ carIdx: 2, custId: 502, laps: [{ lap: 1, timeSec: 89.2, sectors: [] }] }];
  const history = { laps, stints: [], incidents: [] };
  const listIn = (sessionKind: string) => {
    const known = { history, standings, session: { sessionKind } } as unknown as Partial<BindingContext>;
    return items({ type: 'carLaps', car: { type: 'focused' } }, known);
  };
  expect(listIn('qualifying')).toMatchObject([{ isBest: false, deltaToBestSec: null }]);
  expect(listIn('race')).toMatchObject([{ isBest: true }]);
});

// The session's own log already has the newest change first, and the list must leave that order
// alone.
test('the newest driver change comes first', () => {
  const changes = [12, 5].map((atLap) => ({
    carIdx: 2,
    carNumber: '2',
    fromDriver: 'Bo',
    toDriver: 'Al',
    atLap,
  }));
  const shown = items({ type: 'driverChanges' }, { session: { driverChanges: changes } });
  expect(shown).toMatchObject([{ lap: 12 }, { lap: 5 }]);
});

// The finished stints are given as 2, 1 and must come out as 1, 2, so the test covers the sorting
// too.
test('the running stint comes last when it is asked for', () => {
  // The first car of the shared field is the one with index 4, hence that index in the stints and
  // in the focus below.
  const running = { ...cars[0], stintCount: 3, stintLap: 4, stintTimeSec: 300, driverName: 'Ana' };
  const history = {
    laps: [],
    incidents: [],
    stints: [
      { carIdx: 4, stintCount: 2 },
      { carIdx: 4, stintCount: 1 },
    ],
  };
  const changes = { history, standings: { cars: [running] }, director: { focusedCarIdx: 4 } };
  const list = { type: 'carStints', car: { type: 'focused' } } as const;
  expect(items(list, changes)).toMatchObject([{ stint: 1 }, { stint: 2 }]);
  expect(items({ ...list, includeCurrent: true }, changes)[2]).toMatchObject({
    stint: 3,
    laps: 4,
    current: true,
  });
  // If earlier stops were missed, the counts can't be relied on: finished stints lose theirs
  // although they have 2 and 1, and the running one has none to show.
  const joinedLate = { ...running, stintCount: null, pitStopsMissed: true };
  const late = { ...changes, standings: { cars: [joinedLate] } };
  const uncounted = { stint: null };
  expect(items({ ...list, includeCurrent: true }, late)).toMatchObject([uncounted, uncounted, uncounted]);
});

// Only driver 501 is in the session. Driver 502 has no car there but shares the class GT3, so the
// class colour is found through the car of 501.
test('in a championship’s table whoever has handed over his car keeps the colour of his class', () => {
  const standings = { cars: [simCar(0, { custId: 501, className: 'GT3', classColor: '#00f' })] } as never;
  const driver = (custId: number, carClass: string) => ({
    ...{ custId, carClass, carNumber: '1', team: 'Hill', confirmedRank: custId },
  });
  // Themes know the league's teams, the simulator has names of its own for them.
  const session = { theme: { teamTable: { byTeam: { Hill: { color: '#0f0' } } } } } as never;
  const drivers = [driver(501, 'GT3'), driver(502, 'GT3'), driver(503, 'GTP')];
  const table = {
    ...context,
    standings,
    championship: { standings: { drivers } },
  } as never as BindingContext;
  // Each row is resolved the way a cell of the table would be, with the row's car as `rowCar`,
  // which is null for drivers 502 and 503.
  const colours = resolveRepeaterRows({ type: 'championshipStandings', order: 'confirmed' }, table).map(
    (row) =>
      ['teamColor', 'driverName'].map((field) =>
        resolveDataPoint(
          { scope: 'car', field, selector: { type: 'row' } },
          { standings, session, row, rowCar: row.car },
        ),
      ),
  );
  // Nobody of class GTP is in the session, so 503 has no colour. The green of the theme's team
  // table must not show up for any of them.
  expect(colours.map(([colour]) => colour)).toEqual(['#00f', '#00f', null]);
  // Only the class is borrowed: the name of the driver in the other car must not appear in this
  // row.
  expect(colours[1]?.[1]).toBeNull();
});

// Both cars are number 7. Bo is found by number and name together; Cem is in neither car, so the
// number alone decides and gives the first one.
test('an incident finds its car where two classes share a number', () => {
  const shared = ['Ana', 'Bo'].map((driverName, carIdx) => simCar(carIdx, { carNumber: '7', driverName }));
  const incidents = ['Bo', 'Cem'].map((driverName) => ({ carNumber: '7', driverName }));
  const race = { standings: { cars: shared }, history: { incidents } } as unknown as BindingContext;
  const found = resolveRepeaterRows({ type: 'recentIncidents' }, race).map(({ car }) => car?.carIdx);
  expect(found, 'who has left the car since is found by its number').toEqual([1, 0]);
});

// Car 0 is shown as 8 but is 7 in the simulator, and car 1 the other way round. Cem's incident
// carries both numbers; going by the simulator's 7 finds car 0, while the shown number 7 belongs
// to car 1.
test('where a league has exchanged numbers, the incident of who has left the car since stays with that car', () => {
  const numbers = { carNumber: '8', simCarNumber: '7' };
  const cars = [simCar(0, numbers), simCar(1, { carNumber: '7', simCarNumber: '8' })];
  const incidents = [{ ...numbers, driverName: 'Cem' }];
  const race = { standings: { cars }, history: { incidents } } as unknown as BindingContext;
  expect(resolveRepeaterRows({ type: 'recentIncidents' }, race)[0]?.car?.carIdx).toBe(0);
});

test('penalties come newest first, cleared ones only when asked for', () => {
  // The third penalty is of car index 9, which isn't in the field. It is found by customer id 503
  // instead, which is car 3.
  const penalties = [
    { seq: 1, carIdx: 1 },
    { seq: 2, carIdx: 2, cleared: true },
    { seq: 3, carIdx: 9, custId: 503 },
  ];
  const session = { raceControl: { penalties } } as unknown as SessionPayload;
  const carsOf = (includeCleared: boolean) =>
    resolveRepeaterRows({ type: 'penalties', includeCleared }, { ...context, session }).map(
      (row) => row.car?.carIdx,
    );
  expect(carsOf(false)).toEqual([3, 1]);
  expect(carsOf(true)).toEqual([3, 2, 1]);
});

// Stages are given as 2, 1 and the places of stage 2 as 2, 1, so neither the latest stage nor the
// order of places can come from the order of the input. Stage 3 has no results and gives an empty
// list.
test('stage results are those of the latest stage or of the one asked for', () => {
  const top = (...places: number[]) => places.map((position) => ({ position, custId: 501 }));
  const stageResults = [
    { stage: 2, top: top(2, 1) },
    { stage: 1, top: top(5) },
  ];
  const changes = { session: { stageResults } };
  expect(items({ type: 'stageResults', stage: 'latest' }, changes)).toMatchObject([
    { position: 1 },
    { position: 2 },
  ]);
  expect(items({ type: 'stageResults', stage: 1 }, changes)).toMatchObject([{ position: 5 }]);
  expect(items({ type: 'stageResults', stage: 3 }, changes)).toEqual([]);
});

// The team New has the confirmed rank 0, which means none, so it is missing from the confirmed
// order but leads the projected one. The number before each name shows that the rank follows the
// order too.
test('teams come in the order that is asked for; who races for the first time has no confirmed place', () => {
  const team = (teamKey: string, confirmedRank: number, projectedRank: number) => ({
    teamKey,
    displayName: teamKey,
    rank: projectedRank,
    confirmedRank,
    projectedRank,
    confirmedPoints: 0,
    projectedPoints: 0,
    moverDelta: 0,
  });
  const championship = { standings: { teams: [team('New', 0, 1), team('Vale', 2, 2), team('Hill', 1, 3)] } };
  const namesIn = (order: 'confirmed' | 'projected') =>
    (items({ type: 'teamStandings', order }, { championship }) as { rank: number; teamName: string }[]).map(
      ({ rank, teamName }) => `${rank} ${teamName}`,
    );
  expect(namesIn('confirmed')).toEqual(['1 Hill', '2 Vale']);
  expect(namesIn('projected')).toEqual(['1 New', '2 Vale', '3 Hill']);
});

/**
 * Only the number of rows matters to these tests, so they are empty objects.
 */
const result = (sessionNum: number, kind: string, rowCount = 1, current = false) =>
  ({ sessionNum, kind, current, rows: Array(rowCount).fill({}) }) as SessionResult;
/**
 * Session 2 has a result without rows, which is to be passed over, and session 3 is the one now
 * running.
 */
const weekend = [
  result(0, 'practice'),
  result(1, 'qualifying'),
  result(2, 'qualifying', 0),
  result(3, 'race', 1, true),
];

// During session 3 the previous result is that of session 1, as session 2 has no rows. Without a
// session number, the result flagged as current isn't taken for a previous one. Asking for session
// 2 by number gives nothing rather than another session.
test.each([
  ['previous', 3, 1],
  ['previous', 1, 0],
  ['previous', null, 1],
  ['qualify', 3, 1],
  ['race', 3, 3],
  [{ sessionNum: 0 }, 3, 0],
  [{ sessionNum: 2 }, 3, null],
] as const)('results of %j during session %s are those of session %s', (pick, now, sessionNum) => {
  expect(pickRoundResults(weekend, pick, now)?.sessionNum ?? null).toBe(sessionNum);
});

// The row says index 1, but its driver 503 is in car 3 now, and the driver counts. Driver 900 is
// in no car, so there is none, not the one with index 1. Only a row without a customer id falls
// back on the index, and takes the id 501 from that car. A position of 0 is none.
test('a result finds the car of its driver, not who has the index now', () => {
  const row = { carIdx: 1, position: 0, classPosition: 1 } as SessionResult['rows'][number];
  expect(resultsRowItem({ ...row, custId: 503 }, cars)).toMatchObject({ custId: 503, car: { carIdx: 3 } });
  expect(resultsRowItem({ ...row, custId: 900 }, cars)).toMatchObject({ custId: 900, car: null });
  expect(resultsRowItem(row, cars)).toMatchObject({
    custId: 501,
    car: { carIdx: 1 },
    item: { position: null },
  });
});
