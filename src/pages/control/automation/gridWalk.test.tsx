/*
 * Walks a grid of three cars on a fake clock and collects the car numbers that reach `fetch`. In
 * each case two cuts are made and heard, then one thing happens, and the list shows whether the
 * third car is still cut to. The walk and the hub client outlive a case, so each one sets phase
 * and override anew.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { startGridWalk, stopGridWalk } from './gridWalk.ts';

afterEach(() => {
  // Before the real timers return, so that a fake timeout still pending is cleared by the clock
  // that made it.
  stopGridWalk();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const client = getOverlayHubClient();
const phase = (racePhase: 'pre' | 'racing') =>
  client.injectPayload('session', { ...demoTopicPayload.session, sessionKind: 'race', racePhase });
/** The service has heard of somebody's cut. */
const cutHeard = (externalOverrideUntil: number) =>
  client.injectPayload('director', { ...demoTopicPayload.director, externalOverrideUntil });

test.each<[string, () => void, string[]]>([
  ['nothing ends', () => {}, ['1', '2', '3']],
  ['the start of the race ends', () => phase('racing'), ['1', '2']],
  ['a cut in this window ends', () => sendDirectorCommand('focus-number', { n: 9 }), ['1', '2', '9']],
  ['a cut from elsewhere ends', () => cutHeard(3), ['1', '2']],
])('%s the walk along the grid', (_, meanwhile, expected) => {
  vi.useFakeTimers();
  const cuts: (string | null)[] = [];
  vi.stubGlobal('fetch', async (url: string) => {
    cuts.push(new URL(url, 'http://desk').searchParams.get('n'));
    return Response.json({ ok: true });
  });
  phase('pre');
  cutHeard(0);
  const cars = [0, 1, 2].map((idx) => simCar(idx));
  startGridWalk({ dwellSec: 3, camera: '' }, [], cars, { preRace: true });
  cutHeard(1);
  vi.advanceTimersByTime(3000);
  // The walk hears this as its own second cut. Without it, `cutHeard(3)` would be taken for that
  // cut and the walk would go on to car 3.
  cutHeard(2);
  meanwhile();
  vi.advanceTimersByTime(9000);
  expect(cuts).toEqual(expected);
});
