/*
 * Checks the tone and delta of one sector against a field's best of 30 seconds, with and without a
 * benchmark.
 */
import { expect, test } from 'vitest';
import { sectorView } from './sectorStripView.ts';

test.each([
  [null, 'none', undefined],
  [30, 'overall', { text: '0.000', tone: 'up' }],
  [30.1, 'pb', { text: '+0.100', tone: 'down' }],
  [30.4, 'down', { text: '+0.400', tone: 'down' }],
] as const)('a sector of %s s is %s', (time, tone, delta) => {
  // The car's own best is 30.1, so 30.4 beats neither.
  const car = { sectorTimes: [time], sectorBests: [time === 30 ? 30 : 30.1] };
  expect(sectorView(car, 0, [30], 30, 3)).toMatchObject({ tone, delta: delta ?? null });
  expect(sectorView(car, 0, [30], null, 3)).toMatchObject({ tone, delta: null });
});
