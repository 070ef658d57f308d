/*
 * Runs the exit chips in a real page against a real builder, first alone and then inside the layer
 * panel. The first test follows one chip through hover, leave and click, and compares the document
 * that is tried out with the one that is kept. The second checks that an exit chosen by hand is
 * told apart from one that merely equals the entrance.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { patchElements } from '../doc/elements.ts';
import { BuilderContext } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { ExitChips } from './ExitChips.tsx';
import { LayerPanel } from './LayerPanel.tsx';

test('a way out is played under the pointer, and what leaves comes back with it; a press plays it to its end', async () => {
  // Answers each request with a failure, so the test needs no server. The stub is global and has
  // to be taken off at the end.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const card = { id: 'card', type: 'panel', frame: { x: 0, y: 0, w: 50, h: 50 } } as const;
  const builder = createBuilder({
    id: 'leaving',
    slug: 'leaving',
    name: 'Leaving',
    box: { w: 900, h: 500 },
    elements: [card],
  });
  builder.select(['card']);
  const exit = { kind: 'fade', durationMs: 300 } as const;
  show(
    <BuilderContext value={builder}>
      <ExitChips elements={[card]} edit={() => patchElements({ exit })} />
    </BuilderContext>,
  );
  const chip = page.getByRole('button', { name: 'Fades' });
  const played = () => canvasShows.get().played?.kind;
  await userEvent.hover(chip);
  await vi.waitFor(() => expect(played()).toBe('exit'));
  // While the pointer rests on the chip, the exit is only in the tried document; the draft still
  // holds the card as it was.
  expect([builder.get().tried?.elements, builder.draft.elements]).toEqual([[{ ...card, exit }], [card]]);
  await userEvent.unhover(chip);
  // Both have to be cleared: a tried document left behind would keep showing an exit that nobody
  // chose.
  await vi.waitFor(() => expect([builder.get().tried, played()]).toEqual([null, undefined]));
  await userEvent.click(chip);
  await vi.waitFor(() => expect(played()).toBe('exit'));
  // After the click the exit is in the draft itself.
  expect(builder.draft.elements).toEqual([{ ...card, exit }]);
  vi.unstubAllGlobals();
});

test('a layer that is told to fade does so, and the next one still leaves as it came', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const fades = { kind: 'fade', durationMs: 300 } as const;
  // Entrance and exit are equal on purpose: from the data alone, a chosen fade looks the same as
  // leaving the way it came.
  const layer = (id: string) =>
    ({ id, type: 'panel', frame: { x: 0, y: 0, w: 50, h: 50 }, enter: fades, exit: fades }) as const;
  const [one, two] = [layer('one'), layer('two')];
  const builder = createBuilder({
    id: 'two-layers',
    slug: 'two-layers',
    name: 'Two',
    box: { w: 900, h: 500 },
    elements: [one, two],
  });
  const chosen = () =>
    page.getByRole('group', { name: 'Exit' }).getByRole('button', { pressed: true }).element().textContent;
  builder.select(['one']);
  show(
    <BuilderContext value={builder}>
      <LayerPanel />
    </BuilderContext>,
  );
  await userEvent.click(page.getByRole('button', { name: 'Fades' }));
  expect(chosen()).toBe('Fades');
  builder.select(['two']);
  // Same data as the first layer, yet another chip is pressed, because the choice was made for the
  // first one only.
  await vi.waitFor(() => expect(chosen()).toBe('As it came'));
  for (const id of ['one', 'two']) {
    builder.select([id]);
    await userEvent.click(page.getByRole('button', { name: 'Flip' }));
  }
  // Both layers got the flip as their entrance. The first keeps the fade that was picked for it,
  // while the exit of the second follows its new entrance.
  await vi.waitFor(() =>
    expect(builder.draft.elements.map(({ exit }) => exit?.kind)).toEqual(['fade', 'flip']),
  );
  vi.unstubAllGlobals();
});
