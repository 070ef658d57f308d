/*
 * Checks how long a draft lives: across windows, after another window has ended it, and when the
 * browser refuses to store it. The windows are copies of one module in a single page, each with
 * its own memory, while localStorage is common to all.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';

const KEY = 'qor.draft.v1.spa';

let windows = 0;

beforeEach(() => localStorage.clear());

/** With nothing in its memory, like after a reload. */
async function openWindow() {
  // Never starts again between tests: an address used before would give the old module back, with
  // its memory.
  windows += 1;
  const address = `./useStoredDraft.ts?window=${windows}`;
  const { useStoredDraft }: typeof import('./useStoredDraft.ts') = await import(/* @vite-ignore */ address);
  let type: (text: string) => void = () => {};
  function Form() {
    const [text, setText] = useStoredDraft('spa', '');
    type = setText;
    return text || 'blank';
  }
  const { host } = show(<Form />);
  return { host, type: (text: string) => flushSync(() => type(text)) };
}

test('what is typed outlasts its window until it is saved or called off', async () => {
  const { host, type } = await openWindow();
  type('P1 Dunhallow');
  expect(host.textContent).toBe('P1 Dunhallow');
  const next = await openWindow();
  expect(next.host.textContent).toBe('P1 Dunhallow');
  // Equal to the first value, so the stored key is removed instead of holding an empty text.
  next.type('');
  expect((await openWindow()).host.textContent).toBe('blank');
});

test('what another window has saved is no draft here any more', async () => {
  const { host, type } = await openWindow();
  type('P1 Dunhallow');
  localStorage.removeItem(KEY);
  // Browsers send this event only to other windows, so it is sent by hand; until then the memory
  // still holds the draft.
  flushSync(() => dispatchEvent(new StorageEvent('storage', { key: KEY })));
  expect(host.textContent).toBe('blank');
});

test('where the browser has no room, a draft lasts as long as its window', async () => {
  // Stored while there is still room. The failed write below has to remove this "P1", or the last
  // window would show it.
  (await openWindow()).type('P1');
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const { host, type } = await openWindow();
  type('P1 Dunhallow');
  expect(host.textContent).toBe('P1 Dunhallow');
  vi.restoreAllMocks();
  expect((await openWindow()).host.textContent, 'nor does the one before come back').toBe('blank');
});
