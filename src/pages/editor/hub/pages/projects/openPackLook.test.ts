/*
 * Checks that opening a pack's look derives a new draft when there is none of that pack, and loads
 * the latest one when there is.
 */
import { expect, test, vi } from 'vitest';
import type { BundleTheme, CustomTheme } from '../../../state/look.ts';
import { openPackLook } from './openPackLook.ts';

const pack = { bundleId: 'pack', bundleName: 'Pack', theme: { id: 'night' } } as BundleTheme;
/**
 * The theme id is the same in every draft, so only `bundleId` tells whether it belongs to the
 * pack.
 */
const made = (id: string, updatedAt: string, bundleId: string) =>
  ({ id, updatedAt, derivedFrom: { kind: 'bundle', sourceId: 'night', bundleId } }) as CustomTheme;

test('a look of a pack is begun once, and then goes on', () => {
  // Both openings share these spies, so the last line counts the calls of the two together: the
  // second derived nothing.
  const editor = { load: vi.fn(), deriveFrom: vi.fn() };
  const open = (...drafts: CustomTheme[]) =>
    openPackLook(
      { ...editor, get: () => ({ lists: { ready: true, drafts, saved: [], bundled: [pack] } }) as never },
      pack,
    );
  open(made('other', '2026-05-01', 'another pack'));
  expect(editor.deriveFrom).toHaveBeenCalledWith({ kind: 'bundle', ...pack });
  expect(editor.load).not.toHaveBeenCalled();
  open(made('old', '2026-03-01', 'pack'), made('latest', '2026-04-01', 'pack'));
  expect(editor.load).toHaveBeenCalledWith('latest');
  expect(editor.deriveFrom).toHaveBeenCalledOnce();
});
