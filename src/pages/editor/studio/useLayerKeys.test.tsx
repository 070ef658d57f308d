/*
 * Mounts a small studio with both key hooks around a real canvas that holds one panel at x 100,
 * works a control beside it, then types on the keyboard and reads where the elements stand.
 * `beforeEach` builds a new builder with the panel selected before it shows `Studio`, because the
 * component reads the module's `builder` while it renders. Two more tests look only at the focus:
 * where it goes when the key that had it is removed or replaced.
 */
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { keepFocus } from '../../core/ui/keepFocus.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { GraphicCanvas } from '../canvas/GraphicCanvas.tsx';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { canvasRegionId } from '../graphic/canvasRegion.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { useHistoryKeys } from './useHistoryKeys.ts';
import { useLayerKeys } from './useLayerKeys.ts';

/**
 * Set anew before each test; `Studio` and `places` read it from here.
 */
let builder: BuilderController;
/**
 * Gives each document an id of its own, so no two tests share one.
 */
let opened = 0;

beforeEach(async () => {
  // Requests get a refusal at once, so the tests need no server.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const elements = [{ id: 'panel', type: 'panel', frame: { x: 100, y: 100, w: 200, h: 50 } }];
  const id = `keys-${opened++}`;
  // The cast lets a document with just these fields stand in for a whole `GraphicDoc`.
  builder = createBuilder({
    ...{ id, slug: 'a', name: 'A', box: { w: 1920, h: 1080 } },
    elements,
  } as unknown as GraphicDoc);
  // The key tests rely on this selection: none of them selects the panel itself.
  builder.select(['panel']);
  show(<Studio />);
});

/**
 * React takes a function returned from a ref as its cleanup, so the result of `keepFocus` is
 * passed on. Defined outside the component, it stays the same function and isn't detached and
 * attached at each render.
 */
const holdFocus = (root: HTMLElement | null) => (root ? keepFocus(root) : undefined);

/**
 * Row Three has an Edit key before its Remove key, so focus that merely went to the first key of
 * the next row would land on the wrong one.
 */
function Studio() {
  const [rows, setRows] = useState(['One', 'Two', 'Three']);
  const [side, setSide] = useState('left');
  useLayerKeys();
  useHistoryKeys(builder);
  return (
    <BuilderContext value={builder}>
      <div data-work tabIndex={-1} ref={holdFocus}>
        <SearchField label="Find" value="" onChange={() => {}} />
        <Button>Bold</Button>
        <pre>id: panel</pre>
        <NumberField label="Size" value={5} onCommit={() => {}} />
        <TextField label="Words" value="" onCommit={() => {}} />
        <Segments
          label="Side"
          value={side}
          choices={['left', 'right'].map((value) => ({ value, label: value }))}
          onChange={setSide}
        />
        <ul>
          {rows.map((row) => (
            <li key={row}>
              <input aria-label={row} />
              {row === 'Three' && <Button>Edit</Button>}
              <Button aria-label={`Remove ${row}`} onClick={() => setRows(rows.filter((one) => one !== row))}>
                Remove
              </Button>
            </li>
          ))}
        </ul>
        <section id={canvasRegionId} style={{ width: 480, height: 270 }}>
          <GraphicCanvas>{null}</GraphicCanvas>
        </section>
      </div>
    </BuilderContext>
  );
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
async function mark(words: string) {
  const text = page.getByText(words);
  await text.click();
  // The words are marked after the click, since a click can undo an earlier selection.
  getSelection()?.selectAllChildren(text.element());
}
/**
 * The words stay marked, but the key press moved on from them, so Ctrl+C means the element again:
 * the table expects a copy at 124.
 */
async function markAndPress() {
  await mark('id: panel');
  await button('Bold').click();
}
/**
 * One x for each element, so the length tells as much as the numbers: [] after a deletion, [100,
 * 124] after a paste.
 */
const places = () => builder.draft.elements.map(({ frame }) => frame.x);

// From 100 an arrow moves by 1 and with Shift by 10, so 101, 99 and 110 show that the key reached
// the panel, while an arrow that leaves [100] stayed with the control. In the last row the paste
// selects the copy, so Delete removes that one and [100] is left; were the first still selected,
// [124] would be.
test.each<[string, () => Promise<void>, string, number[]]>([
  ['a key was pressed', () => button('Bold').click(), '{ArrowRight}', [101]],
  ['a key was pressed', () => button('Bold').click(), '{Escape}{ArrowRight}', [100]],
  ['one of several was chosen', () => button('right').click(), '{ArrowRight}{ArrowRight}', [102]],
  ['a number was typed', () => type('Size', '7{Enter}'), '{Shift>}{ArrowRight}{/Shift}', [110]],
  ['a word was typed', () => type('Words', 'a{Enter}'), '{ArrowLeft}', [99]],
  ['a row was removed', () => button('Remove Two').click(), '{Delete}', []],
  ['somebody still types', () => type('Words', 'ab'), '{ArrowLeft}{Delete}', [100]],
  ['the Tab key went from key to key', () => type('Words', '{Tab}'), '{ArrowRight}', [100]],
  ['the Tab key went to a single key', () => type('Size', '{Shift>}{Tab}{/Shift}'), '{ArrowRight}', [100]],
  ['Down led from a search to what it found', () => type('Find', '{ArrowDown}'), '{ArrowRight}', [100]],
  ['it was deleted', () => button('Bold').click(), '{Delete}{Control>}z{/Control}{ArrowRight}', [101]],
  ['words were marked', () => mark('id: panel'), '{Control>}cv{/Control}', [100]],
  ['words were marked and a key was pressed', markAndPress, '{Control>}cv{/Control}', [100, 124]],
  ['it was copied', () => button('Bold').click(), '{Control>}cv{/Control}{Delete}', [100]],
])('after %s the keys go on with what is selected', async (_, act, keys, expected) => {
  await act();
  await userEvent.keyboard(keys);
  // Polling allows for effects that come a moment after the key.
  await expect.poll(places).toEqual(expected);
});

test('the keyboard goes to the same key of the next row when a row is removed, at the end to the one before', async () => {
  // The rows carry over from one turn to the next, so the order counts: without Two, the last row
  // Three has only One before it.
  for (const [row, next] of [
    ['Two', 'Three'],
    ['Three', 'One'],
  ]) {
    await button(`Remove ${row}`).click();
    await expect.element(button(`Remove ${next}`)).toHaveFocus();
  }
});

test('a key that gives way to choices leaves the keyboard on the one in use', async () => {
  function Ground() {
    const [isSet, set] = useState(false);
    const choices = ['none', 'colour'].map((value) => ({ value, label: value }));
    return isSet ? (
      <Segments label="Ground" value="colour" choices={choices} onChange={() => {}} />
    ) : (
      <Button onClick={() => set(true)}>Add a ground</Button>
    );
  }
  show(
    <div ref={holdFocus}>
      <Ground />
    </div>,
  );
  await button('Add a ground').click();
  // The pressed key is gone by now. The focus has to be on the choice in use, not on the first
  // one, 'none'.
  await expect.element(button('colour')).toHaveFocus();
});

async function type(label: string, keys: string): Promise<void> {
  // The label stands in the selector without quotes, so it must be a single word such as Size.
  await userEvent.click(document.querySelector(`[aria-label=${label}]`) as Element);
  await userEvent.keyboard(keys);
}
