/*
 * Runs the logo request through its waits on a faked clock, with a stubbed `fetch` that hands out
 * four prepared answers in order.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fetchLogoUrl } from './fetchAnswer.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a logo that can not be had yet comes later, asked for once by all who wait', async () => {
  vi.useFakeTimers();
  const answers = [
    { ok: false, reason: 'unauthorized' },
    { ok: false, reason: 'rate-limited', retryAfterMs: 5000 },
    { ok: true, logoUrl: 'https://logos.test/1.png' },
    { ok: false, reason: 'not-found' },
  ];
  const ask = vi.fn(async () => Response.json(answers.shift()));
  vi.stubGlobal('fetch', ask);
  const both = Promise.all([fetchLogoUrl('/logo'), fetchLogoUrl('/logo')]);
  // "unauthorized" names no time, so the usual 60 s pass before the second request. That one is
  // told 5000 ms, after which the third brings the logo to both callers.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(ask).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await both).toEqual(['https://logos.test/1.png', 'https://logos.test/1.png']);
  expect(await fetchLogoUrl('/other')).toBeNull();
});
