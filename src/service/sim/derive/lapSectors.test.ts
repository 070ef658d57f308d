/*
 * Feeds one car's moments through stepLapSectors in sequence, each step starting from the result
 * of the one before, so the order of the table matters.
 */
import { expect, test } from 'vitest';
import { type LapSectors, stepLapSectors } from './lapSectors.ts';

test('a lap time stands beside its own sectors', () => {
  // The null turns the out lap's sum into NaN, which matches no time. The last lap sums to 27.002,
  // close enough to 27.003 to be accepted although the told time hasn't changed.
  const laps = { first: [10, 10, 10], second: [9, 9, 9], outLap: [20, 20, null], last: [9, 9, 9.002] };
  const none: number[] = [];
  let known: LapSectors = { sectors: none, lapSec: null };
  // biome-ignore format: one moment a line
  const moments = [
    ['before the first lap has its time', laps.first, null, none],
    ['told', laps.first, 30, laps.first],
    ['over the line, not told yet', laps.second, 30, laps.first],
    ['told', laps.second, 27.004, laps.second],
    ['corrected', laps.second, 27.003, laps.second],
    ['a lap that gets no time', laps.outLap, 27.003, laps.second],
    ['as long as the last one', laps.last, 27.003, laps.last],
  ] as const;
  for (const [moment, lap, lastLapSec, sectors] of moments) {
    known = stepLapSectors(known, { lap }, lastLapSec);
    expect(known.sectors, moment).toBe(sectors);
  }
});
