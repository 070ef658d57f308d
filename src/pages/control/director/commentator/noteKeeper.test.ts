/*
 * Drives the note keeper through fake time, with a `save` that records each attempt and answers as
 * the test has set it. The waits of 900 and 10 000 ms are the keeper's own delays for saving and
 * for trying again. Time is moved with the async calls, so that promises between the timers settle
 * too, and `Date.now()` moves along, which the renewal test needs.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { createNoteKeeper } from './noteKeeper.ts';

beforeEach(() => void vi.useFakeTimers());

function openNotes(stored: Record<string, string> = {}) {
  // `saved` lists attempts, also failed ones. `isUp` is read only after `holds` settles, so the
  // outcome can still change while a save is under way.
  const server = { isUp: true, holds: Promise.resolve(), saved: [] as [number, string][] };
  const keeper = createNoteKeeper(stored, async (custId, text) => {
    server.saved.push([custId, text]);
    await server.holds;
    return server.isUp;
  });
  return { server, keeper };
}

test('what is typed at once is saved once; a change of driver loses nothing', async () => {
  const { server, keeper } = openNotes({ 7: 'old' });
  for (const text of ['a', 'ab', 'abc']) keeper.type(7, text);
  await vi.advanceTimersByTimeAsync(900);
  expect(server.saved).toEqual([[7, 'abc']]);
  expect(keeper.view(7)).toEqual({ text: 'abc', state: 'saved' });
  keeper.forgetSaved();
  expect(keeper.view(7).state).toBe('stored');

  keeper.type(7, 'abcd');
  await vi.advanceTimersByTimeAsync(300);
  // Typing for driver 8 sends the draft of 7 at once, 600 ms before its timer would.
  keeper.type(8, 'x');
  expect(server.saved).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(900);
  expect(server.saved.slice(1)).toEqual([
    [7, 'abcd'],
    [8, 'x'],
  ]);
});

test('what is typed while a note is being saved stays, and is saved too', async () => {
  const { server, keeper } = openNotes();
  const { promise, resolve } = Promise.withResolvers<void>();
  server.holds = promise;
  keeper.type(7, 'one');
  await vi.advanceTimersByTimeAsync(900);
  keeper.type(7, 'one two');
  resolve();
  // Moves no time, only lets the finished save go on; the timer for the newer text is not due yet.
  await vi.advanceTimersByTimeAsync(0);
  expect(keeper.view(7)).toEqual({ text: 'one two', state: 'typed' });
  await vi.advanceTimersByTimeAsync(900);
  expect(server.saved.at(-1)).toEqual([7, 'one two']);
});

test('what others note meanwhile comes in, but not over what was typed or saved here', async () => {
  const { keeper } = openNotes({ 7: 'old', 8: 'old', 9: 'old' });
  const askedAt = Date.now();
  keeper.type(7, 'mine');
  await vi.advanceTimersByTimeAsync(900);
  keeper.type(8, 'being typed');
  // Asked for before 7 was saved, so its old text is ignored; 8 keeps its draft, and 9, missing
  // from the answer, becomes empty.
  keeper.renew({ 7: 'old', 8: 'theirs' }, askedAt);
  expect([7, 8, 9].map((custId) => keeper.view(custId).text)).toEqual(['mine', 'being typed', '']);
  // A save in the same millisecond as the question counts as newer, hence the one more.
  keeper.renew({ 7: 'theirs' }, Date.now() + 1);
  expect(keeper.view(7)).toEqual({ text: 'theirs', state: 'stored' });
});

test('a note that could not be saved is kept, and goes out with the next one and at the end', async () => {
  const { server, keeper } = openNotes({ 7: 'old' });
  server.isUp = false;
  keeper.type(7, 'new');
  await vi.advanceTimersByTimeAsync(900);
  expect(keeper.view(7)).toEqual({ text: 'new', state: 'failed' });
  keeper.flush();
  expect(server.saved).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(0);
  server.isUp = true;
  keeper.type(8, 'other');
  await vi.advanceTimersByTimeAsync(900);
  expect(server.saved).toContainEqual([8, 'other']);
  // Both drafts went out together, 7 first. Only the last one stored is shown as saved, and that
  // is 8.
  expect(keeper.view(7)).toEqual({ text: 'new', state: 'stored' });

  server.isUp = false;
  keeper.type(9, 'last words');
  await vi.advanceTimersByTimeAsync(900);
  server.isUp = true;
  await vi.advanceTimersByTimeAsync(10_000);
  expect(keeper.view(9), 'nobody typed again').toEqual({ text: 'last words', state: 'saved' });
});
