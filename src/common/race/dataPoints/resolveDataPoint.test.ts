/*
 * Checks which car a selector picks and which value a binding gives, against one shared context: a
 * race with five cars in which car 3 has the focus. Each table row names only the context members
 * that it changes. They are spread over the shared context, so a changed session or standings
 * replaces the whole member and is not merged into it. The tables for the session, the focused car
 * and the row go through expectValue, which builds the binding; the last table brings its own
 * bindings for the other scopes.
 */
import { expect, test } from 'vitest';
import type { LeaderEntry } from '#common/domain/live/raceRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { CarSelector } from '../../domain/data/selectors.ts';
import type { DataScope } from '../../domain/data/types.ts';
import { paceFlag } from '../../domain/enums.ts';
import type { SessionPayload, StandingsCar } from '../../domain/live/payloads.ts';
import { emptySimState } from '../../domain/live/simState.ts';
import type { BindingContext } from './context.ts';
import { resolveDataPoint } from './resolveDataPoint.ts';
import { selectCar } from './selectCar.ts';

/**
 * Place, class place and number all follow the index, so car 2 runs second unless a test says
 * otherwise. Account ids are 500 plus the index, which is how an entry with id 501 belongs to car
 * 1.
 */
const car = (carIdx: number, fields: Partial<StandingsCar> = {}) =>
  simCar(carIdx, {
    custId: 500 + carIdx,
    carNumber: String(carIdx),
    position: carIdx,
    classPosition: carIdx,
    classColor: '#f00',
    ...fields,
  });

/**
 * The cast lets a test give only the members it is about. Race control is null here, so tests on
 * penalties, cues or yellows need raceControl() below.
 */
const session = (fields: Partial<SessionPayload>) =>
  ({ ...emptySimState(), raceControl: null, ...fields }) as unknown as SessionPayload;
const race = (fields: Partial<SessionPayload> = {}) => session({ sessionKind: 'race', ...fields });
/**
 * Fills in empty lists, so that a test can give one of them and the readers still find the others.
 */
const raceControl = (fields: object) =>
  race({
    raceControl: {
      epoch: 1,
      sessionKey: '',
      lastSeq: 0,
      penalties: [],
      cues: [],
      localYellows: [],
      raceTime: null,
      ...fields,
    },
  });
/**
 * Matches car 1 by id and number, so the focused car 3 is not among the leaders unless a test
 * changes the entry.
 */
const ana = { custId: 501, carNumber: '1', name: 'A', lapsLed: 4 };
/**
 * A countedFromLap of 1 stands for a tally kept from the start. With 2 the first lap is missing,
 * and the tests expect null in place of totals that could be too low.
 */
const leaders = (countedFromLap: number, leader: LeaderEntry = ana) =>
  race({
    raceStats: {
      countedFromLap,
      leadChanges: 1,
      lapsUnderCaution: 3,
      leaders: [leader],
    },
  });

/** Car 3 has a penalty; the simulator's marks say whether that is still to be served. */
const servedPenalties = (
  [
    ['driveThrough', { carFlag: 'black' }, 'operator', 500, 'driveThrough'],
    ['driveThrough', {}, 'operator', 500, null],
    // Its flag is still to come.
    ['driveThrough', {}, 'operator', 110, 'driveThrough'],
    ['driveThrough', {}, 'sim', 110, null],
    ['endOfLine', { paceFlags: 1 }, 'operator', 500, 'endOfLine'],
    ['endOfLine', { paceFlags: 0 }, 'operator', 500, null],
  ] as const
).map(([type, marks, source, sessionTime, value]): Case => {
  // The penalty is given at 100, so a session time of 110 is 10 seconds later and 500 is 400
  // seconds later. Without a mark on the car, an operator's penalty is still open at 110 but no
  // longer at 500, while one from the simulator is already closed at 110.
  const penalties = [{ seq: 1, carIdx: 3, type, source, sessionTime: 100 }];
  return [
    'activePenaltyType',
    {
      session: { ...raceControl({ penalties }), sessionTime },
      standings: { cars: [car(3, marks)] },
    },
    value,
  ];
});

/** Five cars: 3 and 4 fight, 2 is of another class, 5 isn't classified. */
const cars = [
  car(1, { gapToLeaderSec: 0, bestLapTimeSec: 90, sectorTimes: [30, null, 31], simCarNumber: '12' }),
  car(2, { gapToLeaderSec: 9.5, classId: 2, classPosition: 1, startPosition: 5 }),
  car(3, { gapToLeaderSec: 10, classPosition: 2, bestLapTimeSec: 89, sectorTimes: [29.5, 0, 31] }),
  car(4, { gapToLeaderSec: 10.6, classPosition: 3 }),
  car(5, { position: 999, classPosition: 999, carNumber: '07' }),
];
/**
 * Only the focused index is needed by the selectors; the cast spares the rest of the payload.
 */
const director = { focusedCarIdx: 3 } as BindingContext['director'];
/**
 * Neither liveData nor followCarNumber is set. The flag is therefore read as 'none', and the
 * 'followed' selector falls back to the focused car.
 */
const context: BindingContext = { standings: { cars }, director, session: race() };

// Place 999 finds nobody although car 5 carries it, because that marks a car without a place. For
// the same reason nobody is behind car 4. Number '7' finds car 5, written '07', and '12' finds car
// 1 by its simCarNumber. Ahead of car 3 is car 2, but within the class it is car 1. When two cars
// share number 4, followCarIdx decides for car 6. The last row has no standings at all and still
// gives the car of its row.
test.each<[CarSelector | undefined, Partial<BindingContext>, number | null]>([
  [undefined, {}, null],
  [{ type: 'focused' }, {}, 3],
  [{ type: 'followed' }, {}, 3],
  [{ type: 'followed' }, { followCarNumber: null }, null],
  [{ type: 'followed' }, { followCarNumber: '4' }, 4],
  [
    { type: 'followed' },
    { followCarNumber: '4', followCarIdx: 6, standings: { cars: [...cars, car(6, { carNumber: '4' })] } },
    6,
  ],
  [{ type: 'byPosition', position: 2 }, {}, 2],
  [{ type: 'byPosition', position: 999 }, {}, null],
  [{ type: 'byClassPosition', classId: 1, position: 2 }, {}, 3],
  [{ type: 'byCarNumber', carNumber: '7' }, {}, 5],
  [{ type: 'byCarNumber', carNumber: '12' }, {}, 1],
  [{ type: 'focusedAhead' }, {}, 2],
  [{ type: 'focusedAhead', inClass: true }, {}, 1],
  [{ type: 'focusedBehind' }, { director: { focusedCarIdx: 4 } as BindingContext['director'] }, null],
  [{ type: 'freePass' }, { session: race({ projectedFreePassCarIdx: 4 }) }, 4],
  [
    { type: 'freePass' },
    {
      liveData: { flag: 'caution' } as BindingContext['liveData'],
      standings: { cars: [...cars, car(6, { paceFlags: paceFlag.freePass })] },
    },
    6,
  ],
  [{ type: 'row' }, { standings: null, rowCar: car(9) }, 9],
])('%j with %j selects car %s', (selector, changes, carIdx) => {
  // Turns a missing car into null, so that the table can write null for "no car".
  expect(selectCar(selector, { ...context, ...changes })?.carIdx ?? null).toBe(carIdx);
});

type Case = [field: string, changes: Partial<BindingContext>, value: unknown];

/**
 * Runs one case of a table for a scope. The session table passes no selector, the others pass the
 * same one for each case.
 */
function expectValue(
  scope: DataScope,
  selector: CarSelector | undefined,
  [field, changes, value]: Case,
): void {
  const binding = selector ? { scope, field, selector } : { scope, field };
  // The field is passed as the message, so a failed case names its data point.
  expect(resolveDataPoint(binding, { ...context, ...changes }), field).toEqual(value);
}

// The stageLaps case shows that a member present on the session stays null when the catalogue
// lacks it. Penalty 9 is the latest by its number although 2 stands after it in the list. The
// track length of 5891 m becomes 5.89 km. The best first sector is 29.5, the lower of 30 and 29.5;
// the second sector has only null and 0, and 0 is no time. With a tally counted from lap 2, the
// totals and the caution count are null.
test.each<Case>([
  ['stageLaps', { session: { ...race(), stageLaps: 3 } as never }, null],
  ['latestPenaltySeq', {}, 0],
  ['activePenaltyCount', {}, null],
  ['activePenaltyCount', { session: raceControl({ penalties: [{ seq: 1, cleared: true }, { seq: 2 }] }) }, 1],
  [
    'latestPenaltyType',
    { session: raceControl({ penalties: [{ seq: 9, type: 'stopGo' }, { seq: 2 }] }) },
    'stopGo',
  ],
  ['latestCueRestart', { session: raceControl({ cues: [{ seq: 1, kind: 'red' }] }) }, null],
  ['localYellowSectors', { session: raceControl({ localYellows: [{ sector: 3 }, { sector: 1 }] }) }, '1, 3'],
  ['localYellowSectors', { session: raceControl({}) }, null],
  ['trackLengthKm', { session: race({ trackLengthM: 5891 }) }, 5.89],
  ['fieldBestSector1Sec', {}, 29.5],
  ['fieldBestSector2Sec', {}, null],
  ['raceUniqueLeaders', { session: leaders(1) }, 1],
  ['raceUniqueLeaders', { session: leaders(2) }, null],
  ['raceLapsUnderCaution', { session: leaders(2) }, null],
  ['cautionCount', { session: leaders(2), liveData: { cautionCount: 2 } as never }, null],
  ['cautionCount', { session: leaders(1), liveData: { cautionCount: 2 } as never }, 2],
  ['isNight', { session: race({ solarAltitudeRad: -0.1 }) }, true],
  ['isFieldPacing', { session: race({ paceMode: 1, racePhase: 'pre' }) }, true],
  // The green flag is waved for some seconds only; the race goes on under it.
  ['isUnderGreen', { session: race({ racePhase: 'racing' }), liveData: { flag: 'none' } as never }, true],
  ['isUnderGreen', { session: race({ racePhase: 'racing' }), liveData: { flag: 'white' } as never }, true],
  ['isUnderGreen', { session: race({ racePhase: 'racing' }), liveData: { flag: 'yellow' } as never }, false],
  ['isUnderGreen', { session: race({ racePhase: 'pre' }), liveData: { flag: 'none' } as never }, false],
  [
    'isUnderGreen',
    { session: race({ sessionKind: 'practice', racePhase: 'racing' }), liveData: { flag: 'green' } as never },
    false,
  ],
  ['isUnderGreen', { session: race({ racePhase: 'cooldown' }), liveData: { flag: 'none' } as never }, false],
  ['statusFlagLabel', { derived: { statusFlagLabel: 'GREEN' } }, 'GREEN'],
  ['statusFlagLabel', {}, null],
])('session %s with %j', (...values) => expectValue('session', undefined, values));

test('a stage counts down to the lap that ends it', () => {
  // On lap 20 of 60, the laps still to run including the current one are 61 - 20 = 41, which is
  // what the session reports as remaining.
  const at = (lap: number, field: string, kind: SessionPayload['sessionKind'] = 'race') =>
    resolveDataPoint(
      { scope: 'session', field },
      {
        ...context,
        session: session({
          sessionKind: kind,
          stageBoundariesFrozen: [20, 40],
          sessionLapsTotal: 60,
          sessionLapsRemaining: 61 - lap,
        }),
      },
    );
  // A boundary lap still belongs to the stage that it ends, so lap 20 is in stage 1 with one lap
  // to go.
  expect([at(20, 'currentStage'), at(20, 'stageLapsRemaining')]).toEqual([1, 1]);
  // Lap 21 opens stage 2, which runs to lap 40 and so has 20 laps left. Two boundaries make three
  // stages, as the last one ends with the race.
  expect([at(21, 'currentStage'), at(21, 'stageLapsRemaining'), at(21, 'stageCount')]).toEqual([2, 20, 3]);
  expect(at(20, 'currentStage', 'practice')).toBeNull();
});

/**
 * Place history for car 3 alone, one entry of pos for each step.
 */
const positions = (pos: (number | null)[]) => ({
  positionHistory: { sessionKey: '', history: { anchorLap: 0, cars: { 3: { start: 1, pos, cls: [] } } } },
});

// The change of place compares the last two entries: from 5 to 4 is one place gained, and a null
// at the end gives null. Car 3 defends because car 4 is 0.6 seconds behind in its class. The time
// since a gain is (5900 - 1000) ms, cut down to 4 whole seconds, and a move up gives no value for
// a place lost. A leader without an account id is matched to the car by other means, which gives 4
// laps led.
test.each<Case>([
  ['position', {}, 3],
  ['sectorTimes', {}, null],
  ['placesGained', {}, null],
  ['positionChange', positions([3, 5, 4]), 1],
  ['positionChange', positions([3, null]), null],
  ['pitStopCount', {}, 0],
  ['pitStopCount', { standings: { cars: [car(3, { pitStopsMissed: true })] } }, null],
  ['lapsLed', { session: leaders(1) }, 0],
  ['lapsLed', { session: leaders(2) }, null],
  [
    'lapsLed',
    {
      session: leaders(1, { ...ana, carIdx: 3, custId: 0 }),
      standings: { cars: [car(3, { custId: 0, driverName: 'A' })] },
    },
    4,
  ],
  ['isFastestLapHolder', {}, true],
  ['sector1IsFieldBest', {}, true],
  ['sector2TimeSec', {}, null],
  ['battleRole', {}, 'defending'],
  ['inBattle', { session: session({ sessionKind: 'qualifying' }) }, false],
  [
    'activePenaltyType',
    {
      session: raceControl({
        penalties: [
          { seq: 1, carIdx: 3, type: 'other' },
          { seq: 2, carIdx: 3, type: 'stopGo', cleared: true },
        ],
      }),
    },
    'other',
  ],
  ...servedPenalties,
  ['teamColor', {}, '#f00'],
  ['secSincePlaceGained', { placeChanges: { now: 5900, byCar: new Map([[3, { dir: 'up', at: 1000 }]]) } }, 4],
  [
    'secSincePlaceLost',
    { placeChanges: { now: 5900, byCar: new Map([[3, { dir: 'up', at: 1000 }]]) } },
    null,
  ],
])('focused car: %s with %j', (...values) => expectValue('car', { type: 'focused' }, values));

// Gaps are relative to the focused car 3: 10.6 - 10 gives '+0.6', 0 - 10 gives '-10.0', and the
// focused car itself has none. Car 2 started fifth and runs second, so it gained 3. In qualifying
// a car without a start position shows its present place, but not in practice or the race. Car 2
// is half a second ahead of car 3, yet has no battle role, being of another class. Laps led work
// from the id of the row even without a car.
test.each<Case>([
  ['position', { rowCar: cars[4] }, null],
  ['placesGained', { rowCar: cars[1] }, 3],
  ['startPosition', { rowCar: cars[1], session: session({ sessionKind: 'qualifying' }) }, 5],
  ['startPosition', { rowCar: cars[2], session: session({ sessionKind: 'qualifying' }) }, 3],
  ['startPosition', { rowCar: cars[4], session: session({ sessionKind: 'qualifying' }) }, null],
  ['startPosition', { rowCar: cars[2], session: session({ sessionKind: 'practice' }) }, null],
  ['startPosition', { rowCar: cars[2] }, null],
  ['relativeGap', { rowCar: cars[3] }, '+0.6'],
  ['relativeGap', { rowCar: cars[0] }, '-10.0'],
  ['relativeGap', { rowCar: cars[4] }, null],
  ['relativeGap', { rowCar: cars[2] }, null],
  ['isFastestLapHolder', { rowCar: cars[3] }, false],
  ['battleRole', { rowCar: cars[3] }, 'attacking'],
  ['battleRole', { rowCar: cars[1] }, null],
  ['lapsLed', { session: leaders(1), row: { custId: 501, car: null } }, 4],
  ['driverName', { row: { custId: 501, car: null } }, null],
])('row: %s with %j', (...values) => expectValue('car', { type: 'row' }, values));

/**
 * Instances run from oldest to newest, so the one of car 4 is the latest. It has no snap.
 */
const fires = {
  pit: {
    instances: [
      { carIdx: 3, value: 'in', snap: { lap: 7 } },
      { carIdx: 4, value: 'out' },
    ],
  },
};

// A lap of 0 is a value and must not turn into null, while row number 0 is no row. A pit trigger
// in the row of car 1 is inactive because only cars 3 and 4 fired. Outside a row the newest fire
// wins, hence 'out'. The name 'toString' must not find the method that every object inherits.
test.each([
  [{ scope: 'config', field: 'units' }, {}, 'metric'],
  [{ scope: 'listRow', field: 'even' }, { listRow: 3 }, false],
  [{ scope: 'listRow', field: 'number' }, { listRow: 0 }, null],
  [{ scope: 'item', field: 'lap' }, { row: { custId: null, car: null, item: { lap: 0 } } }, 0],
  [{ scope: 'trigger', trigger: 'pit', field: 'active' }, {}, false],
  [{ scope: 'trigger', trigger: 'pit', field: 'active' }, { triggers: fires, rowCar: cars[0] }, false],
  [{ scope: 'trigger', trigger: 'pit', field: 'value' }, { triggers: fires }, 'out'],
  [{ scope: 'trigger', trigger: 'pit', field: 'snap.lap' }, { triggers: fires, rowCar: cars[2] }, 7],
  [{ scope: 'trigger', trigger: 'toString', field: 'active' }, { triggers: fires }, false],
] as const)('%j with %j gives %s', (binding, changes, value) => {
  expect(resolveDataPoint(binding, { ...context, ...changes })).toBe(value);
});
