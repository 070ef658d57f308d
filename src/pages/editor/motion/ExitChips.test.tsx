import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { patchElements } from '../doc/elements.ts';
import { BuilderContext } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { ExitChips } from './ExitChips.tsx';

test('a way out is played under the pointer, and what leaves comes back with it; a press plays it to its end', async () => {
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
      <ExitChips
        elements={[card]}
        picked={undefined}
        onPick={() => {}}
        edit={() => patchElements({ exit })}
      />
    </BuilderContext>,
  );
  const chip = page.getByRole('button', { name: 'Fades' });
  const played = () => canvasShows.get().played?.kind;
  await userEvent.hover(chip);
  await vi.waitFor(() => expect(played()).toBe('exit'));
  expect([builder.get().tried?.elements, builder.draft.elements]).toEqual([[{ ...card, exit }], [card]]);
  await userEvent.unhover(chip);
  await vi.waitFor(() => expect([builder.get().tried, played()]).toEqual([null, undefined]));
  await userEvent.click(chip);
  await vi.waitFor(() => expect(played()).toBe('exit'));
  expect(builder.draft.elements).toEqual([{ ...card, exit }]);
  vi.unstubAllGlobals();
});
