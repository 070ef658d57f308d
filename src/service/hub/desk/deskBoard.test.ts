/*
 * Runs a real hub and checks the desk state that its windows share. The first test talks to it
 * through connected pages and follows who acts as windows claim the desk and close. The second
 * calls the hub directly, with fake timers, to see what ends a noted use of the replay.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { startHub } from '../../../../tests/lib/testHub.ts';

test('all windows see what the acting one does, can ask it, and find it when they take over', async () => {
  const { hub, connect, stop } = await startHub();
  onTestFinished(stop);
  const [acting, other] = [await connect(), await connect()];
  const rulings = (name: string) => ({ kind: 'tellDesk', part: 'raceControl', fields: { name } });
  const request = (id: string) => ({ id, part: 'raceControl', request: { do: 'veto' } });
  // `say` doesn't wait for the hub. The answer to a later question from the same page shows that
  // what it said before has been handled.
  const sent = async (page: typeof acting) => {
    page.say({ kind: 'getSnapshot', topic: 'graphics' });
    await page.read('graphics');
  };
  // Nobody acts yet, so this request is dropped and must not turn up later.
  other.say({ kind: 'askDesk', ...request('early') });
  await sent(other);
  expect(hub.meta.desk).toMatchObject({ acts: false, requests: [] });

  acting.say({ kind: 'claimDesk', id: 'a' });
  acting.say(rulings('first'));
  await sent(acting);
  other.say({ kind: 'claimDesk', id: 'b' });
  // While the first window acts, the second one's rulings change nothing, but its request is kept.
  other.say(rulings('second'));
  other.say({ kind: 'askDesk', ...request('veto') });
  await sent(other);
  const told = { acts: true, parts: { raceControl: { name: 'first' } }, requests: [request('veto')] };
  expect(hub.meta.desk).toMatchObject(told);
  acting.socket.close();
  // The next claimant moves up when the acting window closes, and finds rulings and open requests
  // as they were.
  await vi.waitFor(() => expect(hub.meta.actingDesk).toBe('b'));
  expect(hub.meta.desk).toMatchObject(told);
  other.socket.close();
  await vi.waitFor(() => expect(hub.meta.desk.acts).toBe(false));
});

test('who else moves the replay ends what it was used for; a page that is gone keeps nobody waiting', async () => {
  const { hub, stop } = await startHub();
  onTestFinished(stop);
  // Only after the hub has started, so that its start runs on real time. Vitest runs the finish
  // hooks in reverse, so real timers are back before the hub stops.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const use = { id: 'u', for: 'queue', what: 'clip', forMs: 5000 } as const;
  const begin = () => hub.applyStateMessage({ kind: 'noteReplayUse', by: 'a', use });
  const isUsed = () => hub.meta.desk.replayUse !== null;
  // Each flag says whether the use by 'a' still stands afterwards. Its own moves don't end it, and
  // 'b' can't take it back. At 5000 ms, the length it was noted with, it still stands; after
  // 60,000 it is gone.
  const ends: [() => void, boolean][] = [
    [() => hub.replayMoved('a'), true],
    [() => hub.replayMoved(), false],
    [() => hub.replayMoved('b'), false],
    [() => hub.applyStateMessage({ kind: 'noteReplayUse', by: 'b', use: null }), true],
    [() => hub.applyStateMessage({ kind: 'noteReplayUse', by: 'a', use: null }), false],
    [() => void vi.advanceTimersByTime(5000), true],
    [() => void vi.advanceTimersByTime(60_000), false],
  ];
  // All rows share one hub, so each notes the use anew, whatever the row before has left.
  for (const [end, expected] of ends) {
    begin();
    end();
    expect(isUsed()).toBe(expected);
  }
});
