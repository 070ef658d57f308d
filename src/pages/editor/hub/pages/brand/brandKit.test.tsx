import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../../../tests/setup/show.tsx';
import { TextStylesSection } from '../../../brand/textStyles/TextStylesSection.tsx';
import { createLookEditor } from '../../../look/createLookEditor.ts';
import { setColours } from '../../../look/edits.ts';
import { LookContext } from '../../../look/lookEditor.ts';
import { withDerivedStrip } from '../setup/withDerivedStrip.ts';
import { BrandDetails } from './BrandDetails.tsx';

beforeEach(() => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, drafts: [], themes: [], overlays: [] }));
});
afterEach(() => vi.restoreAllMocks());

const openLook = () => createLookEditor({ id: 'cup', name: 'Cup', brand: { season: '2025' } });

test('a website that can’t be stored stays in its field until it is mended; an undo shows what is stored', async () => {
  const editor = openLook();
  const { host } = show(
    <LookContext value={editor}>
      <BrandDetails />
    </LookContext>,
  );
  const field = (label: string) => host.querySelector(`[aria-label="${label}"]`) as HTMLInputElement;
  const website = () => [field('Website').value, editor.draft.brand?.website];
  await userEvent.fill(field('Website'), 'cup.example');
  // An empty season takes the one on air away.
  await userEvent.fill(field('Season'), '');
  expect(editor.draft.brand?.season).toBe('');
  editor.undo();
  await expect.poll(() => field('Season').value).toBe('2025');
  expect(website()).toEqual(['cup.example', undefined]);
  expect(field('Website').ariaInvalid).toBe('true');

  await userEvent.fill(field('Website'), ' https://cup.example');
  expect(website()).toEqual([' https://cup.example', 'https://cup.example']);
  editor.undo();
  await expect.poll(website).toEqual(['', undefined]);
});

test('a text style is made, measured by a sum, and loses a measure that is emptied', async () => {
  const editor = openLook();
  const { host } = show(
    <LookContext value={editor}>
      <TextStylesSection />
    </LookContext>,
  );
  const press = (words: string) =>
    userEvent.click([...host.querySelectorAll('button')].find((key) => key.textContent === words) as Element);
  const size = () => host.querySelector('[aria-label="Size"]') as HTMLInputElement;
  await press('Add a style');
  await userEvent.fill(size(), '24*1.5');
  await userEvent.keyboard('{Enter}');
  expect(editor.draft.textStyles).toMatchObject([{ name: 'Style 1', role: 'display', fontSize: 36 }]);
  await userEvent.fill(size(), '');
  await userEvent.keyboard('{Enter}');
  expect(editor.draft.textStyles?.[0]).not.toHaveProperty('fontSize');
  await press('Delete style');
  expect(editor.draft.textStyles).toEqual([]);
});

test('in the set-up strips go with the plates, in the same step', () => {
  const editor = openLook();
  const derived = withDerivedStrip(editor);
  derived.edit(setColours({ accent: '#ff0000' }));
  expect(editor.draft.colors).toEqual({ accent: '#ff0000' });
  derived.edit(setColours({ panel: '#000000', text: '#ffffff' }));
  expect(derived.draft.colors?.strip).toBe('#0d0d0d');
  derived.undo();
  expect(editor.draft.colors).toEqual({ accent: '#ff0000' });
});
