import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { followTheme } from '../../core/theme/pageTheme.ts';
import type { CustomTheme } from '../state/look.ts';
import { notice } from '../state/notice.ts';
import { createLookEditor } from './createLookEditor.ts';
import { setBrand, setColours } from './edits.ts';
import { publishLook } from './publishLook.ts';
import { createStagedScene, stagePatch } from './staged.ts';
import { keepStaged } from './stagedStore.ts';

/** What the service has stored. */
let stored: { drafts: readonly CustomTheme[]; themes: readonly CustomTheme[] };
let isAway: boolean;
let isReadOnly: boolean;
let stopTheme: () => void;

beforeEach(() => {
  stored = { drafts: [], themes: [] };
  isAway = false;
  isReadOnly = false;
  // What waits for a look outlives an editor in the browser's storage, and several tests use the
  // same id "mine".
  localStorage.clear();
  stopTheme = followTheme(() => {});
  vi.stubGlobal('fetch', async (address: string, request?: RequestInit) => {
    // Rejects as a real `fetch` does without a network, which the editor is expected to report as
    // "network".
    if (isAway) throw new TypeError('Failed to fetch');
    const { pathname, searchParams } = new URL(address, location.href);
    const look: unknown = request?.body ? JSON.parse(String(request.body)) : null;
    const key = pathname.endsWith('/draft') ? 'drafts' : 'themes';
    let updatedAt = new Date().toISOString();
    // Reads still succeed here; just requests that carry a look are refused.
    if (isRecord(look) && isReadOnly) return Response.json({ ok: false, error: 'studio_read_only' });
    if (isRecord(look)) {
      const base = searchParams.get('base');
      const before = stored[key].find(({ id }) => id === look.id);
      // A conflict needs a stored look with this id and a `base` that differs from its revision. A
      // first save therefore passes, and so does one sent without a `base`, which is how the
      // editor stores a copy of another window's version.
      if (before && base !== null && base !== (before.updatedAt ?? ''))
        return Response.json({ ok: false, error: 'revision_conflict' }, { status: 409 });
      updatedAt = revisionAfter(before);
      const saved = { ...look, updatedAt } as unknown as CustomTheme;
      stored[key] = [...stored[key].filter((one) => one !== before), saved];
    }
    // One answer serves all addresses: each caller picks the list it asked for, and after a save
    // the editor takes `updatedAt` as the revision to send as its next base.
    return Response.json({ ok: true, overlays: [], ...stored, updatedAt });
  });
});
afterEach(() => {
  stopTheme();
  vi.restoreAllMocks();
});

/** As the service counts: two versions never have one time, however fast they follow each other. */
function revisionAfter(before: CustomTheme | undefined): string {
  // A missing or unreadable time counts as 0. If the last version is from 2999-01-03, the clock is
  // behind it, so the next one gets 2999-01-03T00:00:00.001Z.
  const last = Date.parse(before?.updatedAt ?? '') || 0;
  return new Date(Math.max(Date.now(), last + 1)).toISOString();
}

function broadcast(theme: Partial<ThemeState>) {
  // Starts from the defaults each time, so a second broadcast carries nothing over from the first.
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  getOverlayHubClient().injectPayload('session', { ...session, theme: { ...defaultThemeState, ...theme } });
}

async function openEditor() {
  const editor = createLookEditor();
  await vi.waitFor(() => expect(editor.get().lists.ready).toBe(true));
  // The lists become ready before the editor has chosen its look. Another turn of the event loop
  // lets that choice finish; without it a test could still see the provisional look.
  await new Promise((resolve) => setTimeout(resolve));
  return editor;
}

test('it begins with the look on air as it is, and stores nothing before the first change', async () => {
  const textStyles = [{ id: 'head', name: 'Head', role: 'display' }] as const;
  const brand = { focusTeam: null, leagueName: 'Harbour Cup', leagueShortName: 'x'.repeat(60) };
  broadcast({ themeId: 'road', colors: { accent: 'teal' }, numberFontId: 'anton', textStyles, brand });
  const editor = await openEditor();
  expect(editor.draft).toMatchObject({
    name: 'Harbour Cup',
    base: 'road',
    colors: { accent: 'teal' },
    numberFontId: 'anton',
    textStyles,
    // The service would refuse that short name.
    brand: { focusTeam: null, leagueName: 'Harbour Cup' },
  });
  // The draft is still the very object the editor regards as stored, so `save` has nothing to
  // send.
  await editor.save();
  expect(stored.drafts).toEqual([]);
  // But what somebody has brought in stays.
  await editor.open({ theme: 'road', name: 'Given' }, true);
  // The second argument of `open` makes the editor treat the unchanged look as unsaved, which is
  // why this one does reach the service.
  await vi.waitFor(() => expect(stored.drafts).toMatchObject([{ name: 'Given', base: 'road' }]));

  const own = { id: 'mine', name: 'Mine', base: 'road', fontId: 'saira' };
  stored.themes = [own];
  broadcast({ customThemeId: 'mine' });
  expect((await openEditor()).draft).toEqual(own);
});

test('a new look can be saved as a file before its first change', async () => {
  broadcast({ themeId: 'road' });
  const editor = await openEditor();
  // Unlike `save`, `saveNewest` first reads the lists and, not finding the look there, marks it as
  // the operator's own so that it gets sent.
  expect(await editor.saveNewest()).toEqual({ ok: true });
  expect(stored.drafts.map(({ id }) => id)).toEqual([editor.draft.id]);
});

test('no change is lost: neither with the service away nor with a browser that is full', async () => {
  broadcast({});
  const editor = await openEditor();
  isAway = true;
  editor.edit(setColours({ accent: 'gold' }));
  expect(await editor.save()).toEqual({ ok: false, error: 'network' });
  expect(editor.get().saving).toEqual({ kind: 'error', error: 'network' });
  // No other one takes its place, and somebody is told so.
  const { name } = editor.draft;
  // `open` saves first and gives up when that fails, before it has looked for the other look.
  expect(await editor.open({ theme: 'road' })).toBeNull();
  expect(notice.get()).toMatchObject({ key: 'control.te.staysOpen', vars: { name } });
  isAway = false;
  expect(await editor.save()).toEqual({ ok: true });
  expect(stored.drafts).toMatchObject([{ colors: { accent: 'gold' } }]);

  const scene = createStagedScene(editor, 'sting', getSceneStore());
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  // The look itself was stored just above, so this change starts no save timer. Otherwise
  // "unsaved" would at once replace the storage error expected below.
  scene.change({ stings: { holdMs: 3000 } });
  expect(scene.read().stings.holdMs).toBe(3000);
  expect(editor.get().saving).toEqual({ kind: 'error', error: 'storage_full' });
  setItem.mockRestore();
  // With no change to the look, `save` still tries to keep the staged changes again, and that
  // clears the error.
  expect(await editor.save()).toEqual({ ok: true });
});

test('whoever may only look can go on to another look, though nothing is stored', async () => {
  broadcast({});
  const editor = await openEditor();
  isReadOnly = true;
  editor.edit(setColours({ accent: 'gold' }));
  expect(await editor.open({ theme: 'road', name: 'Other' })).toMatchObject({ name: 'Other' });
  expect(stored.drafts).toEqual([]);
});

test('what waits is found again after a restart, also while nothing of the look itself was changed', async () => {
  broadcast({ themeId: 'road' });
  const editor = await openEditor();
  // The service doesn't know this look yet. Staging makes the editor store it as well, because the
  // staged changes are found again by the look's id.
  createStagedScene(editor, 'sting', getSceneStore()).change({ stings: { holdMs: 3000 } });
  await editor.save();
  const again = createStagedScene(await openEditor(), 'sting', getSceneStore());
  expect(again.read().stings.holdMs).toBe(3000);
});

test('a change with which the look could not be stored any more is refused', async () => {
  broadcast({});
  const editor = await openEditor();
  const before = editor.draft;
  editor.edit({ name: ' ' });
  editor.edit(setBrand({ leagueLogo: 'data:image/svg+xml,<svg/>' }));
  // Compared by identity: a refused edit leaves the same object in place and adds no step.
  expect(editor.draft).toBe(before);
  expect(notice.get()).toMatchObject({
    key: 'control.te.changeRefused',
    vars: { fault: 'brand_logo_invalid' },
  });
});

test('a look goes on air with what waited for it, and no undo walks over that', async () => {
  broadcast({ colors: { accent: 'red' } });
  const client = getOverlayHubClient();
  // `true` means that the message went out; on `false` the editor would report a network failure.
  const setTheme = vi.spyOn(client, 'setTheme').mockReturnValue(true);
  const setScene = vi.spyOn(client, 'setSceneConfig').mockReturnValue(true);
  const editor = await openEditor();
  const scene = createStagedScene(editor, 'sting', getSceneStore());
  editor.edit(setColours({ accent: 'teal' }));
  scene.change({ stings: { holdMs: 3000 } });
  expect(setScene).not.toHaveBeenCalled();
  expect(await editor.applyLive()).toEqual([]);
  expect(stored.themes).toMatchObject([{ id: editor.draft.id, colors: { accent: 'teal' } }]);
  expect(setTheme.mock.calls[0]?.[0]).toMatchObject({
    customThemeId: editor.draft.id,
    colors: { accent: 'teal' },
  });
  expect(setScene.mock.calls.map(([patch]) => patch)).toEqual([{ stings: { holdMs: 3000 } }]);
  // Two changes were made, yet a single undo leads back to red with nothing before it: publishing
  // took the staged step out of the history.
  editor.undo();
  expect(editor.draft.colors).toEqual({ accent: 'red' });
  expect(editor.get().history).toMatchObject({ now: { staged: {} }, past: [] });
  editor.redo();
  expect(editor.draft.colors).toEqual({ accent: 'teal' });
});

test("another window's changes are taken over, and kept as a look of their own where both have changed the same", async () => {
  const mine = { id: 'mine', name: 'Mine', base: 'road', fontId: 'saira', updatedAt: '2026-01-01' };
  stored.drafts = [mine];
  broadcast({ customThemeId: 'mine' });
  const editor = await openEditor();
  const theirs = (accent: string, updatedAt: string) => ({ ...mine, colors: { accent }, updatedAt });
  stored.drafts = [theirs('teal', '2026-01-02')];
  // Nothing is unsaved here, so the newer version simply replaces the shown one. Revisions are
  // compared as strings, and "2026-01-02" comes after "2026-01-01".
  await editor.reloadLists();
  expect(editor.draft.colors).toEqual({ accent: 'teal' });

  editor.edit(setColours({ accent: 'gold' }));
  // What the other one makes wait leaves the undo alone.
  keepStaged('mine', stagePatch(defaultSceneConfig, {}, 'raceDay', { leaderboard: { maxRows: 9 } }));
  // A null key is what browsers send when the whole storage was cleared; here it makes the editor
  // read the staged changes again.
  dispatchEvent(new StorageEvent('storage', { key: null }));
  expect(editor.get().history).toMatchObject({ now: { staged: { raceDay: {} } }, past: [{}] });
  // Both windows are in view: none of them gets the focus.
  stored.drafts = [{ ...theirs('teal', '2026-01-02T12:00Z'), fontId: 'inter' }];
  // The first try carries base "2026-01-02" and meets a conflict. The editor then reloads and
  // merges: the font changed there, the accent here, so both survive and the second try succeeds.
  expect(await editor.save()).toEqual({ ok: true });
  expect(stored.drafts).toMatchObject([{ name: 'Mine', fontId: 'inter', colors: { accent: 'gold' } }]);

  const third = await openEditor();
  third.edit(setColours({ accent: 'white' }));
  editor.edit(setColours({ accent: 'red' }));
  // The far year makes this version newer than whatever the clock has stamped so far, so both
  // editors notice it.
  stored.drafts = [theirs('navy', '2999-01-03')];
  // Both editors find navy against their own accent and can't merge. The copy's id comes from the
  // look's id and the digits of the revision, "mine-29990103", so they arrive at one copy instead
  // of two.
  await Promise.all([editor.reloadLists(), third.reloadLists()]);
  expect(await editor.save()).toEqual({ ok: true });
  expect(notice.get()).toMatchObject({ key: 'control.te.otherWindow', vars: { copy: 'Mine 2' } });
  const names = stored.drafts.map(({ name, colors }) => `${name}: ${colors?.accent}`);
  expect(names.sort()).toEqual(['Mine 2: navy', 'Mine: red']);
  // Its white comes after the red one, which stays as "Mine 3".
  await third.save();

  // The window whose version had to go hears so, too.
  const [blue, green] = [await openEditor(), await openEditor()];
  blue.edit(setColours({ accent: 'blue' }));
  await blue.save();
  green.edit(setColours({ accent: 'green' }));
  await green.save();
  // Green's save met a conflict and kept blue's version under an id made from blue's revision.
  // Blue has nothing unsaved, takes over green, and finds its own version by that same id.
  await blue.reloadLists();
  expect(blue.draft.colors?.accent).toBe('green');
  expect(notice.get()).toMatchObject({ key: 'control.te.otherWindowStays', vars: { copy: 'Mine 4' } });
});

test('who publishes second publishes what the other machine has stored meanwhile, not what his window shows', async () => {
  stored.drafts = [{ id: 'mine', name: 'Mine', base: 'road', fontId: 'saira', updatedAt: '2026-01-01' }];
  broadcast({ customThemeId: 'mine' });
  const setTheme = vi.spyOn(getOverlayHubClient(), 'setTheme').mockReturnValue(true);
  const [first, second] = [await openEditor(), await openEditor()];
  first.edit(setColours({ line: '#123456' }));
  await first.save();
  // The second editor hasn't seen the new line colour, so its presence in what is published below
  // shows that the service's version was read first.
  expect(second.draft.colors).toBeUndefined();
  expect(await publishLook(second, { kind: 'air' }, null)).toMatchObject({ error: null });
  expect(stored.themes.find(({ id }) => id === 'mine')?.colors).toEqual({ line: '#123456' });
  expect(setTheme.mock.calls).toMatchObject([[{ colors: { line: '#123456' } }]]);
});

test('what a press would change of the look is only shown, and neither stored nor a step', async () => {
  broadcast({ themeId: 'road', colors: { accent: 'teal' } });
  const editor = await openEditor();
  const before = editor.get();
  const press = () => editor.edit(setColours({ accent: '#ff0000' }));
  editor.rehearse(press);
  // Everything but `tried` equals the state before, so history and saving state are untouched by
  // the rehearsal.
  expect(editor.get()).toEqual({ ...before, tried: { ...before.history.now, look: expect.anything() } });
  expect(editor.get().tried?.look.colors?.accent).toBe('#ff0000');
  editor.rehearse(null);
  expect(editor.get()).toEqual(before);
  // The same function outside a rehearsal is an ordinary edit and adds one step.
  press();
  expect([editor.draft.colors?.accent, editor.get().history.past.length]).toEqual(['#ff0000', 1]);
});
