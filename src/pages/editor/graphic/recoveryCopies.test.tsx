/*
 * Runs the copies against the page's `localStorage`, with a second channel playing another window
 * that is still open. `leave` writes what other windows would have written, and `limitStorage`
 * makes new keys fail once so many copies are there. `leftCopies` has to run before room is
 * needed: from it `keepCopy` learns whose copies may go.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { dropOwnCopy, keepCopy, leftCopies, unkept } from './recoveryCopies.ts';

const prefix = 'qor.studio.recovery.v1.';
const graphic = (id: string) => ({ id, name: `Graphic ${id}`, elements: [] }) as unknown as GraphicDoc;
const kept = () =>
  Object.keys(localStorage)
    .filter((key) => key.startsWith(prefix))
    .map((key) => key.slice(prefix.length).split('.')[0])
    .sort();

/** As a window has written it that may be open or gone. */
function leave(id: string, owner: string, savedAt: number): void {
  localStorage.setItem(
    `${prefix}${id}.${owner}`,
    JSON.stringify({ doc: graphic(id), owner, savedAt, base: '' }),
  );
}

beforeEach(() => {
  localStorage.clear();
  unkept.set([]);
});

/** Has room for so many copies. */
function limitStorage(copies: number): void {
  const write = Storage.prototype.setItem;
  // Writing to a key that is there already goes through even at the limit; only a new one needs
  // room.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
    if (this.getItem(key) === null && kept().length >= copies)
      throw new DOMException('', 'QuotaExceededError');
    write.call(this, key, value);
  });
}

test('copies of windows that are gone are offered, the latest first, and never those of open ones', async () => {
  const other = new BroadcastChannel('qor.studio.windows');
  other.onmessage = ({ data }) => data === 'who' && other.postMessage('open');
  leave('a', 'gone', 1);
  leave('b', 'open', 2);
  leave('c', 'gone', 3);
  // Text that isn't JSON is neither offered nor given up for room, yet its key counts towards the
  // limit.
  localStorage.setItem(`${prefix}d.gone`, 'no copy');
  keepCopy(graphic('mine'));
  expect((await leftCopies()).map(({ doc }) => doc.id)).toEqual(['c', 'a']);

  // The oldest one that nobody works on makes room.
  limitStorage(5);
  // Five keys are there, so the first write fails. Of the gone window's a (1) and c (3) the older
  // goes, which leaves four and room for e.
  expect(keepCopy(graphic('e'))).toBe(true);
  expect(kept()).toEqual(['b', 'c', 'd', 'e', 'mine']);
  other.close();
});

test('without room all stays as it was, and the window says what it can’t keep', async () => {
  leave('a', 'gone', 1);
  await leftCopies();
  limitStorage(0);
  expect(keepCopy(graphic('e'))).toBe(false);
  expect(unkept.get()).toEqual([{ id: 'e', name: 'Graphic e' }]);
  dropOwnCopy(graphic('e'));
  expect(unkept.get()).toEqual([]);
});
