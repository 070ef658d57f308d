/*
 * Runs the grid tracker on a field of six cars and checks the start places, the detected inversion
 * and the readiness it reports. Most tests build on one helper that lines the cars up and takes a
 * single step before the start; some then step again with changed input, on the same memory or a
 * new one. The last test covers the grid outside a race.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type GridInput, newGridMemory, stepGrid, unplacedGrid } from './gridTracker.ts';

const auto = { heat: 'auto', feature: 'auto' } as const;

/** Cars 0 to 5 qualified in this order; `standing` is how they line up, two in a row. */
function form(standing: number[], heat: Partial<GridInput['heat']> | null = {}, patch: Partial<SimCar> = {}) {
  const grid = newGridMemory();
  const cars = [0, 1, 2, 3, 4, 5].map((carIdx) => {
    const slot = standing.indexOf(carIdx);
    const lined = slot < 0 ? {} : { paceRow: Math.floor(slot / 2), paceLine: slot % 2 };
    return simCar(carIdx, { ...lined, ...(carIdx === 5 && patch) });
  });
  const input: GridInput = {
    racePhase: 'pre',
    cars,
    raws: cars.map((who) => ({ who, place: 0 })),
    teamRacing: false,
    sessionNum: 3,
    qualifying: [0, 1, 2, 3, 4, 5],
    heat: heat && { label: 'HEAT 1', rounds: [], invert: auto, apiInvert: null, ...heat },
  };
  stepGrid(grid, input);
  return { grid, cars, input, order: [...grid.slots.keys()] };
}

// With [4, 3, 1, 0, 5, 2] car 4 in front suggests five inverted, expected as 4, 3, 2, 1, 0. Four
// of these five follow in turn, enough despite car 2 at the end. With [3, 0, 1, 2] only 3 and 0
// do, fewer than the three needed, so no inversion is assumed.
test.for([
  [
    'as qualified',
    [0, 1, 2, 3],
    {},
    { invert: 0, detected: false, matchesGrid: true, confirmed: true, onGrid: 4 },
  ],
  ['three inverted', [2, 1, 0, 3, 4], {}, { invert: 3, detected: true, matchesGrid: true }],
  ['three inverted, another one last', [2, 1, 0, 4, 5, 3], {}, { invert: 3, detected: true, outOfPlace: 3 }],
  ['five inverted, one of them last', [4, 3, 1, 0, 5, 2], {}, { invert: 5, detected: true }],
  ['all inverted', [5, 4, 3, 2, 1, 0], {}, { invert: 'all', detected: true }],
  ['no inversion fits', [3, 0, 1, 2], {}, { invert: 0, matchesGrid: false, outOfPlace: 4 }],
  ['set by hand', [0, 1], { invert: { ...auto, heat: 2 } }, { invert: 2, outOfPlace: 2, confirmed: false }],
  [
    'told by the web service',
    [],
    { apiInvert: { ...auto, heat: 4 } },
    { invert: 4, fromApi: true, onGrid: 0 },
  ],
] as const)('%s', ([, standing, heat, check]) => {
  // The field is 6 even where fewer stand in line: no car has a place yet, so none is taken to sit
  // this race out.
  expect(form([...standing], heat).grid.check).toMatchObject({ kind: 'heat', field: 6, ...check });
});

// Car 5 is missing from qualifying but has a place, so it is added at the end. The comparison
// skips cars that the order doesn't know.
test('who has not raced before starts behind the others, and hides no inversion', () => {
  const { input } = form([2, 1, 0, 3, 4, 5]);
  const grid = newGridMemory();
  stepGrid(grid, {
    ...input,
    raws: input.cars.map((who) => ({ who, place: 1 })),
    qualifying: [0, 1, 2, 3, 4],
  });
  expect([...grid.slots.keys()]).toEqual([2, 1, 0, 3, 4, 5]);
  expect(grid.check).toMatchObject({ invert: 3, detected: true, outOfPlace: 0 });
});

test('the grid of a heat that was joined later is unknown until its inversion is told', () => {
  const { input } = form([]);
  const grid = newGridMemory();
  const racing = { ...input, racePhase: 'racing' } as const;
  // Without a told inversion no slots are made, and the grid stays unlocked so that a later step
  // can still fill it.
  stepGrid(grid, racing);
  expect([...grid.slots.keys()]).toEqual([]);
  const told = input.heat && { ...input.heat, apiInvert: { ...auto, heat: 2 } };
  stepGrid(grid, { ...racing, heat: told });
  expect([...grid.slots.keys()]).toEqual([1, 0, 2, 3, 4, 5]);
});

test('start places follow the inversion and stay from the green on', () => {
  const { grid, cars, input, order } = form([1, 0], {}, { trackLoc: 'not-in-world' });
  expect(order).toEqual([1, 0, 2, 3, 4, 5]);
  expect(cars.map((car) => car.offGrid)).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
    undefined,
    true,
  ]);
  // Car 5 has a start place but isn't in the world, and only cars that are present count for
  // readiness.
  expect(grid.ready).toMatchObject({ ready: true, reason: null });

  const late = simCar(9);
  const racing = { cars: [...cars, late], raws: [...input.raws, { who: late, place: 7 }] };
  // The new qualifying order and car 9 would change the grid if it were lined up again.
  stepGrid(grid, { ...input, ...racing, racePhase: 'racing', qualifying: [9, 0] });
  expect([cars[1]?.startPosition, late.startPosition]).toEqual([1, null]);
  expect(grid.ready).toMatchObject({ ready: false, reason: 'raceStarted' });
});

test('in qualifying the grid of now waits for the first car with a place', () => {
  // Some simulators place cars before their first lap.
  const untimed = simCar(3, { position: 1, bestLapTimeSec: null });
  const cars = [simCar(0, { position: 999 }), simCar(1, { position: 0 }), untimed];
  const refused = { ready: false, reason: 'noGrid', entries: [{ slot: null }, {}, {}] };
  expect(unplacedGrid(cars, 'qualifying')).toMatchObject(refused);
  const timed = simCar(2, { position: 2, bestLapTimeSec: 80 });
  expect(unplacedGrid([...cars, timed], 'qualifying')).toBeNull();
});
