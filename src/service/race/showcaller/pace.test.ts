/*
 * Checks `paceAt` at the end of the first sector for a class of two cars, looking only at whether
 * the lap improves.
 */
import { expect, test } from 'vitest';
import type { CarSample } from './carSample.ts';
import { paceAt } from './pace.ts';
import type { BestLap } from './timingModel.ts';

/**
 * With no sector times of its own, this lap borrows the rival's share: 20.5 / 82 is a quarter, so
 * 80 seconds put its mark at 20, between 20.3 and 19.8.
 */
const untimed = { time: 80, cum: null };
const timed = { time: 82, cum: [20.5, 41, 82] };

test.each<
  [string, elapsed: number, own: BestLap | undefined, rival: BestLap | undefined, boolean | undefined]
>([
  ['slower than his own, of which only the whole is known', 20.3, untimed, timed, false],
  ['faster than it', 19.8, untimed, timed, true],
  ['nobody was timed yet', 19.8, untimed, undefined, undefined],
  ['his first', 30, undefined, timed, true],
  ['slower than his own', 20.6, timed, untimed, false],
])('a lap improves only on what its driver has done: %s', (_, elapsed, own, rival, improving) => {
  const bests = Object.entries({ own, rival }).flatMap(([key, lap]) => (lap ? [[key, lap] as const] : []));
  const cars = ['own', 'rival'].map((key) => ({ key }) as CarSample);
  expect(paceAt(0, elapsed, 'own', cars, new Map(bests))?.improving).toBe(improving);
});
