/*
 * Tests editing in place in a real browser. A builder with a few elements is mounted in a canvas
 * together with its areas and keys; double presses and keystrokes are sent as DOM events, and the
 * draft, the selection and the notice are read back. The helper open sets this up, and type fills
 * the text field that a press has opened. The notice and the preview language live outside the
 * builder and outlast a test, so tests that depend on them reset them.
 */
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { car } from '#common/templates/kit/data.ts';
import { panel, standings, text, value } from '#common/templates/kit/elements.ts';
import { findTemplate } from '#common/templates/registry.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { walkElements } from '../../doc/walk.ts';
import { BuilderContext } from '../../graphic/builder.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { loadTemplateElements } from '../../graphic/templateElements.ts';
import { changePreview } from '../../preview/settings.ts';
import { notice } from '../../state/notice.ts';
import { SelectionKeys } from '../../toolbar/SelectionKeys.tsx';
import { ElementAreas } from '../ElementAreas.tsx';
import { GraphicCanvas } from '../GraphicCanvas.tsx';
import { InPlace } from './InPlace.tsx';

/**
 * Gives every opened document an id of its own, also when one test opens two.
 */
let opened = 0;

function open(...elements: readonly GraphicElement[]) {
  // Requests are answered with a failure, so no test depends on a server. The stub has to be in
  // place before the builder is created.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const doc: GraphicDoc = {
    id: `place-${opened++}`,
    slug: 'p',
    name: 'P',
    box: { w: 1920, h: 1080 },
    elements,
  };
  const builder = createBuilder(doc);
  // The fixed size gives the canvas a layout that can be measured. It is smaller than the
  // document, so distances on the screen aren't those of the frames.
  const { host } = show(
    <BuilderContext value={builder}>
      <div style={{ width: 988, height: 568 }}>
        <GraphicCanvas>
          <ElementAreas />
          <InPlace />
          <SelectionKeys />
        </GraphicCanvas>
      </div>
    </BuilderContext>,
  );
  // Finds an area by its accessible name, which is the words for an unnamed text. It is looked up
  // anew on each call, as the name changes with the words.
  const area = (name: string) => host.querySelector<HTMLElement>(`.cv-area[aria-label="${name}"]`);
  // Flushing renders the opened field before the next line of the test. The event has no
  // coordinates, so it lies at 0, 0; tests in which the place matters send their own.
  const press = (name: string) =>
    flushSync(() => area(name)?.dispatchEvent(new MouseEvent('dblclick', { bubbles: true })));
  return { host, builder, area, press };
}

const title = text('title', [100, 100, 300, 40], 'Before', { font: [30] });

/** As somebody types it over what is selected. */
function type(host: HTMLElement, words: string, key?: string) {
  const field = host.querySelector('textarea');
  if (!field) throw new Error('Nothing can be typed');
  // The field opens with its words selected up to the end, which is what makes typing replace
  // them.
  expect(field.selectionEnd).toBe(field.value.length);
  // React remembers the value that is set on the field itself and would take the input event for
  // no change. The setter of the prototype goes past that, so onChange runs.
  flushSync(() => {
    Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')?.set?.call(field, words);
    field.dispatchEvent(new Event('input', { bubbles: true }));
  });
  // A flush of its own: the key handler must see the words that were just entered, and those are
  // there after the render.
  if (key) flushSync(() => field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true })));
}

// Both keys keep what was typed. The notice is expected only where Escape meets words that have
// changed, as people may take that key for a way to discard them.
test.each([
  ['Enter', 'After', 'After', null],
  ['Escape', 'After', 'After', 'control.builder.inlineEdit.keptOnEscape'],
  ['Escape', 'Before', 'Before', null],
])('%s after "%s"', (key, words, kept, told) => {
  // A notice left by an earlier case would be taken for one of this case.
  notice.set(null);
  const { host, builder, press } = open(title);
  press('Before');
  type(host, words, key);
  expect(builder.draft.elements[0]).toMatchObject({ text: kept });
  expect(notice.get()?.key ?? null).toBe(told);
  expect(host.querySelector('textarea')).toBeNull();
  // The text stays selected after its field has closed.
  expect(builder.get().selection.ids).toEqual(['title']);
});

// The first text names no font size and has a frame much higher than a line; the second has too
// many words for its size. In both the drawn size has to be worked out, and the field must arrive
// at the same one.
test.each([
  ['without a size in a high frame', { frame: { x: 100, y: 100, w: 300, h: 120 }, style: { color: 'text' } }],
  ['that shrinks', { text: 'Championship standings', fit: 'shrink', style: { fontSize: 60 } }],
] as const)('a text %s is typed in the letters that viewers see', async (_, more) => {
  const { host, press } = open({ ...title, ...more } as GraphicElement);
  const letters = (selector: string) => {
    const node = host.querySelector(selector);
    const { fontFamily, fontSize, fontStretch } = node ? getComputedStyle(node) : ({} as CSSStyleDeclaration);
    return { fontFamily, fontSize, fontStretch };
  };
  // Two missing nodes would give equal, empty results, so the drawn title is awaited before
  // anything is compared.
  await expect.poll(() => host.querySelector('[data-el="title"]')).not.toBeNull();
  // The second case brings words of its own, and the area is named after them.
  press('text' in more ? more.text : 'Before');
  await expect.poll(() => letters('textarea')).toEqual(letters('[data-el="title"]'));
});

test('the words that are seen are typed over, those of other languages stay', () => {
  // With a preview in German the area is named after the German words, and those are what the
  // field has to offer.
  changePreview({ language: 'de' });
  const { host, builder, press } = open({ ...title, versions: { de: 'Vorher', es: 'Antes' } });
  press('Vorher');
  expect(host.querySelector('textarea')?.value).toBe('Vorher');
  type(host, 'Nachher', 'Enter');
  // The language is shared by the tests, so it is set back, and before the last check, which might
  // fail.
  changePreview({ language: null });
  expect(builder.draft.elements[0]).toMatchObject({
    text: 'Before',
    versions: { de: 'Nachher', es: 'Antes' },
  });
});

test('translations of a template go with its words, and one undo brings them back', async () => {
  await loadTemplateElements();
  // The template is made anew here, with its own elements and ids, and the test follows the one
  // called ps-head.
  const template = findTemplate('pitStopPanel');
  const { host, builder, press } = open(...(template?.make().elements ?? []));
  const head = () => builder.draft.elements.find(({ id }) => id === 'ps-head');
  const before = head();
  // Makes sure that there is a translation to begin with; otherwise its absence later would prove
  // nothing.
  expect(before).toHaveProperty('versions.de', 'BOXENSTOPP');
  press('PIT STOP');
  type(host, 'BOX NOW', 'Enter');
  expect(head()).toHaveProperty('text', 'BOX NOW');
  expect(head()).not.toHaveProperty('versions');
  // The words and the translations must belong to one step, so a single undo has to restore the
  // whole element.
  builder.undo();
  expect(head()).toEqual(before);
});

test('words are kept while they are typed, and the end tells that they changed', async () => {
  notice.set(null);
  const { host, builder, press } = open(title);
  press('Before');
  // No key is passed, so the field stays open and the words can only reach the draft through its
  // timer.
  type(host, 'After');
  // The timer waits half a second after the last letter, hence the polling.
  await expect.poll(() => builder.draft.elements[0]).toMatchObject({ text: 'After' });
  expect(host.querySelector('textarea')?.value).toBe('After');
  // By now the draft holds the new words already. The notice can only come if the end compares
  // them with those from the opening of the field.
  flushSync(() => {
    host
      .querySelector('textarea')
      ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  });
  expect(notice.get()?.key).toBe('control.builder.inlineEdit.keptOnEscape');
  // What the timer kept and what the end wrote are one step, so one undo leads back to the first
  // words.
  builder.undo();
  expect(builder.draft.elements[0]).toMatchObject({ text: 'Before' });
});

test('half-typed words leave nothing behind: one step, and no larger frame', async () => {
  const { host, builder, press } = open(title);
  press('Before');
  // Too long for a frame of 300 by 40, so the text has to grow when the words are kept.
  const words = 'Much longer than there is room for in this frame';
  type(host, words);
  await expect.poll(() => builder.draft.elements[0]).toMatchObject({ text: words });
  expect(builder.draft.elements[0]?.frame.h).toBeGreaterThan(title.frame.h);
  // As if he had thought about it.
  const now = performance.now();
  // Only this clock jumps ahead by five seconds; timers go on as before. A pause that long must
  // not split the typing into two steps.
  vi.spyOn(performance, 'now').mockImplementation(() => now + 5000);
  type(host, 'After', 'Enter');
  // The frame is measured from the element as it was when the field opened. Measured from the kept
  // one, it would stay as high as the long words had made it.
  expect(builder.draft.elements[0]).toMatchObject({ text: 'After', frame: title.frame });
  builder.undo();
  // The whole element is compared, so neither the grown frame nor a second step may be left over.
  expect(builder.draft.elements).toEqual([title]);
});

test('words for a text that is gone are dropped', async () => {
  const { host, builder, press } = open(title);
  press('Before');
  type(host, 'After');
  // The text is deleted under its open field while the typed words are still on their way to the
  // draft.
  flushSync(() => builder.change((doc) => ({ ...doc, elements: [] })));
  // The field is closed by an effect that notices the missing element, so this is polled.
  await expect.poll(() => host.querySelector('textarea')).toBeNull();
  // Neither the end of the field nor its timer may bring the element back.
  expect(builder.draft.elements).toEqual([]);
});

test('the row of a list is opened, and a text in it typed where it stands', () => {
  const list = standings(
    'list',
    [200, 300, 400, 436],
    [10, 40, 4],
    [
      value('name', [60, 0, 200, 40], car('row', 'driverName'), {}),
      text('unit', [300, 0, 60, 40], 'pts', {}),
    ],
  );
  const { host, builder, area, press } = open({ ...list, name: 'Tower' });
  press('Tower');
  // The press lies at 0, 0, where no value of the list is, so the row opens with nothing selected
  // in it.
  expect(builder.get().selection).toEqual({ ids: [], listId: 'list' });
  const [row, cell] = [host.querySelector('.ip-row'), area('pts')].map((one) => one?.getBoundingClientRect());
  // The text begins at 300 of a row 400 wide, so it must stand at three quarters of the row's
  // width on the screen, whatever the scale. The tolerance is half a pixel.
  expect((cell?.x ?? 0) - (row?.x ?? 0)).toBeCloseTo(((row?.width ?? 0) * 300) / 400, 0);
  press('pts');
  type(host, 'points', 'Enter');
  // The second element of the row is the text; the value before it is left alone.
  expect((builder.draft.elements[0] as RepeaterElement).row[1]).toMatchObject({ text: 'points' });
  expect(builder.get().selection).toEqual({ ids: ['unit'], listId: 'list' });
  // Two steps lead out again: to the list, and to nothing.
  const leave = () =>
    flushSync(() =>
      host
        .querySelector('[role=application]')
        ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
    );
  // The first Escape goes from the element in the row to the list as a whole, without a listId.
  leave();
  expect(builder.get().selection).toEqual({ ids: ['list'] });
  leave();
  expect(builder.get().selection.ids).toEqual([]);
});

test('a double press on a value opens the row with that selected, whichever row it was', async () => {
  // The plate fills the row behind the text. It is there to be pressed beside the text, and it
  // must not be selected that way.
  const list = standings(
    'list',
    [200, 300, 400, 436],
    [10, 40, 4],
    [panel('plate', [0, 0, 400, 40], {}), text('unit', [300, 0, 60, 40], 'pts', {})],
  );
  const { host, builder, area } = open({ ...list, name: 'Tower' });
  // The picture draws the text once per row, and index 2 is the third row. The long limit leaves
  // time for the picture to be drawn.
  const third = await vi.waitUntil(() => host.querySelectorAll('.cv-picture [data-el="unit"]')[2], 15_000);
  const { x, y, width, height } = third.getBoundingClientRect();
  const selectedAt = (clientX: number) => {
    // The list has to be entered from outside: with its row still open, the press would not choose
    // a value.
    builder.select([]);
    const init = { bubbles: true, clientX, clientY: y + height / 2 };
    flushSync(() => area('Tower')?.dispatchEvent(new MouseEvent('dblclick', init)));
    return builder.get().selection;
  };
  expect(selectedAt(x + width / 2)).toEqual({ ids: ['unit'], listId: 'list' });
  flushSync(() => builder.select([]));
  // One text width to the left is about 240 of the row, where only the plate lies. The row opens,
  // but with nothing selected.
  expect(selectedAt(x - width)).toEqual({ ids: [], listId: 'list' });
});

// The last column holds the words expected to change. Null means that the element can't be typed
// into and the keys must go on to others.
test.each([
  ['a text', 'title', '#1 New', { title: '#1 New' }],
  ['a text in a stack', 'inner', '1 New', { inner: '1 New' }],
  ['a hidden text in a stack', 'off', '1 New', { off: '1 New' }],
  ['a locked text', 'locked', '12', null],
  ['a plate', 'plate', '12', null],
])('what is typed writes %s anew, or is left to the keys of the show', async (_, id, typed, written) => {
  const inner = { ...title, id: 'inner' };
  // The stack has a shown and a hidden text, and both can be written by typing once they are
  // selected.
  const children = [inner, { ...inner, id: 'off', off: true }];
  const stack = { id: 'stack', type: 'stack', direction: 'row', frame: title.frame, children };
  const { host, builder } = open(
    title,
    { ...title, id: 'locked', locked: true },
    panel('plate', [0, 0, 9, 9], {}),
    stack as unknown as GraphicElement,
  );
  const left: string[] = [];
  // The window comes last when a key bubbles. What arrives there without having been prevented was
  // not used by the editor.
  const hear = (event: KeyboardEvent) => !event.defaultPrevented && left.push(event.key);
  addEventListener('keydown', hear);
  // Removed even if the test fails, so that it doesn't hear the keys of the next case.
  onTestFinished(() => removeEventListener('keydown', hear));
  flushSync(() => builder.select([id]));
  // The simulated keyboard types into whatever has the focus, and that has to be the canvas, not a
  // field.
  host.querySelector<HTMLElement>('[role=application]')?.focus();
  await userEvent.keyboard(`${typed}{Enter}`);
  // The walk goes into the stack as well, and the plate drops out, as it has no words.
  const words = walkElements(builder.draft).flatMap(({ element }) =>
    'text' in element ? [[element.id, element.text]] : [],
  );
  const before = { title: 'Before', locked: 'Before', inner: 'Before', off: 'Before' };
  // Comparing all the words shows also that no other text was written.
  expect(Object.fromEntries(words)).toEqual({ ...before, ...written });
  // For the locked text and the plate the digits 1 and 2 arrive, but not the Enter that follows
  // them, so the editor is expected to take that key.
  expect(left).toEqual(written ? [] : [...typed]);
});

test('words over the classes of a list are typed where they stand', () => {
  const heading = text('heading', [10, 4, 200, 30], 'Class', { font: [20] });
  const list = standings('list', [100, 200, 400, 300], [5, 40], [text('unit', [300, 6, 50, 28], 'pts', {})]);
  const { host, builder, area, press } = open({
    ...list,
    groupBy: 'class',
    groupHeaderHeight: 40,
    groupHeader: [heading],
  } as RepeaterElement);
  // Selecting an element of the row opens it, and with it the areas of the class header.
  flushSync(() => builder.select(['unit'], 'list'));
  // Measured before the press, so that the field can be compared with the place where the words
  // stood.
  const place = area('Class')?.getBoundingClientRect();
  press('Class');
  const field = host.querySelector('textarea')?.getBoundingClientRect();
  // The left edges have to be equal. A precision of -0.5 allows the top to be off by 10 ^ 0.5 / 2,
  // about 1.6 pixels.
  expect([field?.left, field?.top]).toEqual([place?.left, expect.closeTo(place?.top ?? 0, -0.5)]);
  type(host, 'Category', 'Enter');
  // The words must be written to the header of the list, which is separate from its row.
  expect((builder.draft.elements[0] as RepeaterElement).groupHeader?.[0]).toMatchObject({ text: 'Category' });
});

test('a double press on a stack opens the text that lies there, but for one that is locked', async () => {
  // The id serves as the words, too, so the texts can be told apart.
  const words = (id: string, more: object = {}) => ({ ...title, ...{ id, text: id }, ...more });
  const stack = (...children: object[]) =>
    ({
      id: 'plate',
      type: 'stack',
      direction: 'row',
      frame: title.frame,
      children,
    }) as unknown as GraphicElement;
  // The press lies at 0, 0 and hits no text, but as the only one in its stack the text is opened
  // anyway.
  const free = open(stack(words('only')));
  free.press('Stack');
  expect(free.builder.get().selection.ids).toEqual(['only']);
  const held = open(stack(words('held', { locked: true })));
  held.press('Stack');
  // The locked text is passed over and the stack itself is selected, without a field to type in.
  expect(held.builder.get().selection.ids).toEqual(['plate']);
  expect(held.host.querySelector('textarea')).toBeNull();
});

test('a press too many after a row has opened deletes nothing, as the keys lie under the pointer by then', async () => {
  const list = standings(
    'tower',
    [100, 100, 400, 200],
    [4, 40],
    [
      value('name', [0, 0, 200, 40], car('row', 'driverName'), { font: [20] }),
      value('number', [220, 0, 60, 40], car('row', 'carNumber'), { font: [20] }),
    ],
  );
  const { host, builder } = open(list);
  // Both helpers read the present state on each call, as the columns and the key change in the
  // course of the test.
  const columns = () => (builder.draft.elements[0] as RepeaterElement).row.map(({ id }) => id);
  const remove = () => host.querySelector<HTMLElement>('.tb-keys [aria-label="Delete"]');
  flushSync(() => builder.select(['name'], 'tower'));
  // The key for deleting has to be there before it is pressed; otherwise the optional call below
  // would do nothing and the check would still pass.
  await vi.waitFor(() => expect(remove()).not.toBeNull());
  // Comes right after the key has appeared, as the last press of a quick series would, and must
  // not delete.
  remove()?.click();
  expect(columns()).toEqual(['name', 'number']);
  // Waits until the key takes presses again. The same click then removes the selected column,
  // which shows that the first was ignored because it came too early.
  await new Promise((done) => setTimeout(done, 700));
  remove()?.click();
  expect(columns()).toEqual(['number']);
});
