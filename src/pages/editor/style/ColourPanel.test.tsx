/*
 * Types into the search of the panel, presses Enter and checks what was chosen.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { ColourValue } from '#common/document/format/style.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { ColourPanel } from './ColourPanel.tsx';

// Six digits count with or without their mark and come out in small letters; five are no code and
// find nothing; a word finds a colour by its name.
test.each<[string, ColourValue | null]>([
  ['#12ab34', { raw: '#12ab34' }],
  ['12AB34', { raw: '#12ab34' }],
  ['#12ab3', null],
  ['orange', { raw: '#ff7a1a' }],
])('Enter takes the code that was typed, or the first colour that was found: %s', async (words, colour) => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const onChange = vi.fn();
  const { host } = show(<ColourPanel label="Fill" value={undefined} onChange={onChange} />);
  const field = host.querySelector('input');
  if (!field) throw new Error('No search field');
  await userEvent.fill(field, words);
  await userEvent.keyboard('{Enter}');
  // Comparing the whole list of calls also shows that Enter chose once only.
  expect(onChange.mock.calls).toEqual(colour ? [[colour]] : []);
});
