/*
 * Draws a design from the template library as a still picture, once for each of three moments, and
 * compares its text with the word for that moment. Each case runs with the elements at the top
 * level and again inside a group.
 */
import { expect, test, vi } from 'vitest';
import { templateRecords } from '#common/templates/library.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import '../../../core/texts/graphics/graphicsTexts.ts';
import { DesignStingFx } from './DesignStingFx.tsx';

test.each([
  ['replay', 'Replay'],
  ['live', 'Live'],
  ['green', 'Green flag'],
] as const)('a ready sting says at "%s" what the moment is called', async (moment, word) => {
  const id = 'stingBrandSweep';
  const doc = templateRecords.find((template) => template.id === id)?.doc;
  if (!doc) throw new Error('The sting is gone');
  // Operators put the word and the logo into one group.
  const frame = { x: 0, y: 0, w: 1920, h: 1080 };
  // One stack as large as the picture holds all the elements, so the word has to be found one
  // level deeper.
  const grouped = { id: 'group', type: 'stack', frame, direction: 'column', children: doc.elements } as const;
  for (const elements of [doc.elements, [grouped]]) {
    const def = { ...doc, elements, id, slug: id, name: id };
    const entry = { id, durationMs: 1500, coverStartMs: 300, coverEndMs: 700 };
    const { host } = show(<DesignStingFx def={def} entry={entry} moment={moment} still />);
    // The whole text must equal the word, so leftover sample text would fail too.
    await vi.waitFor(() => expect(host.textContent).toBe(word));
  }
});
