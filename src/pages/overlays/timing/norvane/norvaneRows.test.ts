/*
 * Checks the pure functions behind the tower without rendering it: what a row says of its car,
 * which pair counts as the closest fight, and whether the scaled tower fits its height. Each row
 * case patches one car and one moment on top of a running race, and reads the result as a single
 * line of text.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { norvaneBattlePair } from '../tower/norvaneFlag.ts';
import { battleFacts, type NorvaneMoment, norvaneRow } from './norvaneRows.ts';
import { norvaneHeights, norvaneScale, norvaneTracks } from './norvaneSizes.ts';

const race: NorvaneMoment = { kind: 'race', phase: 'racing', gapMode: false, towToDnfSec: 60 };
const grid = { phase: 'pre' } as const;
const practice = { kind: 'practice' } as const;

// A gap of 0 is still shown; only null leaves it out. Before the start the gap is missing even
// when an interval is known.
test.each([
  // The place is that of the field, and so is the interval.
  [{ classIntervalSec: 9, intervalSec: 1.2341 }, {}, '5 +1.234'],
  [{ intervalSec: 0 }, {}, '5 +0.000'],
  [{ gapToLeaderSec: 423, trackLoc: 'not-in-world' }, { gapMode: true }, '5 TOW'],
  [{ trackLoc: 'not-in-world', outOfWorldSec: 60 }, {}, '5 OUT'],
  // Not in his car yet.
  [{ trackLoc: 'not-in-world', outOfWorldSec: 90 }, grid, '5'],
  [{ gapToLeaderSec: 65.34 }, { gapMode: true }, '5 +1:05.3'],
  [{ intervalSec: 1 }, grid, '5'],
  // Who joins a race late knows nobody's place before the next lap.
  [{ position: 999, intervalSec: 1 }, {}, '—'],
  [{ position: 999, trackLoc: 'not-in-world' }, {}, '2 TOW'],
  [{ carFlag: 'dsq' }, grid, '5 DSQ'],
  [{ position: 999 }, practice, '—'],
  [{ onPitRoad: true }, {}, '5 pits'],
  // Some simulators place cars before their first lap.
  [{ position: 5, bestLapTimeSec: null }, practice, '—'],
  [{ onPitRoad: true, bestLapTimeSec: 90 }, practice, '5 pits'],
  [
    { onPitRoad: true, bestLapTimeSec: 90, intervalSec: 1 },
    { kind: 'practice', phase: 'checkered' },
    '5 +1.000',
  ],
] as const)('a car with %j at %j reads "%s"', (patch, moment, said) => {
  const car = simCar(4, patch);
  // The car is second in this list but holds place 5 by default, so "2 TOW" proves that the number
  // came from the list.
  const { place, gap, outWord, inPits } = norvaneRow(car, [simCar(0), car], { ...race, ...moment });
  expect([place, gap, outWord, inPits && 'pits'].filter(Boolean).join(' ')).toBe(said);
});

const near = { classIntervalSec: 0.31, intervalSec: 0.31 };

// The index is that of the rear car: 1 means rows 0 and 1. A car in the pits spoils both pairs it
// belongs to, hence no fight in the third case.
test.each<[string, Partial<StandingsCar>[], number | undefined]>([
  ['the first of two equal pairs', [{}, near, near], 1],
  ['a gap of half a second is no fight', [{}, { intervalSec: 0.5 }], undefined],
  ['a car in the pits doesn’t fight', [{}, { ...near, onPitRoad: true }, near], undefined],
  ['a car of another class races for another place', [{}, { classId: 2, ...near }], undefined],
  ['rows that are no neighbours in the race', [{}, { position: 9, ...near }], undefined],
])('the tab of the closest fight: %s', (_, patches, index) => {
  const cars = patches.map((patch, carIdx) => simCar(carIdx, patch));
  const rows = cars.map((car) => norvaneRow(car, cars, race));
  expect(norvaneBattlePair(battleFacts(rows), 'green')?.i).toBe(index);
});

test('the tower fits its place, whatever it shows', () => {
  const all = () => true;
  const bare = (part: string) => part !== 'changes' && part !== 'number';
  // Three rows of 36 px, less the gap of 2 px after the last one.
  expect(norvaneHeights(3, 'green', all).body).toBe(106);
  for (const rows of [6, 17, 20]) {
    // With the safety car out the flag bar has its full height, so nothing is saved by the slide.
    expect(norvaneHeights(rows, 'sc', all).all * norvaneScale(rows, all)).toBeLessThanOrEqual(612);
  }
  expect([norvaneTracks(all), norvaneTracks(bare)]).toEqual([undefined, '40px 1fr 92px']);
});
