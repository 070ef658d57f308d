/*
 * Tests the import of bundles and of community packages against a stubbed fetch and a fake look
 * editor. The helper desk builds both and records the paths that were requested, so a test can
 * tell an import that was sent from one that was avoided. Answers of whichLook decide whether an
 * existing look opens or a new one is begun.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { replaceBridges } from '../../core/bridge/getBridge.ts';
import type { LookEditor } from '../look/lookEditor.ts';
import { applyCommunityPackage } from './applyCommunityPackage.ts';
import { importBundleIntoStudio } from './importBundleIntoStudio.ts';

const manifest = { bundleId: 'night', contentsHash: 'abc' };
const bundle = { manifest, contents: { themes: [{}], overlays: [{}, {}] } };
/**
 * What countsOf finds in the bundle above: two overlays, one theme, and 0 for the lists that it
 * lacks.
 */
const counts = { graphics: 2, looks: 1, fonts: 0, tables: 0 };

/**
 * Makes an editor with the given number of bundled looks. An entry in answers replaces the fields
 * of the default reply for that path, so { ok: false } turns a success into a refusal.
 */
function desk(looks: number, answers: Readonly<Record<string, object>> = {}) {
  const sent: string[] = [];
  vi.stubGlobal('fetch', async (url: string) => {
    const path = url.split('/api/editor')[1] ?? '';
    sent.push(path);
    return Response.json({ ok: true, manifest, bundles: [], ...answers[path] });
  });
  // All share the bundle id "night", so openOnlyLook finds exactly as many looks as were asked
  // for.
  const bundled = Array.from({ length: looks }, (_, index) => ({
    ...{ theme: { id: `look${index}`, name: 'Night' }, bundleId: 'night', bundleName: 'Night pack' },
  }));
  // The name was taken.
  const open = vi.fn<(...asked: unknown[]) => Promise<object>>(async () => ({ name: 'Night 2' }));
  // Null means that no look is known for the question, so by default a fresh copy is opened.
  const whichLook = vi.fn<LookEditor['whichLook']>(async () => null);
  const editor = { reloadLists: async () => {}, whichLook, open, get: () => ({ lists: { bundled } }) };
  return { editor: editor as unknown as LookEditor, open, whichLook, sent };
}
// The fetch stub and the bridge are global and would leak into the next test.
afterEach(() => {
  vi.unstubAllGlobals();
  replaceBridges(null);
});

test('the one look of a bundle opens; of several none does', async () => {
  const one = desk(1);
  expect(await importBundleIntoStudio(one.editor, bundle)).toEqual({ kind: 'editing', name: 'Night 2' });
  expect(one.open).toHaveBeenCalledOnce();
  const two = desk(2);
  expect(await importBundleIntoStudio(two.editor, bundle)).toEqual({ kind: 'imported', counts });
  expect(two.open).not.toHaveBeenCalled();
  // The components that it brings are offered at once.
  expect(two.sent).toContain('/components/imported');
});

test('a look that was begun from it opens again as long as nothing of it has changed', async () => {
  const { editor, open, whichLook } = desk(1);
  const look = (id: string, accent: string) => ({
    ...{ id, name: id, base: 'road', fontId: 'saira', colors: { accent } },
  });
  const mine = { look: look('mine', 'red'), isStored: true, league: 'gt' };
  const asked = async (next: object) => {
    // openOnlyLook asks twice: with "copy" for the look that would be begun now, and without it
    // for the one begun earlier. Only the first answer varies between the cases.
    whichLook.mockImplementation(async (asked) =>
      asked && 'copy' in asked ? { ...mine, look: look('next', 'red'), isStored: false, ...next } : mine,
    );
    await importBundleIntoStudio(editor, bundle);
    return open.mock.lastCall;
  };
  const begun = [{ copy: { id: 'look0', name: 'Night' }, pack: 'night' }, true];
  // Ids and names differ here ("mine" and "next"), yet the looks count as the same: league and
  // fingerprint agree. A blue accent changes the fingerprint, and the copy is begun instead.
  expect(await asked({})).toEqual([{ look: 'mine' }, true]);
  expect(await asked({ look: look('next', 'blue') })).toEqual(begun);
  // Another league has its own.
  expect(await asked({ league: 'cup' })).toEqual(begun);
});

test('a look of the operator’s own that comes back as it went out opens, and makes no second one', async () => {
  const look = { id: 'mine', name: 'Night', base: 'road', fontId: 'saira', colors: { accent: 'red' } };
  // One theme and otherwise only empty lists: with anything more in the file, ownLook would give
  // null and the import would go ahead.
  const file = { manifest, contents: { themes: [look], overlays: [] } };
  const bring = async (own: object, league = 'gt') => {
    const { editor, whichLook, sent } = desk(1);
    // A question with "look" gets the stored look, changed by own; the one with "copy" gets the
    // league that the file's look would go to.
    whichLook.mockImplementation(async (asked) =>
      asked && 'look' in asked
        ? { look: { ...look, updatedAt: '2027', ...own }, isStored: true, league }
        : { look, isStored: false, league: 'gt' },
    );
    await importBundleIntoStudio(editor, file);
    // The look opens without a request to import when it is recognised, so the path alone tells
    // the two results apart.
    return sent.includes('/bundle/import') ? 'second' : 'own';
  };
  // The stored look has an updatedAt that the file lacks, and it still counts as unchanged.
  expect(await bring({})).toBe('own');
  expect(await bring({ colors: { accent: 'blue' } })).toBe('second');
  expect(await bring({}, 'cup')).toBe('second');
});

test('what is no bundle or is installed already is never sent', async () => {
  // Matches in both bundleId and contentsHash, which isInstalled requires before it calls a bundle
  // the same.
  const installed = desk(1, { '/bundles': { bundles: [{ manifest }] } });
  expect(await importBundleIntoStudio(installed.editor, bundle)).toEqual({ kind: 'already', counts });
  expect(await importBundleIntoStudio(installed.editor, [])).toEqual({
    kind: 'failed',
    reason: 'unsupported',
  });
  expect(installed.sent).not.toContain('/bundle/import');
});

test('a refused bundle says why, and opens nothing', async () => {
  // The error comes back as detail, and limit is passed along with it.
  const refused = { ok: false, error: 'bundle_limit_count', limit: 24 };
  const { editor, open } = desk(1, { '/bundle/import': refused });
  const outcome = { kind: 'failed', reason: 'refused', detail: 'bundle_limit_count', limit: 24 };
  expect(await importBundleIntoStudio(editor, bundle)).toEqual(outcome);
  expect(open).not.toHaveBeenCalled();
});

test('a package of the community that is installed already opens its look again, and counts as used', async () => {
  const { editor } = desk(1, { '/bundles': { bundles: [{ manifest }] } });
  const communityRecordUse = vi.fn();
  const communityUse = async () => ({ ok: true, name: 'Night pack', bundle, download: { version: 4 } });
  replaceBridges({ qor: { communityUse, communityRecordUse } as never });
  expect(await applyCommunityPackage(editor, 'p1')).toEqual({ kind: 'editing', name: 'Night 2' });
  // The name recorded is that of the package, not "Night 2", the name of the look that opened.
  expect(communityRecordUse).toHaveBeenCalledWith({ packageId: 'p1', version: 4, name: 'Night pack' });
  // Without one look of its own there is nothing to go on with.
  const none = desk(0, { '/bundles': { bundles: [{ manifest }] } });
  expect(await applyCommunityPackage(none.editor, 'p1')).toEqual({ kind: 'failed', code: 'IMPORT_REFUSED' });
});
