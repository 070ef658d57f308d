/*
 * Drives the search as an operator would: the key opens it, text goes into the real field, and
 * Enter or Escape ends it. The index and the ranking are the real ones; what lies outside is
 * replaced, namely the opening of pages, the bridge and fetch. Most checks are on the first label
 * and on the arguments with which a page is opened.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import { show } from '../../../tests/setup/show.tsx';
import { replaceBridges } from '../core/bridge/getBridge.ts';
import { provideControlPages, takeOverlayFocus } from '../core/windows/controlNavigation.ts';
import { GlobalSearch } from './GlobalSearch.tsx';

/**
 * Each test that provides control pages leaves its cleanup here; until then there is nothing to
 * undo.
 */
let stop = () => {};
afterEach(() => stop());

/**
 * Sent to the focused element and bubbling, so it passes the dialog's handlers and reaches the
 * listener on the window. It must be cancelable for preventDefault to have an effect, and
 * flushSync has React draw before the next line.
 */
const press = (key: string, init: KeyboardEventInit = {}) =>
  flushSync(() =>
    (document.activeElement ?? document.body).dispatchEvent(
      new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...init }),
    ),
  );
/**
 * In the order drawn, so the first is what Enter opens as long as no arrow was pressed.
 */
const labels = () => [...document.querySelectorAll('.gs-label')].map(({ textContent }) => textContent);

async function search(words: string): Promise<void> {
  press('k', { ctrlKey: true });
  const field = await vi.waitUntil(() => document.querySelector<HTMLInputElement>('.gs input'));
  // React keeps track of values set on the element itself and would ignore an input event that
  // seems to change nothing. The setter of the prototype goes past that.
  const write = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;
  write?.call(field, words);
  flushSync(() => field.dispatchEvent(new Event('input', { bubbles: true })));
  field.focus();
}

// The words, the first label, and what the page opener is asked for. Some words aren't in the
// label: "black flag" is one of the texts inside Race Admin. "Running Order" leads to the view in
// which it stands.
test.each([
  ['relative', 'Relative', ['relative', undefined]],
  ['running order', 'Running Order', ['live-timing', undefined]],
  ['black flag', 'Race Admin', ['race-admin', undefined]],
  ['wave by', 'Race Admin', ['race-admin', undefined]],
  ['bundle', 'Theme Editor', ['theme-editor', undefined]],
  ['dark', expect.any(String), ['settings', expect.objectContaining({ section: 'appearance' })]],
  ['oval pylon', 'Oval Pylon', ['settings', { section: 'themes', row: 'Oval Pylon' }]],
])('"%s" leads there by the keyboard alone', async (words, label, asked) => {
  const open = vi.fn(() => true);
  stop = provideControlPages(open);
  show(<GlobalSearch />);
  await search(words);
  expect(labels()[0]).toEqual(label);
  press('Enter');
  expect(open).toHaveBeenCalledExactlyOnceWith(...asked);
  expect(document.querySelector('.gs')).toBeNull();
});

test.each(['commentator', 'open the commentator'])(
  'the commentator’s window opens by itself, found by "%s"',
  async (words) => {
    // The window is opened through the bridge, not as a page of this window.
    const openCommentatorWindow = vi.fn(async () => {});
    replaceBridges({ qor: { openCommentatorWindow } });
    stop = provideControlPages(() => true);
    show(<GlobalSearch />);
    await search(words);
    expect(labels()[0]).toBe('Commentator’s window');
    press('Enter');
    expect(openCommentatorWindow).toHaveBeenCalledOnce();
    replaceBridges(null);
  },
);

test('a graphic is found by its name, and opens on the board', async () => {
  const open = vi.fn(() => true);
  stop = provideControlPages(open);
  show(<GlobalSearch />);
  await search('replay badge');
  expect(labels()[0]).toBe('Replay badge');
  press('Enter');
  expect(open).toHaveBeenCalledExactlyOnceWith('overlays', undefined);
  // The page is asked for without the graphic; its key waits separately until the board takes it.
  expect(takeOverlayFocus()).toBe('replay-badge');
});

test('a graphic of one’s own is found before it is published, and opens in the editors', async () => {
  const open = vi.fn(() => true);
  stop = provideControlPages(open);
  const overlays = [{ id: 'strap', name: 'Caution strap' }];
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, overlays }));
  show(<GlobalSearch />);
  await search('caution strap');
  // The graphics are fetched when the dialog opens, so the row may come after the words are
  // written.
  await expect.poll(() => labels()[0]).toBe('Caution strap');
  press('Enter');
  expect(open).toHaveBeenCalledExactlyOnceWith('theme-editor', { section: 'custom:strap' });
  vi.unstubAllGlobals();
});

test('the help is found by what it explains, and opens at the words', async () => {
  const open = vi.fn(() => true);
  stop = provideControlPages(open);
  show(<GlobalSearch />);
  await search('bitrate');
  // The help arrives late too, hence the long wait. The list must hold this one hit and no other.
  await expect.poll(labels, { timeout: 10_000 }).toEqual(['Heavy videos']);
  press('Enter');
  expect(open).toHaveBeenCalledExactlyOnceWith('help', { section: 'heavy-videos', row: 'bitrate' });
});

test('what is typed right after the key arrives in the field', () => {
  show(<GlobalSearch />);
  // Nothing is awaited here: the field must have the focus as soon as the key press is handled.
  press('k', { ctrlKey: true });
  expect(document.activeElement).toBe(document.querySelector('.gs input'));
});

test('a page of the help stands first for whoever writes its title at once', async () => {
  stop = provideControlPages(() => true);
  show(<GlobalSearch />);
  press('k', { ctrlKey: true });
  // Loads the modules beforehand and then gives the open dialog a moment to take them in. The
  // words are thus written when the help is already among the entries; the second key press inside
  // search changes nothing.
  await Promise.all([
    import('../settings/help/sections/helpSections.tsx'),
    import('../settings/help/searchText.ts'),
  ]);
  await new Promise((done) => setTimeout(done, 100));
  await search('look and language');
  expect(labels()[0]).toBe('Look and language');
});

test('a section finds no settings that only stand in it; the arrows stay in the list', async () => {
  stop = provideControlPages(() => true);
  show(<GlobalSearch />);
  await search('hotkeys');
  expect(labels()).toContain('Hotkeys');
  // That setting has "Hotkeys" only in its context, which can lift an entry but not find it.
  expect(labels()).not.toContain('Next car on track');
  // From the first row, up gives -1, which is held at 0, so a row stays selected.
  press('ArrowUp');
  expect(document.querySelector('.gs-hit')?.ariaSelected).toBe('true');
  press('Escape');
  expect(document.querySelector('.gs')).toBeNull();
});

test.each([
  ['Enter', 'MAIN'],
  ['Escape', 'BUTTON'],
])('after %s the keyboard is in the %s: another Enter mustn’t change the picture', async (key, place) => {
  stop = provideControlPages(() => true);
  const { host } = show(
    <>
      <button type="button">Tower</button>
      <main tabIndex={-1} />
      <GlobalSearch />
    </>,
  );
  // The first button in the host is Tower, as the search's own button comes after it. It has the
  // focus before the dialog opens, and Escape must give it back.
  host.querySelector('button')?.focus();
  await search('relative');
  press(key);
  // After Enter the focus moves in an animation frame, so it can't be checked at once.
  await new Promise((done) => setTimeout(done, 100));
  expect(document.activeElement?.tagName).toBe(place);
});

test('what is found later takes no other’s place under Enter', async () => {
  // Holds back the answer to fetch until load is called, so that the first list is drawn without
  // the graphic.
  const { promise: isLoaded, resolve: load } = Promise.withResolvers<void>();
  const overlays = [{ id: 'own', name: 'Session event' }];
  vi.stubGlobal('fetch', () => isLoaded.then(() => Response.json({ ok: true, overlays })));
  const open = vi.fn(() => true);
  stop = provideControlPages(open);
  show(<GlobalSearch />);
  await search('session event');
  expect(labels()[0]).toBe('Session Events');
  load();
  await expect.poll(labels).toContain('Session event');
  // The graphic is in the list by now, and its name is just what was typed. Enter must still open
  // the panel that was selected before it came.
  press('Enter');
  expect(open).toHaveBeenCalledExactlyOnceWith('session-events', undefined);
  vi.unstubAllGlobals();
});
