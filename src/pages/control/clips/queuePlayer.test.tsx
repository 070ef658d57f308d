/*
 * Plays two queued clips on fake timers and checks which uses of the replay are noted.
 */
import { expect, test, vi } from 'vitest';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { playClips } from './queuePlayer.ts';

test('the queue gives the replay back behind its last clip', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async () => new Response('{"ok":true}'));
  const noted = vi.spyOn(getOverlayHubClient(), 'noteReplayUse').mockImplementation(() => {});
  const played = playClips([
    { id: 'a', frame: 600, holdSec: 4 },
    { id: 'b', frame: 900, holdSec: 4 },
  ]);
  // Each clip takes 150 + 4000 ms, so both are over after 8300.
  await vi.advanceTimersByTimeAsync(9000);
  vi.useRealTimers();
  await played;
  // The last, undefined entry is the note being cleared.
  expect(noted.mock.calls.map(([, use]) => use?.what)).toEqual(['a', 'b', undefined]);
});
