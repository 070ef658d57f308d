/*
 * Runs parts of the brand kit in a real browser page against look editors made by `openLook`, with
 * `fetch` replaced so that no request leaves the page. The tests act on fields and buttons as a
 * user would and then compare what is shown with `editor.draft`, often after an undo. The last one
 * needs no page and works on the editor alone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../../../tests/setup/show.tsx';
import { TextStylesSection } from '../../../brand/textStyles/TextStylesSection.tsx';
import type { PreflightFinding } from '../../../checks/findings.ts';
import { createLookEditor } from '../../../look/createLookEditor.ts';
import { setColours } from '../../../look/edits.ts';
import { LookContext } from '../../../look/lookEditor.ts';
import { LookExtra } from '../../../publish/look/LookExtra.tsx';
import { PublishButton } from '../../../publish/PublishButton.tsx';
import { withDerivedStrip } from '../setup/withDerivedStrip.ts';
import { BrandDetails } from './BrandDetails.tsx';

// Any request gets the same answer, successful and with empty lists, unless a test puts its own
// stub in place.
beforeEach(() => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, drafts: [], themes: [], overlays: [] }));
});
afterEach(() => vi.restoreAllMocks());

/**
 * Each test gets a fresh editor. The first one relies on the season being there and the website
 * being absent.
 */
const openLook = () => createLookEditor({ id: 'cup', name: 'Cup', brand: { season: '2025' } });

test('a website that can’t be stored stays in its field until it is mended; an undo shows what is stored', async () => {
  const editor = openLook();
  const { host } = show(
    <LookContext value={editor}>
      <BrandDetails />
    </LookContext>,
  );
  // Queried anew on every call, so a field that React has replaced isn't read from a stale
  // reference.
  const field = (label: string) => host.querySelector(`[aria-label="${label}"]`) as HTMLInputElement;
  // Pairs what the field shows with what the draft holds, as the two may differ while the input
  // can't be stored.
  const website = () => [field('Website').value, editor.draft.brand?.website];
  await userEvent.fill(field('Website'), 'cup.example');
  // An empty season takes the one on air away.
  await userEvent.fill(field('Season'), '');
  // An empty string, not undefined: the key has to stay in the draft.
  expect(editor.draft.brand?.season).toBe('');
  // The refused website made no step in the history, so this one undo brings back the season.
  editor.undo();
  await expect.poll(() => field('Season').value).toBe('2025');
  // The undo changed the draft, yet the unfinished website is still in its field and still not
  // stored.
  expect(website()).toEqual(['cup.example', undefined]);
  expect(field('Website').ariaInvalid).toBe('true');

  await userEvent.fill(field('Website'), ' https://cup.example');
  // The field keeps the leading space as typed, while the draft gets the address without it.
  expect(website()).toEqual([' https://cup.example', 'https://cup.example']);
  editor.undo();
  // Now the website was the stored edit, so undoing it empties the draft and the field follows.
  await expect.poll(website).toEqual(['', undefined]);
});

test('a text style is made, measured by a sum, and loses a measure that is emptied', async () => {
  const editor = openLook();
  const { host } = show(
    <LookContext value={editor}>
      <TextStylesSection />
    </LookContext>,
  );
  // Finds a button by its whole text, so a label with anything added to it doesn't match.
  const press = (words: string) =>
    userEvent.click([...host.querySelectorAll('button')].find((key) => key.textContent === words) as Element);
  const size = () => host.querySelector('[aria-label="Size"]') as HTMLInputElement;
  await press('Add a style');
  await userEvent.fill(size(), '24*1.5');
  await userEvent.keyboard('{Enter}');
  // The sum is worked out on Enter: 24 * 1.5 = 36.
  expect(editor.draft.textStyles).toMatchObject([{ name: 'Style 1', role: 'display', fontSize: 36 }]);
  await userEvent.fill(size(), '');
  await userEvent.keyboard('{Enter}');
  // The key itself must be gone; one that is present with the value undefined would fail here.
  expect(editor.draft.textStyles?.[0]).not.toHaveProperty('fontSize');
  await press('Delete style');
  expect(editor.draft.textStyles).toEqual([]);
});

test('what a finding shows keeps the focus and the place on the page once the publish menu is gone', async () => {
  // Takes the place of the stub from `beforeEach`: here every request is answered with a failure.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'offline' }));
  const finding: PreflightFinding = {
    id: 'quiet',
    check: 'theme',
    category: 'layout',
    severity: 'advisory',
    text: { key: 'control.studio.brand.readability' },
    place: { kind: 'theme' },
  };
  // Moves the focus to the button that stands 5000 pixels down the page, behind the open menu.
  const onShow = () => document.querySelector<HTMLElement>('#far')?.focus();
  const extra = (onClose: () => void) => (
    <LookExtra
      target={{ kind: 'air' }}
      findings={[finding]}
      isConfirmed={false}
      onConfirm={() => {}}
      {...{ onShow, onClose }}
    />
  );
  const model = { subject: 'look', isFirst: false, isOnAir: false, isBusy: false } as const;
  show(
    <LookContext value={openLook()}>
      <PublishButton
        model={{ ...model, blockers: [], tiles: [], changes: [], extra, onPublish: async () => {} }}
      />
      <button type="button" id="far" style={{ marginTop: 5000 }} />
    </LookContext>,
  );
  const press = (words: string) =>
    userEvent.click(
      [...document.querySelectorAll('button')].find((key) => key.textContent === words) as Element,
    );
  await press('Publish');
  await expect.poll(() => document.querySelector('[role="dialog"]')).not.toBeNull();
  await press('Show me');
  await expect.poll(() => document.activeElement?.id).toBe('far');
  // The focus could be right for a moment and then be taken back as the menu closes. The pause
  // gives that time to happen before the second check.
  await new Promise((done) => setTimeout(done, 50));
  expect(document.activeElement?.id).toBe('far');
});

test('in the set-up strips go with the plates, in the same step', () => {
  const editor = openLook();
  // Edits made through the wrapper land in the draft of the editor it was given, as the next check
  // shows.
  const derived = withDerivedStrip(editor);
  derived.edit(setColours({ accent: '#ff0000' }));
  expect(editor.draft.colors).toEqual({ accent: '#ff0000' });
  derived.edit(setColours({ panel: '#000000', text: '#ffffff' }));
  // Nobody set a strip: it comes with the plate. Black with white text gives `#0d0d0d`, 13 of 255
  // in each channel.
  expect(derived.draft.colors?.strip).toBe('#0d0d0d');
  derived.undo();
  // One undo takes plate, text and strip away together and leaves the accent from the step before.
  expect(editor.draft.colors).toEqual({ accent: '#ff0000' });
});
