/*
 * Checks the interval and gap texts of one car in many situations. Each row patches the same
 * racing car and, where needed, the context, then both metrics are read from the same pair. The
 * translator returns its key, so the expected words are keys and do not depend on a language.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { type HlbMetricContext, hlbMetricText } from './hlbMetricText.ts';

/**
 * Both intervals are alike, so the expected text is the same whether it is taken from the class or
 * from the whole field.
 */
const interval = { intervalSec: 62.34, classIntervalSec: 62.34 };
/**
 * Neither first overall nor first in class, so a row has to patch in a lead. The best lap is there
 * because outside races a car without one has no gap.
 */
const racing = { position: 4, classPosition: 2, gapToLeaderSec: 75.31, bestLapTimeSec: 80, ...interval };
const retired = { status: 'retired' } as StandingsCar['finish'];
/**
 * Differs from the 75.31 to the leader, so +1:10.210 proves that the gap to the winner was taken.
 */
const atHome = { status: 'finished', gapToWinnerSec: 70.21 } as StandingsCar['finish'];

// The tow rows stand on both sides of the 300 seconds set in the context: 20 is still a tow, 301
// is a retirement.
test.each<[string, Partial<StandingsCar>, string, string, Partial<HlbMetricContext>?]>([
  ['a car in the race', {}, '+1:02.3', '+1:15.3'],
  ['the leader', { position: 1, classPosition: 1 }, '', 'overlay.leader'],
  ['the leader of a slower class', { classPosition: 1 }, '+1:02.3', '+1:15.3'],
  ['a towed car', { trackLoc: 'not-in-world', outOfWorldSec: 20 }, 'overlay.tow', 'overlay.tow'],
  [
    'a leader who was towed',
    { position: 1, classPosition: 1, trackLoc: 'not-in-world' },
    'overlay.tow',
    'overlay.tow',
  ],
  [
    'one that is gone for good',
    { trackLoc: 'not-in-world', outOfWorldSec: 301 },
    'overlay.dnf',
    'overlay.dnf',
  ],
  ['one that has not finished', { finish: retired }, 'overlay.dnf', 'overlay.dnf'],
  ['one that has finished, while a replay shows it elsewhere', { finish: atHome }, '+1:02.340', '+1:10.210'],
  ['a parked car in qualifying', { trackLoc: 'not-in-world' }, '+1:02.340', '+1:15.310', { isNonRace: true }],
  [
    'the fastest of qualifying',
    { position: 1, classPosition: 1 },
    '',
    'overlay.pole',
    { isNonRace: true, isQuali: true },
  ],
  [
    'the first of a class without a lap yet',
    { classId: 2, classPosition: 1, classIntervalSec: null, gapToLeaderSec: null, bestLapTimeSec: null },
    '',
    '',
    { isNonRace: true, isQuali: true },
  ],
  ['a car on the grid', {}, '', '', { preGreen: true }],
])('interval and gap of %s', (_, patch, interval, gap, moment = {}) => {
  const car = simCar(3, { ...racing, ...patch });
  // With one decimal 62.34 reads +1:02.3 in a race, while the timed rows expect +1:02.340.
  // `moment` is spread last so that a row can override any default.
  const context: HlbMetricContext = {
    t: (key) => key,
    isNonRace: false,
    isQuali: false,
    preGreen: false,
    gapDecimals: 1,
    timeDecimals: 3,
    towToDnfSec: 300,
    gained: new Map(),
    field: car.position === 1 ? [car] : [simCar(0, { gapToLeaderSec: 0 }), car],
    ...moment,
  };
  expect([hlbMetricText(car, 'interval', context), hlbMetricText(car, 'gap', context)]).toEqual([
    interval,
    gap,
  ]);
});
