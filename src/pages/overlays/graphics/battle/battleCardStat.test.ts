/*
 * Checks the card's figures as finished text, without rendering: each stat through battleCardStat,
 * then the sector cells and their number.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { battleCardStat, battleSector, battleSectorCount } from './battleCardStat.ts';

/**
 * Cars 0 to 2 have a net of places; car 3 is left out on purpose, to tell "no count" from a net of
 * 0.
 */
const context = {
  imperial: false,
  metricUnit: 'km/h',
  leaderText: 'LEADER',
  timeDecimals: 3,
  gapDecimals: 1,
  gap: { leads: false, gapSec: 12.34 },
  intervalSec: 2.34,
  gained: new Map([
    [0, 0],
    [1, 3],
    [2, -2],
  ]),
};

// The sectors 30, 31.25 and 32 add up to 93.25 seconds, hence 1:33.250; one missing time empties
// the whole sum.
test.each([
  ['speed', { speedKph: 201.4 }, '201 km/h'],
  ['topspeed', {}, ''],
  ['last', { lastLapTimeSec: 83.4567 }, '1:23.457'],
  ['best', { bestLapTimeSec: 0 }, ''],
  ['splitsum', { sectorTimes: [30, 31.25, 32] }, '1:33.250'],
  ['splitsum', { sectorTimes: [30, null, 32] }, ''],
  ['splitsum', { sectorTimes: [] }, ''],
  ['gained', { carIdx: 0 }, '—'],
  ['gained', { carIdx: 1 }, '▲3'],
  ['gained', { carIdx: 2 }, '▼2'],
  ['gained', { carIdx: 3 }, ''],
  ['gap', {}, '+12.3'],
  ['interval', {}, '+2.3'],
  ['none', {}, ''],
] as const)('%s of %o reads "%s"', (stat, fields, text) => {
  expect(battleCardStat(stat, simCar(5, fields as Partial<StandingsCar>), context)).toBe(text);
});

test('a sector tells what the chaser lost or won, as far as both have a time', () => {
  expect(battleSector(30.2, 30, 3)).toEqual({ text: '+0.200', tone: 'slow' });
  expect(battleSector(30, 30, 3)).toEqual({ text: '+0.000', tone: 'slow' });
  expect(battleSector(29.9, 30, 3)).toEqual({ text: '−0.100', tone: 'fast' });
  expect(battleSector(29.9, null, 3)).toEqual({ text: '29.900', tone: null });
  expect(battleSector(null, 30, 3)).toEqual({ text: '—', tone: null });
  const sectors = (count: number) => simCar(0, { sectorTimes: new Array(count).fill(null) });
  // The longer list decides: none at all gives the usual 3, 2 stays 2, and 7 is capped at 5.
  expect([0, 2, 7].map((count) => battleSectorCount([sectors(0), sectors(count)]))).toEqual([3, 2, 5]);
});
