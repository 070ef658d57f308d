/*
 * Sends changes of notes over one connection and checks the resulting list, what is handed over
 * for storing and what a second window was sent. The steps build on each other, so their order
 * matters.
 */
import { expect, onTestFinished, test } from 'vitest';
import type { NoteChange, ShowNotes } from '#common/domain/live/showNotes.ts';
import { startHub } from '../../../../tests/lib/testHub.ts';
import { settingsKeys } from '../../settings/keys.ts';

test('a second window and a restart have what was noted; two people at one list lose nothing', async () => {
  let stored: unknown;
  const { hub, connect, stop } = await startHub({
    onShowNotesChange: (notes) => {
      // The round trip through JSON leaves what a settings file could hold, and a copy that later
      // changes can't touch.
      stored = JSON.parse(JSON.stringify(notes));
    },
  });
  onTestFinished(stop);
  const [one, other] = [await connect(), await connect()];
  other.say({ kind: 'subscribe', topics: ['showNotes'] });
  await other.read('showNotes');

  const clip = (frame: number) => ({ frame, sessionUid: '1:2', holdSec: 5 });
  // Each step gives a change and the whole list after it, as id plus frame. A place past the end
  // (9) appends, no place keeps the old one, and null removes.
  const steps: [Omit<NoteChange, 'list'>, string][] = [
    [{ id: 'a', note: clip(1), at: 0 }, 'a1'],
    [{ id: 'b', note: clip(2), at: 1 }, 'a1 b2'],
    [{ id: 'c', note: clip(3), at: 9 }, 'a1 b2 c3'],
    [{ id: 'c', note: clip(3), at: 1 }, 'a1 c3 b2'],
    [{ id: 'a', note: clip(4) }, 'a4 c3 b2'],
    [{ id: 'c', note: null }, 'a4 b2'],
    // One changes what the other has just removed.
    [{ id: 'c', note: clip(5) }, 'a4 b2'],
    [{ id: 'd', note: { frame: 'x' }, at: 0 }, 'a4 b2'],
  ];
  const told = ({ clipQueue }: ShowNotes) => clipQueue.map(({ id, frame }) => id + frame).join(' ');
  for (const [change, expected] of steps) {
    one.say({ kind: 'setNote', list: 'clipQueue', ...change });
    // Messages of one connection are handled in order, so the answer proves that the change before
    // it is done.
    one.say({ kind: 'getSnapshot', topic: 'showNotes' });
    await one.read('showNotes');
    expect(told(hub.meta.showNotes)).toBe(expected);
  }
  hub.setSceneConfig({ media: { enabled: true } });
  hub.triggerBumper('advert');
  // A single advert is no ad break and leaves the time unset.
  expect(hub.meta.showNotes.adBreakAt).toBeNull();
  hub.triggerAdBreak(['advert']);
  expect(Date.now() - (hub.meta.showNotes.adBreakAt ?? 0)).toBeLessThan(5000);

  expect(settingsKeys.showNotes.parse(stored)).toEqual(hub.meta.showNotes);
  // The same trick on the other connection: earlier frames have arrived once this answer has.
  other.say({ kind: 'getSnapshot', topic: 'graphics' });
  await other.read('graphics');
  expect(other.frames.findLast(({ topic }) => topic === 'showNotes')?.payload).toEqual(hub.meta.showNotes);
});
