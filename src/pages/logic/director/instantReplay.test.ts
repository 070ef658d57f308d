/*
 * Checks where a replay starts, how a jump and its delayed play follow each other, and when the
 * wait for arrival ends. The code under test remembers its last target between calls, so the order
 * of calls inside a test matters. Fake timers drive the play delay and the timeout.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { instantReplayTarget, jumpReplay, type ReplayPosition, waitForReplayAt } from './instantReplay.ts';

let clock = Date.now();
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'info').mockImplementation(() => {});
  // Long after the last press of any other test.
  clock += 1_000_000;
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/**
 * Always rewinds 10 s; `sec` is the moment of the press, counted from this test's own clock.
 */
const at = (position: ReplayPosition, sec = 0) => instantReplayTarget(position, 10, clock + sec * 1000);

test('a replay begins before what the picture shows, and quick presses add up', () => {
  expect(at({})).toBeNull();
  expect(at({ state: 'live', framesToLive: 0, liveSessionTime: 600 })).toEqual({ time: 590, anchor: 'live' });
  const playing = (shown: number, live: number): ReplayPosition => ({
    state: 'playing',
    framesToLive: (live - shown) * 60,
    liveSessionTime: live,
  });
  // Chained: 3 s after the first press, and 592 is not before 590 - 2.5, so it counts from 590 and
  // not from 592.
  expect(at(playing(592, 603), 3)).toEqual({ time: 580, anchor: 'chained' });
  expect(at({}, 6)).toEqual({ time: 570, anchor: 'chained' });
  // The operator went elsewhere meanwhile.
  expect(at(playing(500, 608), 8)).toEqual({ time: 490, anchor: 'cursor' });
  // 6 s after the last press the chain of 5 s has run out, so the cursor at 580 counts again.
  expect(at(playing(580, 614.5), 14)).toEqual({ time: 570, anchor: 'cursor' });
  // 4 - 10 would be negative; the target stops at 0.
  expect(at(playing(4, 640), 40)).toEqual({ time: 0, anchor: 'cursor' });
});

test('after the way back to the race the next replay begins there', () => {
  const live = { state: 'live', framesToLive: 0, liveSessionTime: 600 } as const;
  at(live);
  vi.stubGlobal('fetch', async () => ({}));
  sendDirectorCommand('live');
  // Without the reset by 'live' this press, 2 s later, would chain from 590 to 580.
  expect(at({ ...live, liveSessionTime: 602 }, 2)).toEqual({ time: 592, anchor: 'live' });
});

test('a paused replay plays after the newest jump only', () => {
  const send = vi.fn();
  jumpReplay(send, 570, true);
  // One millisecond short of the play delay, so the second jump still cancels the first play.
  vi.advanceTimersByTime(149);
  jumpReplay(send, 560, true);
  vi.advanceTimersByTime(150);
  expect(send.mock.calls).toEqual([['jump', { time: 570 }], ['jump', { time: 560 }], ['play']]);
});

test('the wait ends when the replay is there, or says that it never came', async () => {
  // Stands in for the hub client; the size of the set shows whether the wait still listens.
  const hear = new Set<(payload: object, envelope: object) => void>();
  const client = {
    on(_: string, listener: never) {
      hear.add(listener);
      return () => hear.delete(listener);
    },
  };
  const wait = () => waitForReplayAt(570, 2500, client as never);
  const show = (sessionTime: number, state: string, framesToLive: number) => {
    for (const listener of hear) listener({ replay: { state, framesToLive } }, { sessionTime });
  };
  const arrives = wait();
  show(600, 'live', 0);
  show(600, 'playing', 60);
  expect(hear.size).toBe(1);
  // 1900 frames are about 31.7 s, so the picture is at 568.3, within 2.5 s of 570.
  show(600, 'playing', 1900);
  expect(hear.size).toBe(0);
  expect(await arrives).toBe(true);

  const fails = wait();
  vi.advanceTimersByTime(2500);
  expect(await fails).toBe(false);
  expect(hear.size).toBe(0);
});
