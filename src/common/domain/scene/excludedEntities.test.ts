/*
 * Checks what is left of a simulator state once some entrants are hidden by number, class or
 * member id. Most cases hide entrants from a small field of two interleaved classes and compare
 * the places, gaps and lists of those who remain. The shared field is copied, not changed, where a
 * case needs other values, so cases don't depend on their order. The last cases work on plain
 * result rows and on how long the choice to keep the simulator's places lasts.
 */
import { describe, expect, it } from 'vitest';
import { emptySimState, type FinishRecord, type SimCar, type SimState } from '../live/simState.ts';
import { applyExcludedEntities, refreshExcludedEntities, withoutExcluded } from './excludedEntities.ts';
import type { ExcludedEntities } from './switches.ts';

/**
 * The index equals the place, the number has a leading zero and the member id is 100 more: place 2
 * gives index 2, "02" and 102. The cast lets the other fields of a car stay out.
 */
function car(
  position: number,
  classId: number,
  classPosition: number,
  gapToLeaderSec: number | null,
): SimCar {
  // The overall leader has nobody ahead; the others are 2 s behind the next car, which fits the
  // gaps 0, 2, 4 and 6 below.
  const intervalSec = position === 1 ? null : 2;
  return {
    carIdx: position,
    carNumber: `0${position}`,
    custId: 100 + position,
    classId,
    position,
    classPosition,
    startPosition: position,
    gapToLeaderSec,
    intervalSec,
    // Gaps are measured in the laps of the leader, which are shorter than those of the second class.
    classIntervalSec: classPosition === 1 ? null : classId === 2 ? 4.5 : 4,
  } as SimCar;
}

/**
 * Class 1 has cars 1, 3 and 5, class 2 has cars 2 and 4. The last one is built as fifth and then
 * given place 999 without a gap, so its index, number and starting place stay 5.
 */
const cars = [
  car(1, 1, 1, 0),
  car(2, 2, 1, 2),
  car(3, 1, 2, 4),
  car(4, 2, 2, 6),
  { ...car(5, 1, 3, null), position: 999 },
];
const state = {
  ...emptySimState(),
  cars,
  driverBests: [{ carIdx: 2, carNumber: '2', driverName: 'B', bestLapSec: 60, atLap: 1 }],
};
/**
 * Order in a row: number, place, class place, gap to the leader, interval.
 */
const places = (list: readonly SimCar[]) =>
  list.map((one) => [one.carNumber, one.position, one.classPosition, one.gapToLeaderSec, one.intervalSec]);

describe('excluded entrants', () => {
  it('leave no trace in the places, gaps and intervals of the others', () => {
    // No car is numbered exactly "2", so "02" is the one meant. Car 3 then has car 1 ahead and its
    // interval grows from 2 to 4, while place 999 is not moved up.
    const hidden = applyExcludedEntities(state, { drivers: ['2'], classes: [] });
    expect(places(hidden.cars)).toEqual([
      ['01', 1, 1, 0, null],
      ['03', 2, 2, 4, 4],
      ['04', 3, 1, 6, 2],
      ['05', 999, 3, null, 2],
    ]);
    expect(hidden.driverBests).toEqual([]);
    // Car 4 moves from starting place 4 to 3, and as the new first of its class it has no class
    // interval.
    expect(hidden.cars[2]).toMatchObject({ startPosition: 3, classIntervalSec: null });
  });

  it('were not ahead of a car either when it came to the pits', () => {
    const pitFrom = { position: 3, classPosition: 2 };
    // The third car left is car 4 of class 2. Hiding car 1 of class 1 takes one from its overall
    // place before the stop, but nothing from its class place.
    const [, , third] = applyExcludedEntities(
      { ...state, cars: cars.map((one) => ({ ...one, pitFrom })) },
      { drivers: ['1'], classes: [] },
    ).cars;
    expect(third?.pitFrom).toEqual({ position: 2, classPosition: 2 });
  });

  // With class 2 hidden, the places lost within the class, -3 and -2, replace the overall -22 and
  // -20. With nobody hidden the overall numbers stay.
  it('took no place from a car that stopped, either, when only its class is left', () => {
    const stop = { pitRoadDelta: -22, pitCycleDelta: -20, pitDeltasInClass: { road: -3, cycle: -2 } };
    const stopped = { ...state, cars: cars.map((one) => ({ ...one, ...stop })) };
    const deltasWithout = (classes: number[]) => {
      const [first] = applyExcludedEntities(stopped, { drivers: [], classes }).cars;
      return [first?.pitRoadDelta, first?.pitCycleDelta];
    };
    expect([deltasWithout([2]), deltasWithout([])]).toEqual([
      [-3, -2],
      [-22, -20],
    ]);
  });

  it('are no leaders and no winners of stages', () => {
    // These numbers lack the leading zero of the field's cars, but the member ids agree.
    const who = (position: number) => ({ carNumber: `${position}`, custId: 100 + position, name: '' });
    const hidden = applyExcludedEntities(
      {
        ...state,
        raceStats: { ...state.raceStats, leaders: [1, 2].map((n) => ({ ...who(n), lapsLed: 9 })) },
        stageResults: [
          { stage: 1, endLap: 5, top: [1, 2].map((n) => ({ ...who(n), position: n, country: null })) },
        ],
      },
      { drivers: [], classes: [1] },
    );
    expect(hidden.raceStats.leaders.map(({ custId }) => custId)).toEqual([102]);
    // Second place in the stage becomes first once the winner is gone.
    expect(hidden.stageResults[0]?.top.map(({ custId, position }) => [custId, position])).toEqual([[102, 1]]);
  });

  // Both cars carry "7", so the number can't tell them apart. The member id does it first; in the
  // second half that id is 0 for both, and the car index has to decide.
  it('leave the laps led to a car of another class with the same number', () => {
    const both = cars.slice(0, 2).map((one) => ({ ...one, carNumber: '7' }));
    const leaders = both.map(({ carNumber, custId }) => ({ carNumber, custId, name: '', lapsLed: 9 }));
    const hidden = applyExcludedEntities(
      { ...state, cars: both, raceStats: { ...state.raceStats, leaders } },
      { drivers: [], classes: [1] },
    );
    expect(hidden.raceStats.leaders.map(({ custId }) => custId)).toEqual([102]);
    const nameless = both.map(({ carIdx, carNumber }) => ({
      ...{ carIdx, carNumber, custId: 0 },
      ...{ name: '', lapsLed: 9 },
    }));
    const shown = applyExcludedEntities(
      { ...state, cars: both, raceStats: { ...state.raceStats, leaders: nameless } },
      { drivers: [], classes: [1] },
    );
    expect(shown.raceStats.leaders).toEqual([nameless[1]]);
  });

  it('are named by no board of pit stops and no card of race control', () => {
    const one = (carIdx: number) => ({ carIdx, carNumber: `0${carIdx}` });
    // The pit cycle lists bare car indexes, the other lists hold objects with an index and a
    // number. Hiding class 1 removes cars 1 and 3 from both forms, and the yellow in sector 1
    // stays because car 2 is still in it.
    const hidden = applyExcludedEntities(
      {
        ...state,
        pitCycle: { ...emptySimState().pitCycle, eligible: [1, 2, 3, 4], stopped: [2, 3], stayedOut: [1, 4] },
        pitLog: [one(2), one(3)],
        raceControl: { penalties: [one(1), one(4)], localYellows: [{ sector: 1, cars: [one(1), one(2)] }] },
      } as unknown as SimState,
      { drivers: [], classes: [1] },
    );
    const { pitCycle, pitLog, raceControl } = hidden;
    expect(pitCycle).toMatchObject({ eligible: [2, 4], stopped: [2], stayedOut: [4] });
    expect(pitLog).toEqual([one(2)]);
    expect(raceControl).toEqual({ penalties: [one(4)], localYellows: [{ sector: 1, cars: [one(2)] }] });
  });

  it('give the lead to the next car when the leader is hidden', () => {
    const hidden = applyExcludedEntities(state, { drivers: [], classes: [1] });
    // Car 4's gap is its class interval of 4.5, not 6 - 2 = 4, since the overall gaps are measured
    // in the laps of the hidden leader.
    expect(places(hidden.cars)).toEqual([
      ['02', 1, 1, 0, null],
      ['04', 2, 2, 4.5, 4.5],
    ]);
  });

  it('take no gap from the others while the new leader has lost time and keeps his place', () => {
    // The new leader is 30 s back, yet the car behind him is at 22 and has no class interval to
    // use instead. The difference of -8 is shown as 0, and the last car gets 40 - 30 = 10.
    const lost = [
      cars[0],
      car(2, 2, 1, 30),
      { ...car(3, 2, 2, 22), classIntervalSec: null },
      car(4, 2, 3, 40),
    ];
    const spun = { ...state, cars: lost as SimCar[] };
    const hidden = applyExcludedEntities(spun, { drivers: [], classes: [1] });
    expect(hidden.cars.map((one) => one.gapToLeaderSec)).toEqual([0, 0, 10]);
  });

  it('are no winners either: those behind count to the first that viewers see', () => {
    const home = (index: number, finish: Partial<FinishRecord>) => {
      const record = { status: 'finished', source: 'provisional', intervalSec: null, classIntervalSec: null };
      return { ...(cars[index] as SimCar), finish: { ...record, ...finish } as FinishRecord };
    };
    // The array stands in finishing order, which is why car 3 comes before car 2, two laps down.
    const finished = [
      home(0, { lapsDown: 0, gapToWinnerSec: 0 }),
      home(2, { lapsDown: 0, gapToWinnerSec: 2.8, intervalSec: 2.8, classIntervalSec: 2.8 }),
      { ...home(1, { lapsDown: 2, gapToWinnerSec: null }), position: 3 },
      home(3, { lapsDown: 2, gapToWinnerSec: null, intervalSec: 8.2, classIntervalSec: 8.2 }),
    ];
    const finishes = (entities: ExcludedEntities) =>
      applyExcludedEntities({ ...state, cars: finished }, entities).cars.map(({ finish, gapToLeaderSec }) => [
        ...[finish?.lapsDown, finish?.gapToWinnerSec, finish?.classIntervalSec, gapToLeaderSec],
      ]);
    expect(finishes({ drivers: ['1'], classes: [] }).slice(0, 2)).toEqual([
      [0, 0, null, 0],
      [2, null, null, 2],
    ]);
    // Both class 2 cars finished two laps down, so against their own winner they are 0 laps down,
    // and the 8.2 s between them becomes the second one's gap.
    expect(finishes({ drivers: [], classes: [1] })).toEqual([
      [0, 0, null, 0],
      [0, 8.2, 8.2, 8.2],
    ]);
  });

  it("keep the simulator's places for the others on request", () => {
    const hidden = applyExcludedEntities(state, {
      drivers: [],
      classes: [],
      custIds: [102],
      keepIracingPositions: true,
    });
    // Just the hidden car is missing; car 4 is still fourth overall and second in class, with its
    // old gaps.
    expect(hidden.cars).toEqual(cars.filter((one) => one.carIdx !== 2));
  });

  it('change nothing while there are none', () => {
    // `toBe` asks for the very same object, so an empty choice must not copy the state.
    expect(applyExcludedEntities(state, { drivers: [], classes: [] })).toBe(state);
  });

  it('are the cars of exactly that number, where there is one', () => {
    const rows = ['7', '07', '007', '8'].map((carNumber, index) => ({
      ...{ carNumber, classId: 1, position: index + 1, classPosition: index + 1 },
    }));
    const shown = (drivers: string[], field = rows) =>
      withoutExcluded(field, { drivers, classes: [] }).map(({ carNumber }) => carNumber);
    // An exact match takes just that car. Without one, as in the next line, numbers that differ
    // only by leading zeros count: "7" hides both "07" and "007".
    expect(shown(['07'])).toEqual(['7', '007', '8']);
    expect(shown(['7'], rows.slice(1))).toEqual(['8']);
  });

  it('are the same ones in all results of the event', () => {
    const row = (carNumber: string) => ({ carNumber, classId: 1, position: 1, classPosition: 1 });
    const result = (...numbers: string[]) => ({ sessionNum: 1, rows: numbers.map(row) });
    // The event's cars include both "7" and "07", which settles that "7" means the exact number.
    // The first result has no "7"; judged by itself it would lose "07".
    const event = {
      ...state,
      cars: ['7', '07'].map((carNumber, index) => ({ ...(cars[index] as SimCar), carNumber })),
      sessionResults: [result('07', '8'), result('7', '07')],
      roundResults: [result('7', '07')],
    } as unknown as SimState;
    const hidden = applyExcludedEntities(event, { drivers: ['7'], classes: [] });
    const numbers = [...(hidden.sessionResults ?? []), ...(hidden.roundResults ?? [])].map(({ rows }) =>
      rows.map(({ carNumber }) => carNumber),
    );
    expect(numbers).toEqual([['07', '8'], ['07'], ['07']]);
  });

  it('move result rows up, but not those without a place', () => {
    const row = (carNumber: string, position: number, classPosition: number) => ({
      carNumber,
      classId: 1,
      position,
      classPosition,
    });
    // A place of 0 means unplaced here and must stay 0 when a row ahead is removed, not drop to
    // -1.
    const rows = [row('7', 1, 1), row('8', 2, 2), row('9', 0, 0)];
    expect(withoutExcluded(rows, { drivers: ['007'], classes: [] })).toEqual([
      row('8', 1, 1),
      row('9', 0, 0),
    ]);
  });
});

// Columns: title, the stored choice, the current season, and the season expected to be stored
// afterwards.
it.each([
  ['remembers the season of the choice', { keepIracingPositions: true }, 's1', 's1'],
  [
    'ends with the next season',
    { keepIracingPositions: true, keepIracingPositionsSeason: 's1' },
    's2',
    undefined,
  ],
  [
    'outlasts a season that is not known yet',
    { keepIracingPositions: true, keepIracingPositionsSeason: 's1' },
    null,
    's1',
  ],
] as const)('keeping the places %s', (_, choice, seasonKey, season) => {
  const refreshed = refreshExcludedEntities({ drivers: ['1'], classes: [], ...choice }, seasonKey);
  expect(refreshed.keepIracingPositionsSeason).toBe(season);
  // Gives true where a season is expected and undefined where none is, so the choice and its
  // season must end together.
  expect(refreshed.keepIracingPositions).toBe(season && true);
});
