/*
 * Drives the region arbiter with one page and a faked clock, to see which waiting graphic follows
 * when the holder leaves.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { RegionsPayload } from '#common/domain/live/payloads.ts';
import type { HubConnection } from './connection.ts';
import { createRegionArbiter } from './regions.ts';

test('of the graphics that were turned away the most important one takes the free place', () => {
  // The arbiter reads Date.now and sets an interval, so the clock has to be faked before start().
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const page = { claims: new Set<string>() } as HubConnection;
  const priorities: Record<string, number> = { holder: 90, early: 10, late: 80 };
  let shown: RegionsPayload | undefined;
  const arbiter = createRegionArbiter({
    clients: new Set([page]),
    ruleOf: (key) => ({ region: 'lowerThird', priority: priorities[key] ?? 0, queueTimeoutSec: 10 }),
    publish: (regions) => (shown = regions),
    log: { debug() {}, info() {}, warn() {}, error() {} },
  });
  arbiter.start();
  onTestFinished(arbiter.stop);
  for (const key of ['holder', 'early', 'late']) {
    arbiter.claim(page, key, true);
    vi.advanceTimersByTime(5000);
  }
  // The loop ends at 15 s. At 25 s both early (claimed at 5 s) and late (claimed at 10 s) have
  // waited longer than their 10 seconds.
  vi.advanceTimersByTime(10_000);
  expect(shown?.skips.map(({ key }) => key)).toEqual(['early', 'late']);
  arbiter.claim(page, 'holder', false);
  // Graphics that were turned away ask again in a tick, not in the claim call, so time has to pass
  // once more.
  vi.advanceTimersByTime(1000);
  expect(shown?.regions.lowerThird?.onAir).toBe('late');
});
