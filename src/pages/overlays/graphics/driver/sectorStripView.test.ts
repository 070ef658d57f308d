import { expect, test } from 'vitest';
import { withPast } from '../../../logic/tower/useSectorBests.ts';
import { bestOfCars, sectorView } from './sectorStripView.ts';

test.each([
  [null, 'none', undefined],
  [30, 'overall', { text: '0.000', tone: 'up' }],
  [30.1, 'pb', { text: '+0.100', tone: 'down' }],
  [30.4, 'down', { text: '+0.400', tone: 'down' }],
] as const)('a sector of %s s is %s', (time, tone, delta) => {
  const view = sectorView(0, time, { own: 30.1, field: 30, benchmark: 30 }, 3);
  expect(view).toMatchObject({ tone, delta: delta ?? null });
  expect(sectorView(0, time, { own: 30.1, field: 30, benchmark: null }, 3)).toMatchObject({
    tone,
    delta: null,
  });
});

test('a page that was opened during the session knows the best times from before', () => {
  const lap = (...sectors: (number | null)[]) => ({ lap: 1, timeSec: 90, sectors });
  const bests = withPast(new Map([[4, [30.5, 31, null]]]), [
    { carIdx: 4, custId: 0, laps: [lap(30.2, null, 32), lap(30.9, 30.8, 33)] },
    { carIdx: 7, custId: 0, laps: [lap(30.1, 31.4, 0)] },
  ]);
  expect(bests.get(4)).toEqual([30.2, 30.8, 32]);
  expect([0, 1, 2].map((sector) => bestOfCars(bests, bests.keys(), sector))).toEqual([30.1, 30.8, 32]);
});
