/*
 * Checks the signed distances between the followed car and those around it. Each row gives a field
 * of cars, from which `relativeWindow` cuts the part around car 1 and `trackGapTexts` makes the
 * texts. The rows set timed gaps against shares of the lap, to show which of the two is told.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { relativeWindow } from './relativeWindow.ts';
import { trackGapTexts } from './trackGaps.ts';

/**
 * With a usual lap of 90 s, a hundredth of the lap is worth 0.9 s.
 */
const car = (carIdx: number, lapDistPct: number, gapToLeaderSec: number | null, more: Partial<SimCar> = {}) =>
  simCar(carIdx, { lapDistPct, gapToLeaderSec, avgLapTimeSec: 90, ...more });

test.each<[string, { field: SimCar[]; isNonRace?: boolean }, string[]]>([
  [
    'as the tower tells them, however slow the corner',
    { field: [car(0, 0.53, 0), car(1, 0.5, 2), car(2, 0.47, 5)] },
    ['-2.0', '+3.0'],
  ],
  [
    'across the line, and without the laps between them',
    { field: [car(0, 0.01, 0), car(1, 0.99, 2), car(2, 0.96, 95)] },
    ['-2.0', '+3.0'],
  ],
  [
    'by the way on the road outside a race',
    { field: [car(0, 0.52, 0), car(1, 0.5, 0.3), car(2, 0.49, 0.5)], isNonRace: true },
    ['-1.8', '+0.9'],
  ],
  [
    'by the way on the road where the tower has none, and never against the order there',
    { field: [car(0, 0.53, 0), car(1, 0.5, 4), car(2, 0.52, null), car(3, 0.48, null)] },
    ['-4.0', '-1.8', '+1.8'],
  ],
  [
    'with their sides also where they are next to each other',
    { field: [car(0, 0.5003, 0), car(1, 0.5, 0.03), car(2, 0.4997, 0.06)] },
    ['-0.0', '+0.0'],
  ],
  [
    'within a slower class as its own tower tells them, not in the laps of the leader',
    {
      field: [
        car(0, 0.9, 0, { avgLapTimeSec: 72 }),
        car(1, 0.5, 33.3, { classId: 2, classPosition: 1 }),
        car(2, 0.44, 37.9, { classId: 2, classPosition: 2, classIntervalSec: 5.7 }),
      ],
    },
    ['-33.3', '+5.7'],
  ],
  [
    'in the laps of others for a car that has none yet, and past those that are parked in the pits',
    {
      field: [
        simCar(0, { lapDistPct: 0.52, bestLapTimeSec: 90 }),
        simCar(1, { lapDistPct: 0.5 }),
        simCar(2, { lapDistPct: 0.49, lapTimesUntold: true }),
        simCar(3, { lapDistPct: 0.48, trackLoc: 'in-pit-stall' }),
      ],
      isNonRace: true,
    },
    ['-1.8', '+0.9'],
  ],
  [
    'not at all without a lap time',
    { field: [0, 1].map((i) => simCar(i, { lapDistPct: 0.5 - i / 50 })) },
    [''],
  ],
])('the distances to the followed car are told %s', (_, { field, isNonRace = false }, expected) => {
  const around = relativeWindow(field, 1, 3, true, isNonRace);
  const texts = trackGapTexts(around, field, { isNonRace, decimals: 1 });
  // The followed car has no text of its own and is left out; the others keep the order of the
  // window.
  expect(around.cars.filter(({ carIdx }) => carIdx !== 1).map(({ carIdx }) => texts.get(carIdx))).toEqual(
    expected,
  );
});
