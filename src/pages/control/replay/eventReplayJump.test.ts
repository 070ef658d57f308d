/*
 * Checks which moment, rewind and cut eventReplayJump hands to the wipe.
 */
import { expect, test, vi } from 'vitest';
import type { ReplayWipes } from '../director/replayWipes.ts';
import { eventReplayJump, type ReplayMoment } from './eventReplayJump.ts';

const spin: ReplayMoment = { sessionTime: 300, carNumber: '7', lap: 4, kind: 'spin', simSessionNum: 1 };

// With 5 s asked for, meatball takes max(5, 15) = 15, and leftWorldAt 280 wins over sessionTime
// 300.
test.each<[string, ReplayMoment, number, number]>([
  ['an incident from the moment that was asked for', spin, 300, 5],
  ['damage from well before the flag for it', { ...spin, kind: 'meatball' }, 300, 15],
  ['a retirement from where the car left', { ...spin, kind: 'dnf', leftWorldAt: 280 }, 280, 5],
])('shows %s, in its own session', async (_, ev, time, rewindSec) => {
  // True means the wipe took over, so the jump returns before it sends commands or waits.
  const replayWipe = vi.fn<ReplayWipes['replayWipe']>(() => true);
  await eventReplayJump({ ev, rewindSec: 5, camGroup: 3, tvGroup: null }, { replayWipe });
  const cut = expect.objectContaining({ carNumber: '7', session: 1, incident: { lap: 4, kind: ev.kind } });
  expect(replayWipe).toHaveBeenCalledWith(time, rewindSec, cut);
});
