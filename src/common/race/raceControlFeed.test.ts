/*
 * Follows one feed through readers with no cursor, with one of another epoch and with one partly
 * through the log, and checks which entries each receives.
 */
import { expect, test } from 'vitest';
import { newRaceControlItems } from './raceControlFeed.ts';

test('a reader who comes late or meets a new log is told nothing old', () => {
  const cue = (seq: number) => ({ seq }) as never;
  const feed = { epoch: 7, lastSeq: 5, cues: [cue(3), cue(5)], penalties: [cue(4)] };
  const first = newRaceControlItems(feed, null);
  expect(first).toEqual({ cues: [], penalties: [], cursor: { epoch: 7, seq: 5 } });
  expect(newRaceControlItems(feed, { epoch: 6, seq: 2 })).toEqual(first);
  // Only entries above 3 are new, so cue 3 stays out.
  expect(newRaceControlItems(feed, { epoch: 7, seq: 3 })).toEqual({
    ...first,
    cues: [cue(5)],
    penalties: [cue(4)],
  });
  expect(newRaceControlItems(null, { epoch: 7, seq: 3 }).cursor).toEqual({ epoch: 7, seq: 3 });
});
