/*
 * Starts the whole runtime with one service that throws, lets a race run for a moment and checks
 * that the state still reaches the publisher. Each row pairs the service with the words the log
 * must use for it.
 */
import { expect, test } from 'vitest';
import { openRuntime } from '../../../tests/lib/openRuntime.ts';

/**
 * One function serves both as a method that throws and as the target of the proxy, so calling
 * `broken` itself fails as well.
 */
const fail = () => {
  throw new Error('broken');
};
/** A service that throws whatever it is asked. */
const broken = new Proxy(fail, { get: () => fail }) as never;

test.each([
  ['the lap log', { lapRecorder: broken }],
  ['remembering the race', { raceMemory: broken }],
  ['the pictures of the cars', { carImages: broken }],
  ['naming the field', { league: { observeGridInvert: fail } }],
])('a failure of %s is told, and takes nothing off the air', async (part, services) => {
  const { runtime, mock, lines } = await openRuntime({ ...services, race: { start: 'green' } });
  mock.advance(5);
  expect(runtime.hub.publisher.latestState()).toMatchObject({ racePhase: 'racing', raceStats: {} });
  expect(lines).toContain(`[runtime] ${part} failed, the rest goes on`);
});
