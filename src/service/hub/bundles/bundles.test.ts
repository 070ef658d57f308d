/*
 * Drives bundles through a running hub: designs are saved over its editor routes, packed by
 * export, brought in by import or uninstalled, and the outcome is read back from routes, the
 * publisher's snapshot or the settings. Each test opens its own installations with openEditors, so
 * nothing carries over between tests, while the steps inside one test build on each other and must
 * keep their order. design() fills an installation with one graphic that depends on every kind of
 * part, for tests that need a real export. bundleOf() builds a bundle by hand with a matching
 * contents hash, for tests about clashes, renewal and refusal.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { clipMediaPath } from '#common/domain/localPaths.ts';
import { canonicalJson } from '#common/lib/canonicalJson.ts';
import { webm } from '../../../../tests/lib/mediaFiles.ts';
import { openEditors } from '../../../../tests/lib/openEditors.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import type { QorBundle } from './contracts.ts';
import { hashOfContents, validateContentBundle } from './validateContentBundle.ts';

const frame = { x: 0, y: 0, w: 100, h: 40 };
const head = { schemaVersion: 46, slug: 'bug', box: { w: 400, h: 90 } };
const panel = (id: string, more = {}) => ({ id, type: 'panel', frame, ...more });
/**
 * Slot and element carry the same id, so a graphic that uses this link must have elements called
 * 'a' and 'b'. The plate group below lists the same two as its members.
 */
const link = (revisionId: string) => ({
  sourceId: 'plate',
  revisionId,
  slots: ['a', 'b'].map((id) => ({ slotId: id, elementId: id })),
});
const plate = (revisionId: string) => ({
  id: 'g',
  name: 'Plate',
  elementIds: ['a', 'b'],
  component: link(revisionId),
});

/** A look whose graphic needs something of every kind. */
async function design({ done, send }: Awaited<ReturnType<typeof openEditors>>) {
  // A real picture is made here because images in a bundle get decoded and checked. The same data
  // URL serves for the media library entry 'Grass' and for the graphic's own asset 'grass'.
  const picture = await sharp({ create: { width: 4, height: 4, channels: 3, background: '#0f0' } })
    .png()
    .toBuffer();
  const dataUrl = `data:image/png;base64,${picture.toString('base64')}`;
  // Uploaded before the graphic is saved, because the hub gives out the clip's id and the 'film'
  // element has to name it.
  const clip = await send('/api/editor/animated-graphics?name=Wipe', { body: webm({ codec: 'V_VP9' }) });
  const { id: clipId } = (clip.json as { record: { id: string } }).record;
  await done('/api/editor/font', {
    id: 'font-pit-wall',
    family: 'Pit Wall',
    dataUrl: `data:font/woff2;base64,${Buffer.from('wOF2...').toString('base64')}`,
  });
  await done('/api/editor/media-library', {
    type: 'save',
    expectedRevision: 0,
    name: 'Grass',
    tags: [],
    dataUrl,
  });
  // The 'motto' element reaches this field through its binding 'custom.text.cd-show.cd-motto': the
  // field's type, then the collection id, then the field id. Renaming one of them here breaks that
  // path.
  const fields = [{ id: 'cd-motto', name: 'Motto', type: 'text' }];
  await done('/api/editor/custom-data', {
    type: 'stage',
    expectedRevision: 0,
    collections: [{ id: 'cd-show', name: 'Show', scope: 'broadcast', fields, rows: {} }],
  });
  // One id serves as the template's own id and as the revision that its group links to, and the
  // graphic 'bug' links to it as well.
  const revisionId = 'mytpl-component-1';
  await done('/api/editor/my-template', {
    id: revisionId,
    name: 'Plate',
    createdAt: '2026-01-01T00:00:00Z',
    def: { ...head, id: 'custom-plate', elements: [panel('a'), panel('b')], groups: [plate(revisionId)] },
  });
  await done('/api/editor/overlay', { ...head, id: 'base', name: 'Base', elements: [panel('p')] });
  // Each part pulls in one dependency: variantOf the graphic 'base', the group the component,
  // panel 'a' the uploaded font, 'film' the asset and the clip, 'motto' the custom data. With
  // 'film' and 'motto' the graphic has four elements, which the round trip counts later.
  await done('/api/editor/overlay', {
    ...head,
    id: 'bug',
    name: 'Bug',
    variantOf: 'base',
    groups: [plate(revisionId)],
    assets: [{ id: 'grass', dataUrl }],
    elements: [
      ...[panel('a', { style: { fontId: 'font-pit-wall' } }), panel('b')],
      {
        id: 'film',
        type: 'image',
        frame,
        source: 'asset:grass',
        animation: { id: clipId, playback: 'loop' },
      },
      {
        id: 'motto',
        type: 'dataText',
        frame,
        fallback: { mode: 'dash' },
        binding: { scope: 'session', field: 'custom.text.cd-show.cd-motto' },
      },
    ],
  });
  // The look names the graphic through its leaderboard override, so exporting the look alone also
  // requires 'bug'. Its own font 'saira' is not an uploaded one; the uploaded font comes in only
  // through the graphic.
  await done('/api/editor/draft', {
    id: 'night',
    name: 'Night',
    base: 'qor',
    fontId: 'saira',
    sceneOverrides: { leaderboard: 'bug' },
  });
  // The other ids are fixed in the code above; this one is known only after the upload, and
  // callers need it to fetch the clip.
  return clipId;
}

/**
 * Names neither 'base' nor the font, which must be found by following the graphic. The blanks
 * around the name are there on purpose: the import answers with 'Night race'.
 */
const request = { bundleName: ' Night race ', themeIds: ['night'], overlayIds: ['bug'], fontIds: [] };

test('what one installation exports comes into another one whole, and goes again', async () => {
  const home = await openEditors();
  const clipId = await design(home);
  const pack = (what: object) =>
    home.done<{ bundle: QorBundle; lacksFont: boolean }>('/api/editor/bundle/export', what);
  const { bundle, lacksFont } = await pack(request);
  // Everything the look and its graphic are set in is stored, so nothing is lacking. The draft
  // 'old' below names a font that was never saved: that export still succeeds and only raises the
  // flag, unlike a missing font asked for in fontIds, which is refused.
  expect(lacksFont).toBe(false);
  await home.done('/api/editor/draft', { id: 'old', name: 'Old', base: 'qor', fontId: 'font-deleted' });
  expect(await pack({ themeIds: ['old'] })).toMatchObject({ lacksFont: true });

  const away = await openEditors();
  // Two overlays although the request named one: 'bug' brings the 'base' that it is a variant of.
  // Both import routes must give the same answer, and the second import of the same bundle counts
  // the same as the first.
  const imported = { tier: 'local', themes: 1, overlays: 2, manifest: { bundleName: 'Night race' } };
  expect(await away.done('/api/editor/bundle/import', bundle)).toMatchObject(imported);
  expect(await away.done('/api/bundles/import', bundle)).toMatchObject(imported);
  expect(await away.done('/api/bundles/installed')).toMatchObject({
    bundles: [{ bundleName: 'Night race' }],
  });

  // toMatchObject compares arrays by length too, so this also says that there is exactly one font.
  // It is marked as brought because it exists here only inside the bundle.
  expect(await away.done('/api/editor/fonts')).toMatchObject([{ family: 'Pit Wall', isBrought: true }]);
  expect(await away.done('/api/editor/media/imported')).toMatchObject({ media: [{ name: 'Grass' }] });
  expect(await away.done('/api/editor/custom-data/templates')).toMatchObject({
    templates: [{ name: 'Night race', collections: [{ id: 'cd-show' }], overlays: [{ id: 'bug' }] }],
  });
  // The clip was never uploaded on this installation. withDeliveredClips finds no file for the id
  // in the library, copies the clip in from the bundle and then serves it.
  expect((await away.send(clipMediaPath(clipId))).status).toBe(200);
  const { components } = await away.done<{ components: { id: string }[] }>('/api/editor/components/imported');
  const { overlay } = await away.done<{ overlay: object }>('/api/overlays/published?id=bug');
  // An expected { length: 4 } is matched against the array's length property, a short way to count
  // elements without listing them; later tests use it as well. The group must link to the
  // component under the id it has here.
  expect(overlay).toMatchObject({
    variantOf: 'base',
    elements: { length: 4 },
    groups: [{ component: { revisionId: components[0]?.id } }],
  });
  // The component gets another id on its way, so the link inside the graphic has to be rewritten
  // along with it. Had only one of the two changed, the group would point at nothing.
  expect(components[0]?.id).not.toBe('mytpl-component-1');
  // A look that is begun there takes along what only the bundle has.
  const mine = {
    id: 'mine',
    name: 'Mine',
    base: 'qor',
    fontId: 'saira',
    sceneOverrides: { leaderboard: 'bug' },
  };
  await away.done('/api/editor/draft', mine);
  const again = { themeIds: ['mine'], overlayIds: ['bug'] };
  // Of what goes out here only the look 'mine' is the operator's; 'bug', its 'base' and the
  // component come from the installed bundle. An export that searched only the operator's designs
  // would be refused for a missing overlay.
  expect(await away.done('/api/editor/bundle/export', again)).toMatchObject({
    bundle: { contents: { overlays: [{ id: 'bug' }, { id: 'base' }], components: { length: 1 } } },
  });
  // Reads what the publisher holds rather than what a route answers. It is a function because the
  // snapshot has to be taken anew after the uninstall.
  const onAir = () => away.hub.publisher.snapshot('graphics')?.payload.graphics.map(({ id }) => id);
  expect(onAir()?.toSorted()).toEqual(['base', 'bug']);

  // Made one's own, it keeps what the bundle had brought.
  await away.done('/api/editor/overlay', { ...overlay, id: 'mine', variantOf: undefined });
  const { bundleId } = bundle.manifest;
  await away.done('/api/bundles/uninstall', { bundleId });
  // Both delivered graphics go with their bundle. The copy 'mine' was saved as a draft but not
  // published, so it does not appear here either.
  expect(onAir()).toEqual([]);
  // Uninstalling takes the bundle's clip data away, so this can succeed only from a copy in the
  // library.
  expect((await away.send(clipMediaPath(clipId))).status).toBe(200);
  // The copied graphic still names 'font-pit-wall' in its panel, so keepUsedFonts saves the
  // bundle's font among the operator's own before the bundle goes.
  expect(await away.done('/api/editor/fonts')).toMatchObject([{ family: 'Pit Wall' }]);
});

test('a graphic whose switch came before it, with a set-up, starts off air; one that is renewed stays on', async () => {
  const home = await openEditors();
  const graphic = { ...head, id: 'strap', name: 'Strap', elements: [panel('p')] };
  await home.done('/api/editor/overlay', graphic);
  const { bundle } = await home.done<{ bundle: QorBundle }>('/api/editor/bundle/export', {
    overlayIds: ['strap'],
  });
  // A graphic can arrive by import or by publishing, and both ways have to treat the switch alike,
  // so the same steps run for each.
  const ways: [string, object][] = [
    ['/api/editor/bundle/import', bundle],
    ['/api/editor/overlay/publish', graphic],
  ];
  for (const [path, body] of ways) {
    // A fresh installation for each way: only where 'strap' has never been can its first arrival
    // be seen.
    const { hub, done } = await openEditors();
    const switchOn = () => hub.setSceneConfig({ features: { 'custom:strap': true } });
    const isOn = () => hub.meta.sceneConfig.features['custom:strap'] === true;
    // Switched on while there is no such graphic yet, as happens when a set-up is loaded before
    // its graphics. The arrival must turn it off again, so that nothing appears unasked.
    switchOn();
    await done(path, body);
    expect(isOn(), path).toBe(false);
    // Now the graphic exists, so the identical request is a renewal, and a switch set by the
    // operator has to survive it.
    switchOn();
    await done(path, body);
    expect(isOn(), `${path} again`).toBe(true);
  }
});

test('a graphic that is open somewhere is packed as it is there', async () => {
  const { done } = await openEditors();
  const graphic = { ...head, id: 'card', name: 'Stored', elements: [] };
  await done('/api/editor/overlay', graphic);
  // overlayIds says what to pack, while overlays hands over the document as it stands unsaved in
  // an editor. For the same id the handed-over one wins: 'Open' instead of the stored 'Stored'.
  const { bundle } = await done<{ bundle: QorBundle }>('/api/editor/bundle/export', {
    overlayIds: ['card'],
    overlays: [{ ...graphic, name: 'Open' }],
  });
  expect(bundle.contents.overlays).toMatchObject([{ name: 'Open' }]);
});

test('an export that would lack something says what', async () => {
  const { done, send } = await openEditors();
  await done('/api/editor/draft', {
    id: 'night',
    name: 'Night',
    base: 'qor',
    fontId: 'saira',
    sceneOverrides: { leaderboard: 'bug' },
  });
  // Its parent 'gone' exists nowhere. Saving accepts that, and the last lines of the test show
  // what the export makes of it.
  await done('/api/editor/overlay', {
    ...head,
    id: 'orphan',
    name: 'Orphan',
    variantOf: 'gone',
    elements: [],
  });
  const pack = async (body: object) => (await send('/api/editor/bundle/export', { body })).json;
  // None of the 25 theme ids exists, yet the answer is about their number, so the count is checked
  // before any lookup. 'night' itself is stored and fails only for the graphic its override names.
  // The errors carry the id, so the operator learns which design to look for.
  const refusals: [object, string][] = [
    [{}, 'empty_bundle'],
    [{ themeIds: Array.from({ length: 25 }, (_, n) => `t${n}`) }, 'too_many_themes'],
    [{ themeIds: ['day'] }, 'theme_missing:day'],
    [{ overlayIds: ['bug'] }, 'overlay_missing:bug'],
    [{ themeIds: ['night'] }, 'scene_override_missing:bug'],
    [{ overlayIds: ['orphan'], fontIds: ['font-x'] }, 'font_missing:font-x'],
  ];
  for (const [body, error] of refusals) expect(await pack(body)).toEqual({ ok: false, error });
  const packed = (await pack({ overlayIds: ['orphan'] })) as { bundle: QorBundle };
  // A missing parent does not stop the export: the graphic goes out as one that stands alone,
  // since a variantOf without its base would be of no use elsewhere.
  expect(packed.bundle.contents.overlays[0]).not.toHaveProperty('variantOf');
});

test('a sting goes out as one, also as it was changed since it was published', async () => {
  const { done } = await openEditors();
  const doors = { ...head, id: 'doors', name: 'Doors', elements: [panel('p')] };
  // The sting settings are given only here, at publishing. The draft saved next has a new name and
  // no sting fields, so the export must take the name from the draft and isSting and stingMs from
  // the published one.
  await done('/api/editor/overlay/publish', { ...doors, isSting: true, stingMs: 1200 });
  await done('/api/editor/overlay', { ...doors, name: 'Gates' });
  const { bundle } = await done<{ bundle: QorBundle }>('/api/editor/bundle/export', {
    overlayIds: ['doors'],
  });
  expect(bundle.contents.overlays).toMatchObject([{ name: 'Gates', isSting: true, stingMs: 1200 }]);
});

const theme = { id: 'night', name: 'Night', base: 'qor', fontId: 'saira' };
const overlay = { ...head, id: 'bug', name: 'Bug', elements: [panel('p')] };

/**
 * An entry in contents replaces the whole section: bundleOf({ themes: [] }) has no look but still
 * the graphic. The hash is taken over the result, so even broken contents match it and get as far
 * as the check that a test is after. Manifest fields are spread last and can therefore overwrite
 * anything, the hash included.
 */
function bundleOf(contents: object = {}, manifest: object = {}) {
  const all = { themes: [theme], overlays: [overlay], ...contents };
  return {
    manifest: {
      schemaVersion: 1,
      bundleId: 'b',
      bundleName: 'B',
      publisher: 'qor',
      version: '1',
      createdAt: '2026-01-01T00:00:00Z',
      lock: { mode: 'none' },
      contentsHash: hashOfContents(all),
      ...manifest,
    },
    contents: all,
  };
}

test('a look stays on air in its font when its bundle goes', async () => {
  const { done, settings } = await openEditors();
  const dataUrl = `data:font/woff2;base64,${Buffer.from('wOF2...').toString('base64')}`;
  const fonts = ['pit-wall', 'spare'].map((id) => ({ id: `font-${id}`, family: id, dataUrl }));
  await done('/api/bundles/import', bundleOf({ fonts }));
  // Of the two fonts in the bundle only this one is used, and only by the look of the running
  // show; no draft names it. That is why keepUsedFonts is given the show besides the operator's
  // shelves. 'font-spare' has to go with the bundle.
  settings.setTheme({ ...settings.get().theme, fontId: 'font-pit-wall' });
  await done('/api/bundles/uninstall', { bundleId: 'b' });
  expect(await done('/api/editor/fonts')).toMatchObject([{ id: 'font-pit-wall' }]);
});

test('of a graphic or a look that came twice the newer one counts', async () => {
  const { done } = await openEditors();
  const shown = async () =>
    (await done<{ overlay: { name: string } }>('/api/overlays/published?id=bug')).overlay;
  // Two bundles with different ids carry the same graphic id and the same look id. The order
  // matters: 'autumn' comes in last and so counts as the newer one.
  for (const [bundleId, name] of [
    ['spring', 'Bug'],
    ['autumn', 'Better bug'],
  ])
    await done(
      '/api/bundles/import',
      bundleOf({ overlays: [{ ...overlay, name }], themes: [{ ...theme, name }] }, { bundleId }),
    );
  const looks = async () => (await done<{ themes: object[] }>('/api/editor/bundle-themes')).themes;
  expect(await shown()).toMatchObject({ name: 'Better bug' });
  // One entry, not two: the older look is covered by the newer one under the same id.
  expect(await looks()).toMatchObject([{ theme: { name: 'Better bug' }, bundleId: 'autumn' }]);
  await done('/api/bundles/uninstall', { bundleId: 'autumn' });
  // Nothing was overwritten when the second bundle came: the first one's copy was merely hidden,
  // and it shows again once the newer bundle is gone.
  expect(await shown()).toMatchObject({ name: 'Bug' });
  expect(await looks()).toMatchObject([{ theme: { name: 'Bug' }, bundleId: 'spring' }]);
});

test('what comes from a file stands beside what the operator has made of it since', async () => {
  const { done } = await openEditors();
  const strap = { ...overlay, id: 'strap', name: 'Strap', variantOf: 'bug' };
  const look = { ...theme, sceneOverrides: { leaderboard: 'bug' } };
  const file = bundleOf({ overlays: [overlay, strap], themes: [look] });
  // Each of the file's three designs meets a different one of the operator's under the same id: a
  // published graphic without elements, a renamed draft, and a look without the override.
  await done('/api/editor/overlay/publish', { ...overlay, name: 'bug', elements: [] });
  await done('/api/editor/overlay', { ...strap, name: 'My strap' });
  await done('/api/editor/draft', theme);
  // A number is added only where the name is taken. 'Night' meets 'Night' and becomes 'Night 2';
  // 'Bug' meets 'bug', which differs only in case, and becomes 'Bug 2'; 'Strap' meets 'My strap'
  // and stays. The loop runs twice, once for each name after the first, and the second import must
  // not arrive at 'Bug 3'.
  const names = ['Night 2', 'Bug 2', 'Strap'];
  // Once more, the same.
  for (const _ of names.slice(1))
    expect(await done('/api/bundles/import', file)).toMatchObject({ beside: names });

  const { themes } = await done<{ themes: { theme: typeof look }[] }>('/api/editor/bundle-themes');
  // The copy has an id of its own, so the look's override must be rewritten to it. Left at 'bug',
  // it would show the operator's graphic, which has no elements, instead of the file's with one.
  const inPlace = themes[0]?.theme.sceneOverrides.leaderboard;
  const bug = await done(`/api/overlays/published?id=${inPlace}`);
  expect(bug).toMatchObject({ overlay: { name: 'Bug 2', elements: { length: 1 } } });
  // The tower comes and goes with its look.
  const { overlays } = await done<{ overlays: object[] }>('/api/editor/overlays');
  // The operator's two drafts are untouched. The file's 'Strap' is listed next to them, and its
  // variantOf follows the copy of 'bug' just as the look does.
  expect(overlays).toMatchObject([
    { id: 'bug', elements: [] },
    { id: 'strap', name: 'My strap' },
    { name: 'Strap', variantOf: inPlace },
  ]);

  // What viewers have of a bundle stays on air while the operator works on a draft of it.
  const other = bundleOf({ overlays: [{ ...overlay, id: 'clock' }] }, { bundleId: 'c' });
  await done('/api/bundles/import', other);
  // Saved but not published. The import after it must neither put this empty draft on air nor
  // treat it as a reason to take the delivered graphic away.
  await done('/api/editor/overlay', { ...overlay, id: 'clock', elements: [] });
  await done('/api/bundles/import', other);
  expect(await done('/api/overlays/published?id=clock')).toMatchObject({
    overlay: { elements: { length: 1 } },
  });
  const { delivered } = await done<{ delivered: { id: string }[] }>('/api/editor/overlays/published');
  expect(delivered.find(({ id }) => id === 'clock')).toMatchObject({ elements: { length: 1 } });
});

test('a graphic that stands beside the operator’s own keeps its name when the same file comes again', async () => {
  const { done } = await openEditors();
  const file = bundleOf({ overlays: [overlay], themes: [] });
  await done('/api/editor/overlay/publish', { ...overlay, elements: [] });
  expect(await done('/api/bundles/import', file)).toMatchObject({ beside: ['Bug 2'] });
  await done('/api/editor/overlay/delete', { id: 'bug' });
  // The operator's 'bug' is gone and the plain name would be free, but the graphic was already
  // brought in as 'Bug 2' and must not change its name between two imports of one file.
  expect(await done('/api/bundles/import', file)).toMatchObject({ beside: ['Bug 2'] });
  const { overlays } = await done<{ overlays: DesignRecord[] }>('/api/editor/overlays');
  const { delivered } = await done<{ delivered: DesignRecord[] }>('/api/editor/overlays/published');
  // Both lists joined hold exactly two entries with the same name, so the second import has added
  // no 'Bug' and no 'Bug 3'.
  expect([...overlays, ...delivered].map(({ name }) => name)).toEqual(['Bug 2', 'Bug 2']);
});

test('a graphic that comes back as it went out makes no bundle, unless it has changed since', async () => {
  const { done } = await openEditors();
  await done('/api/editor/overlay/publish', overlay);
  const file = bundleOf({ overlays: [overlay], themes: [] });
  const bring = async () => {
    await done('/api/bundles/import', file);
    return (await done<{ bundles: object[] }>('/api/editor/bundles')).bundles.length;
  };
  // The published graphic equals the one in the file, so there is nothing to install. After it is
  // published without elements the same file differs from it and counts as a bundle of its own.
  expect(await bring()).toBe(0);
  await done('/api/editor/overlay/publish', { ...overlay, elements: [] });
  expect(await bring()).toBe(1);
});

test('a graphic that comes in a file for its own sake is the operator’s own, until he deletes it', async () => {
  const { done, hub, send } = await openEditors();
  // Without themes the graphic is not part of a look, which is what makes it come in as the
  // operator's own draft rather than as something that belongs to the bundle.
  const file = (more: object, manifest = {}) =>
    bundleOf({ overlays: [{ ...overlay, ...more }], themes: [] }, manifest);
  const bring = (bundle: object) => done('/api/bundles/import', bundle);
  const drafts = async () => (await done<{ overlays: DesignRecord[] }>('/api/editor/overlays')).overlays;
  const onAir = () => hub.publisher.snapshot('graphics')?.payload.graphics.map(({ id }) => id);
  const remove = () => send('/api/editor/overlay/delete', { body: { id: 'bug' } });

  await bring(file({}));
  expect(await drafts()).toMatchObject([{ id: 'bug', elements: { length: 1 } }]);
  // A newer file renews what he has left as it came.
  await bring(file({ elements: [] }, { bundleId: 'newer' }));
  expect(await drafts()).toMatchObject([{ elements: { length: 0 } }]);
  const [renewed] = await drafts();
  await done('/api/editor/overlay', { ...renewed, name: 'Mine' });
  await bring(file({ elements: [panel('new')] }, { bundleId: 'newest' }));
  // Merged field by field: the name, which the operator has changed, stays 'Mine', and the
  // elements, which he left as they came, are taken from the newest file.
  expect(await drafts()).toMatchObject([{ name: 'Mine', elements: [{ id: 'new' }] }]);
  await done('/api/editor/overlay/publish', { ...overlay, elements: [panel('p'), panel('own')] });
  hub.setSceneConfig({ features: { 'custom:bug': true } });
  // A graphic that is switched on cannot be deleted; it has to be switched off first, and then the
  // same request succeeds.
  expect((await remove()).json).toMatchObject({ error: 'on_air' });
  hub.setSceneConfig({ features: { 'custom:bug': false } });
  expect((await remove()).status).toBe(200);
  // Three files have brought this graphic by now, and none of them may put it back after the
  // operator has deleted it. Only importing a file again does that, as the next step shows.
  expect(onAir()).not.toContain('bug');
  await bring(file({}));
  expect(onAir()).toContain('bug');
});

test('what viewers had of a file stays among the versions when its draft was changed and it is deleted', async () => {
  const { done } = await openEditors();
  await done('/api/bundles/import', bundleOf({ overlays: [overlay], themes: [] }));
  await done('/api/editor/overlay', { ...overlay, elements: [] });
  await done('/api/editor/overlay/delete', { id: 'bug' });
  const { versions } = await done('/api/editor/versions?kind=graphic&id=bug');
  // The import put one element before the viewers, the draft has none. The single version kept is
  // the one with the element, so deleting does not lose what was shown.
  expect(versions).toMatchObject([{ doc: { elements: { length: 1 } } }]);
});

test('a graphic with a shared group that comes back as it went out makes no second one', async () => {
  const home = await openEditors();
  await design(home);
  const { overlays } = await home.done<{ overlays: DesignRecord[] }>('/api/editor/overlays');
  // Taken from the stored graphic so that the link to the component is a real one. The new graphic
  // needs its own panels 'a' and 'b', since the group refers to elements by these ids.
  const { groups } = overlays.find(({ id }) => id === 'bug') ?? {};
  const shared = { ...head, id: 'shared', name: 'Shared', elements: [panel('a'), panel('b')], groups };
  await home.done('/api/editor/overlay/publish', shared);
  const what = { overlayIds: ['shared'] };
  const { bundle } = await home.done<{ bundle: QorBundle }>('/api/editor/bundle/export', what);
  // The first test shows that a component's id can change on the way. Comparing has to see past
  // that, or each graphic with a shared group would look foreign on its return.
  expect(await home.done('/api/bundles/import', bundle)).toMatchObject({ isOwn: true });
});

test('the same file once more changes nothing, whatever became of the designs that it stood beside', async () => {
  const { done } = await openEditors();
  const clock = { ...overlay, id: 'clock', name: 'Clock' };
  const flag = { ...overlay, id: 'flag', name: 'Flag' };
  const look = { ...theme, sceneOverrides: { leaderboard: 'bug' } };
  const file = bundleOf({ overlays: [overlay, clock, flag], themes: [look] });
  // One that is still as it went out needs no second one.
  await done('/api/editor/overlay', flag);
  // Both are published without elements and so differ from the file, while 'flag' was saved
  // exactly as the file has it. This gives one design that needs no copy and two that do.
  for (const { id, name } of [overlay, clock])
    await done('/api/editor/overlay/publish', { ...overlay, id, name, elements: [] });
  const bring = async () => {
    await done('/api/bundles/import', file);
    const { themes } = await done<{ themes: { theme: typeof look }[] }>('/api/editor/bundle-themes');
    const { overlays } = await done<{ overlays: DesignRecord[] }>('/api/editor/overlays');
    return {
      looks: themes.map(({ theme: { name, sceneOverrides } }) => ({ name, sceneOverrides })),
      names: overlays.map(({ name }) => name),
    };
  };
  const first = await bring();
  // 'Flag' is unchanged and gets no second one. 'Clock 2' is listed as the operator's own, while
  // the copy of 'bug' is missing here because it belongs to the look that names it.
  expect(first.names).toEqual(['Flag', 'Bug', 'Clock', 'Clock 2']);

  // Put on air as it came, it is no other one.
  const { overlays } = await done<{ overlays: DesignRecord[] }>('/api/editor/overlays');
  // The last entry is 'Clock 2'. Publishing it unchanged must not make it count as the operator's
  // work, or the next import would set yet another copy beside it.
  await done('/api/editor/overlay/publish', overlays.at(-1));
  expect(await done('/api/editor/bundles')).toMatchObject({ bundles: [{ isHidden: false }] });
  expect(await bring()).toEqual(first);

  // The operator's copy of the look goes on naming the tower as it came.
  await done('/api/editor/overlay/delete', { id: 'bug' });
  // Deleting frees the id 'bug', but the look must go on naming the copy and not fall back to the
  // freed id. Only the looks are compared, as the list of names has lost 'Bug'.
  expect((await bring()).looks).toEqual(first.looks);
});

test('a hostile bundle is refused and leaves nothing behind', async () => {
  const { settings, send } = await openEditors();
  const component = {
    id: 'mytpl-component-1',
    name: 'Plate',
    createdAt: '2026-01-01T00:00:00Z',
    def: { ...head, id: 'c', elements: [panel('a'), panel('b')], groups: [plate('mytpl-component-1')] },
  };
  // Gives a component a predecessor. The cases below use it for one whose predecessor is not in
  // the bundle and for two that name each other, a history without a beginning.
  const based = (id: string, basedOn: string) => ({
    ...component,
    id,
    def: {
      ...component.def,
      groups: [{ ...plate(id), component: { ...link(id), basedOn } }],
    },
  });
  // Says that it is 30,000 pixels wide, in a few hundred bytes.
  const huge = await sharp({ create: { width: 30_000, height: 1, channels: 3, background: '#000' } })
    .png()
    .toBuffer();
  const assets = [{ id: 'x', dataUrl: `data:image/png;base64,${huge.toString('base64')}` }];
  // A few lines that a browser never finishes drawing.
  const endless = '<svg><mask id="a"><path mask="url(#a)"/></mask></svg>';
  const leagueLogo = `data:image/svg+xml;base64,${btoa(endless)}`;
  // Each error is matched by its beginning, so 'theme_invalid:' accepts any reason. The cases also
  // pin an order: contents of the wrong shape answer 'malformed' although their hash is wrong too,
  // and a signature is checked even if the lock is 'none'.
  const refusals: [object, string][] = [
    [{}, 'manifest_invalid:manifest'],
    [{ ...bundleOf(), contents: { themes: {} } }, 'malformed'],
    [bundleOf({}, { run: 'x' }), 'manifest_invalid:run'],
    [bundleOf({}, { bundleId: '' }), 'manifest_invalid:bundleId'],
    [bundleOf({}, { bundleId: 'b'.repeat(90) }), 'manifest_invalid:bundleId'],
    [bundleOf({}, { bundleId: '../../x' }), 'manifest_invalid:bundleId'],
    [bundleOf({ themes: [{ ...theme, id: 'a\\b' }] }), 'theme_invalid:id_invalid'],
    [bundleOf({ overlays: [{ ...overlay, id: ' __proto__ ' }] }), 'overlay_invalid:id_invalid'],
    [bundleOf({}, { lock: { mode: 'none', run: 1 } }), 'manifest_invalid:lock'],
    [bundleOf({}, { publisher: 'other' }), 'bad_publisher'],
    [bundleOf({}, { contentsHash: 'x' }), 'hash_mismatch'],
    [bundleOf({}, { lock: { mode: 'league' } }), 'unsigned_lock'],
    [bundleOf({}, { signature: 'AAAA' }), 'bad_signature'],
    [bundleOf({ themes: [{ ...theme, colors: { accent: 'url(//x)' } }] }), 'theme_invalid:'],
    [bundleOf({ overlays: [{ ...overlay, elements: [{ type: 'script' }] }] }), 'overlay_invalid:'],
    [bundleOf({ overlays: [{ ...overlay, assets }] }), 'image_invalid'],
    [bundleOf({ themes: [{ ...theme, brand: { leagueLogo } }] }), 'image_invalid'],
    [bundleOf({ themes: [{ ...theme, note: '<img src=x onerror=alert(1)>' }] }), 'code_not_allowed'],
    [bundleOf({ fonts: [{ id: '../font' }] }), 'font_invalid:font_id_invalid'],
    [bundleOf({ components: [component, component] }), 'component_invalid'],
    [
      bundleOf({ components: [based('mytpl-component-1', 'mytpl-component-2')] }),
      'component_history_invalid',
    ],
    [
      bundleOf({
        components: [
          based('mytpl-component-1', 'mytpl-component-2'),
          based('mytpl-component-2', 'mytpl-component-1'),
        ],
      }),
      'component_history_invalid',
    ],
    [bundleOf({ media: [{ id: '../x' }] }), 'media_library_invalid'],
    [bundleOf({ animatedGraphics: [{ id: '../x' }] }), 'clip_pack_invalid'],
    [bundleOf({ customData: [{ id: 'x' }] }), 'custom_data_invalid'],
  ];
  for (const [body, error] of refusals) {
    const { status, json } = await send('/api/editor/bundle/import', { body });
    expect([status, json]).toEqual([422, { ok: false, error: expect.stringMatching(`^${error}`) }]);
  }
  // Valid JSON, but nested 50,000 deep, which would exhaust the stack of a checker that calls
  // itself for each level. It must end in an ordinary refusal.
  const deep = `{"contents":${'['.repeat(50_000)}${']'.repeat(50_000)}}`;
  expect((await send('/api/bundles/import', { body: deep })).json).toEqual({ ok: false, error: 'malformed' });
  // These fail before any bundle check, hence 400 and not 422: a body that is a list instead of an
  // object, one that breaks off, and one of nine megabytes.
  for (const body of ['[]', '{', `"${'x'.repeat(9 * 1024 * 1024)}"`]) {
    expect(await send('/api/bundles/import', { body })).toMatchObject({
      status: 400,
      json: { error: 'invalid_json' },
    });
  }
  // All the refusals ran against this one installation, so a record left by any of them would show
  // here.
  expect(settings.bundles.list()).toEqual([]);
});

test('only the maker replaces what the maker has signed', async () => {
  const { privateKey, publicKey } = generateKeyPairSync('ed25519');
  const key = publicKey.export({ type: 'spki', format: 'pem' }).toString();
  const { manifest, contents } = bundleOf({}, { lock: { mode: 'league', holder: 'Kelp' } });
  // Ed25519 does its own hashing, so Node takes null as the algorithm. The manifest is signed
  // before it has a signature field, in canonical form so that key order does not matter; the
  // contents are covered through contentsHash.
  const signature = sign(null, Buffer.from(canonicalJson(manifest)), privateKey).toString('base64');
  const signed = { manifest: { ...manifest, signature }, contents };
  const checked = await validateContentBundle(signed, [key]);
  expect(checked).toMatchObject({ ok: true, record: { tier: 'delivered' } });
  // The contents and their hash still fit, so only the signature can reveal the changed name.
  const changed = { ...signed, manifest: { ...signed.manifest, bundleName: 'Mine' } };
  expect(await validateContentBundle(changed, [key])).toEqual({ ok: false, error: 'bad_signature' });

  const { settings, send, done } = await openEditors();
  // The key pair exists only in this test, so the checked record is put on the shelf directly
  // instead of going through the import route.
  if (checked.ok) settings.bundles.save(checked.record);
  // bundleOf() has the id 'b', the same as the signed bundle. An unsigned one must not take its
  // place.
  expect((await send('/api/editor/bundle/import', { body: bundleOf() })).json).toEqual({
    ok: false,
    error: 'bundle_id_conflict',
  });
  // Brings in b1 to b19, which together with the signed bundle makes 20, the limit. 'b20' would be
  // the 21st and is refused.
  for (let n = 1; n < 20; n++) await done('/api/editor/bundle/import', bundleOf({}, { bundleId: `b${n}` }));
  expect((await send('/api/editor/bundle/import', { body: bundleOf({}, { bundleId: 'b20' }) })).json).toEqual(
    {
      ok: false,
      error: 'bundle_limit_count',
      limit: 20,
    },
  );
  // At the limit a bundle that is already installed can still be renewed, because replacing 'b1'
  // does not raise the count.
  await done('/api/editor/bundle/import', bundleOf({}, { bundleId: 'b1' }));
});
