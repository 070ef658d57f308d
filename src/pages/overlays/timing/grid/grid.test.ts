/*
 * Checks the pure parts of the grid with small fields: order and places, session label, durations,
 * and the sizes that keep names readable. Expected values are worked out by hand, so a changed
 * constant in a layout shows up here as a wrong number. Simulated cars are told apart by their
 * index, which the order tests join into one string.
 */
import { describe, expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { asphaltVariables } from './asphaltVariables.ts';
import { cardsLayout } from './cardsLayout.ts';
import { cardsStayMs } from './cardsTime.ts';
import { railCycleMs, railHeight } from './ferro/railLayout.ts';
import { buildGridField, timesWithin } from './gridField.ts';
import { gridSessionLabel } from './gridSessionLabel.ts';
import { laneParts } from './laneParts.ts';
import { surnameFit } from './surnameFit.ts';

/**
 * One character per car, with '-' for an empty place, so '2-' is a row with car 2 alone. Indexes
 * above 9 would blur the string.
 */
const idsOf = (cars: readonly (StandingsCar | null)[]) => cars.map((car) => car?.carIdx ?? '-').join('');

describe('the field on the grid', () => {
  const gt3 = { classId: 3, className: 'GT3' };
  const mixed = [
    simCar(0, { startPosition: 2, bestQualLapTimeSec: 80 }),
    simCar(1, { ...gt3, startPosition: 1, classPosition: 1, bestQualLapTimeSec: 90 }),
    simCar(2, { startPosition: 4, classPosition: 2, bestQualLapTimeSec: 79.5 }),
    simCar(3, { ...gt3, startPosition: 5, classPosition: 2 }),
    simCar(4, { startPosition: 3, classPosition: 3, bestQualLapTimeSec: 0 }),
  ];

  test('stands class by class, with the odd car of a class alone', () => {
    // The cars follow their start positions: 1, 0, 4, 2, 3. Grouping keeps the order in which
    // classes first appear, so GT3 with cars 1 and 3 comes first, then 0, 4 and 2 as one full row
    // and an odd one.
    const field = buildGridField(mixed, true);
    expect(idsOf(field.cars)).toBe('10423');
    expect(field.rows.map(({ pole, second }) => idsOf([pole, second]))).toEqual(['13', '04', '2-']);
    // Car 2 gets box 3 although its classPosition is 2: car 4 starts ahead of it in the class.
    expect(mixed.map(field.boxPosOf)).toEqual([1, 1, 3, 2, 2]);
    expect(mixed.map(field.overallPosOf)).toEqual([2, 1, 4, 5, 3]);
    // Both class poles give null. Car 2 was faster than its pole, 79.5 − 80 = −0.5, and the 0 of
    // car 4 is no valid lap.
    expect(mixed.map(field.qualGapOf)).toEqual([null, null, -0.5, null, null]);
  });

  test('follows the line behind the pace car; without line and grid the running order', () => {
    // The rows run against the index, 4 for car 0 down to 0 for car 4, so the pace line must
    // override the start positions.
    const lined = mixed.map((car, index) => ({ ...car, paceRow: 4 - index, paceLine: 0 }));
    expect(idsOf(buildGridField(lined, true).cars)).toBe('43210');
    const running = buildGridField([simCar(1), simCar(0)], false);
    expect(idsOf(running.cars)).toBe('01');
    expect(running.cars.map(running.boxPosOf)).toEqual([1, 2]);
  });

  test('has no hole where a car was disqualified before the start', () => {
    const cars = shownCars([simCar(0), simCar(1, { carFlag: 'dsq' }), simCar(2)], 'race');
    const { cars: standing, boxPosOf } = buildGridField(cars, true);
    // The places close up to 1 and 2, not 1 and 3.
    expect(standing.map(boxPosOf)).toEqual([1, 2]);
  });
});

test('a quick car at the back makes the field no closer, and one without a time leaves it open', () => {
  // The fastest car is first and the slowest second: 81.5 − 80 = 1.5, whatever the order.
  const grid = [80, 81.5, 80.2].map((bestQualLapTimeSec, index) => simCar(index, { bestQualLapTimeSec }));
  expect(timesWithin(grid)).toBe(1.5);
  expect(timesWithin([...grid, simCar(3, { bestQualLapTimeSec: null })])).toBeNull();
});

test.each([
  ['Sprint 2', 5, null, 'Sprint 2'],
  ['Sprint 2', 5, ' HEAT 1 ', 'HEAT 1'],
  ['Sprint 2', 5, 'Qualifying 2', 'Quali'],
  ['Heat 1B', 5, null, 'Time trials'],
  ['Heat 1B', 3, null, 'Quali'],
  ['Heat 1B', null, null, 'Knock-out'],
  ['  ', 5, null, null],
])('round "%s" of session %s, with "%s" picked, is called %s', (roundLabel, sessionNum, picked, label) => {
  // A heat takes the latest qualifying before its own number: 5 finds session 4, and 3 finds
  // session 2, whose plain "QUALIFY" becomes "Quali". Without a number nothing is too late, so 9
  // wins.
  const results = [
    { sessionNum: 2, kind: 'qualifying', label: 'QUALIFY' },
    { sessionNum: 4, kind: 'qualifying', label: 'Time trials' },
    { sessionNum: 9, kind: 'qualifying', label: 'Knock-out' },
  ] as const;
  expect(gridSessionLabel({ roundLabel, sessionNum }, results, 'Quali', picked)).toBe(label);
});

// The 4 in each sum is holdSec. With "cut" both terms of 0.45 fall away.
test.each([
  ['slide', 'stagger', 30, 0.45 + 1.89 + 4 + 0.45],
  ['cut', 'stagger', 30, 1.89 + 4],
  ['fade', 'none', 30, 0.45 + 0.45 + 4 + 0.45],
  ['slide', 'stagger', 2, 0.45 + 0.51 + 4 + 0.45],
] as const)('with "%s" and "%s" a field of %d cars stays %f s', (transition, animation, cars, seconds) => {
  expect(cardsStayMs(cars, { transition, animation, holdSec: 4 })).toBeCloseTo(seconds * 1000);
});

test.each([
  { groups: [6], columns: 2, density: 'standard' },
  { groups: [20], columns: 1, density: 'compact' },
  { groups: [60], columns: 2, density: 'standard' },
  { groups: [8, 11, 24, 17], columns: 2, density: 'standard' },
] as const)(
  'all cells of $groups cars fit the picture, with names that can be read',
  ({ groups, ...wanted }) => {
    const { columns, rowH, nameW } = cardsLayout(groups, wanted);
    // Groups don't share a row, so each is rounded up alone. The wanted columns are a minimum: 60
    // cars in 2 columns make 30 rows, at least 30 × 48 = 1440 px, so more columns are needed to
    // stay within 856.
    const rows = groups.reduce((sum, cars) => sum + Math.ceil(cars / columns), 0);
    expect(rows * (rowH + 4) + (groups.length > 1 ? groups.length * 46 : 0)).toBeLessThanOrEqual(856);
    expect(columns).toBeGreaterThanOrEqual(wanted.columns);
    expect(rowH).toBeGreaterThanOrEqual(44);
    expect(nameW).toBeGreaterThan(180);
  },
);

// Beside a photo the limit is 14 characters, else 21. At share 0.7 it is 14.7, rounded to 15, too
// few for 20. A hyphen stays with the piece before it, so both halves count 10.
test.each([
  ['VAN DER MOLEN', 1, true, { wraps: false, length: 13 }],
  ['HERNÁNDEZ-VILLALOBOS', 1, true, { wraps: true, length: 10 }],
  ['HERNÁNDEZ-VILLALOBOS', 1, false, { wraps: false, length: 20 }],
  ['HERNÁNDEZ-VILLALOBOS', 0.7, false, { wraps: true, length: 10 }],
])('%s in a panel of width × %f, photo: %s', (name, share, hasPhoto, fit) => {
  expect(surnameFit(name, share, hasPhoto)).toEqual(fit);
});

test('fine adjustments reach the sheet with their units', () => {
  expect(asphaltVariables(defaultSceneConfig.grid.asphaltTune)).toMatchObject({
    '--asp-box-rotate': '60deg',
    '--asp-car-x': '-145px',
    '--asp-pole-top': '40%',
    '--asp-plate-scale': '1',
  });
});

test('the rail is as high as its rows, and shows all of its pages while the summary is on', () => {
  // One row needs 14 + 22 + 34 + 14 = 84, and fourteen more pitches of 44 add 616.
  expect([railHeight(1), railHeight(15)]).toEqual([84, 700]);
  // 4700 ms over two pages is 2350. The others hit the limits: 425 is raised to 2000, 20700 cut to
  // 5000.
  expect([railCycleMs(2, 4), railCycleMs(4, 1), railCycleMs(1, 20)]).toEqual([2350, 2000, 5000]);
});

// At 1200 px a name has 600 − 264 = 336, and 152 after two pictures of 92. At 1000 the logo would
// leave 52, and at 800 even the face only 44, both under 130.
test.each([
  [1200, true, true, true],
  [1200, false, true, false],
  [1000, true, true, false],
  [800, true, false, false],
])('a list of %i px keeps its names readable (makes: %s)', (panelWidth, hasMakes, face, logo) => {
  const parts = laneParts({ panelWidth, headshots: true, showMfr: true }, hasMakes);
  expect(parts).toMatchObject({ headshots: face, showMfr: logo });
  expect(parts.room).toBeGreaterThanOrEqual(130);
});
