/*
 * Runs one resolver through a row of prepared answers and checks what each call gives and which
 * outcomes are logged.
 */
import { expect, test } from 'vitest';
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import { createLapChartResolver, type LapChartFetch } from './lapChartResolver.ts';

const driver: LapChartDriver = { custId: 1, name: 'Ann Lee2', carNumber: '7', laps: [{ lap: 1, pos: 1 }] };
const shown = { ...driver, name: 'Ann Lee' };

test('a chart is asked for until it is whole', async () => {
  const answers: LapChartFetch[] = [
    { ok: false, reason: 'not-found' },
    { ok: true, data: { drivers: [], complete: true } },
    { ok: false, reason: 'rate-limited', retryAfterMs: 500 },
    { ok: true, data: { drivers: [driver], complete: false } },
    { ok: true, data: { drivers: [driver], complete: true } },
  ];
  const outcomes: string[] = [];
  const resolve = createLapChartResolver({
    // Once the five answers are used up a fetch gives this failure, so the sixth call succeeds
    // only if the whole chart comes from the cache.
    fetchLapChart: async () => answers.shift() ?? { ok: false, reason: 'asked too often' },
    cache: new Map(),
    clean: (drivers) => drivers.map((one) => ({ ...one, name: one.name.replace(/\d+$/, '') })),
    log: (_, { outcome }) => outcomes.push(outcome),
  });
  expect(await resolve(7)).toEqual({ ok: false, pending: true });
  // A chart marked complete but without drivers counts as pending too, and must not be cached.
  expect(await resolve(7)).toEqual({ ok: false, pending: true });
  expect(await resolve(7)).toEqual({ ok: false, reason: 'rate-limited', retryAfterMs: 500 });
  expect(await resolve(7)).toEqual({ ok: true, drivers: [shown], complete: false });
  for (let i = 0; i < 2; i++)
    expect(await resolve(7)).toEqual({ ok: true, drivers: [shown], complete: true });
  // Two pending answers in a row are logged once, and the answer from the cache is not logged.
  expect(outcomes).toEqual(['pending', 'rate-limited', 'partial', 'complete']);
});
