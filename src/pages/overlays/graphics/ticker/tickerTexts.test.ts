/*
 * Checks the place, gap and interval texts case by case. The gaps come from the real `rowGaps`, so
 * the cases cover how its result and the context work together in `valueText`.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { placeText, type TickerContext, valueText } from './tickerTexts.ts';

/**
 * `t` gives back its key, so the cases expect keys and don't depend on a language.
 */
const race: TickerContext = {
  t: (key) => key,
  isNonRace: false,
  isQuali: false,
  preGreen: false,
  gapDecimals: 1,
  timeDecimals: 3,
  towToDnfSec: 300,
  isTerse: false,
};
const practice = { ...race, isNonRace: true };
/**
 * Stands at 10.5 laps and the running car at 10.4, so only seconds lie between them. With 8 laps
 * completed it is 2.1 behind, which reads "+2L" in both columns.
 */
const leader = simCar(0, { lapsCompleted: 10, lapDistPct: 0.5 });

const running: Partial<StandingsCar> = {
  lapsCompleted: 10,
  lapDistPct: 0.4,
  gapToLeaderSec: 4.21,
  intervalSec: 1.5,
};

// A car out of the world for 40 s is towed; at exactly 300 s, the limit in `race`, it has already
// given up.
test.each<[string, Partial<StandingsCar>, TickerContext, gap: string, interval: string]>([
  ['running', running, race, '+4.2', '+1.5'],
  ['two laps down', { ...running, lapsCompleted: 8 }, race, '+2L', '+2L'],
  ['towed', { ...running, trackLoc: 'not-in-world', outOfWorldSec: 40 }, race, 'overlay.tow', 'overlay.tow'],
  [
    'given up',
    { ...running, trackLoc: 'not-in-world', outOfWorldSec: 300 },
    race,
    'overlay.dnf',
    'overlay.dnf',
  ],
  ['disqualified', { ...running, carFlag: 'dsq' }, race, '—', '—'],
  ['on the grid', running, { ...race, preGreen: true }, '', ''],
  ['without a lap', running, practice, 'overlay.noTime', 'overlay.noTime'],
  ['laps down in practice', { ...running, lapsCompleted: 2, bestLapTimeSec: 80 }, practice, '+4.2', '+1.5'],
  ['the leader', { position: 1 }, race, 'overlay.leader', '—'],
  [
    'towed as the first',
    { position: 1, trackLoc: 'not-in-world', outOfWorldSec: 40 },
    race,
    'overlay.tow',
    'overlay.tow',
  ],
  [
    'the fastest of qualifying',
    { position: 1, bestLapTimeSec: 80 },
    { ...practice, isQuali: true },
    'overlay.pole',
    '—',
  ],
])('the gaps of a car that is %s', (_, patch, context, gap, interval) => {
  const car = simCar(1, patch);
  // A car in place 1 is ranked alone, so that it comes first; the others stand behind `leader`.
  const gaps = rowGaps(car, patch.position === 1 ? [car] : [leader, car], 'field', context.isNonRace);
  expect(valueText('gap', car, gaps, context)).toBe(gap);
  expect(valueText('int', car, gaps, context)).toBe(interval);
});

test('only a race makes a car without a place one that did not finish', () => {
  const lost = { position: 999, classPosition: 999, carFlag: 'none', trackLoc: 'not-in-world' } as const;
  expect([race, practice, { ...race, preGreen: true }].map((context) => placeText(lost, context))).toEqual([
    'DNF',
    '—',
    '—',
  ]);
  // The same car without a place is still running here, so it may yet get one.
  expect(placeText({ ...lost, trackLoc: 'on-track' }, race)).toBe('—');
  // Third overall and first in its class: a race shows the 3, practice the 1.
  const third = { position: 3, classPosition: 1, trackLoc: 'on-track' } as const;
  expect(placeText({ ...third, carFlag: 'dsq' }, race)).toBe('DSQ');
  // "POLE" stands beside the quickest of each class.
  expect([race, practice].map((context) => placeText({ ...third, carFlag: 'none' }, context))).toEqual([
    '3',
    '1',
  ]);
});
