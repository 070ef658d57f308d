/*
 * Runs the routes of looks, graphics, versions, trash, fonts, clips and pictures end to end, over
 * HTTP against a real runtime with stores in its folder. Each test opens its own set with `edit`
 * and then plays one or more editors through `ask`. Most of them follow one record through a
 * sequence of requests, where the revisions and ids of earlier answers feed the later ones, so the
 * steps can't be reordered.
 */
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { clipLimits } from '#common/domain/clipLimits.ts';
import type { ClipRecord } from '#common/domain/clips.ts';
import { clipMediaPath } from '#common/domain/localPaths.ts';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { webm } from '../../../../tests/lib/mediaFiles.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import type { Route } from '../contracts.ts';
import { openRulings } from '../stores/openRulings.ts';
import { openHubStores } from './openHubStores.ts';
import { hubRoutes } from './routes.ts';

/**
 * The smallest graphic that the tests save; they spread it and change what matters to them.
 */
const graphic = { id: 'bug', name: 'Bug', slug: 'bug', elements: [] };
const look = { id: 'night', name: 'Night', base: 'qor' };

/**
 * Opens a runtime and all hub routes on it. `ask` answers the status and the body's fields in one
 * object, `send` the raw reply with headers and bytes, and `user.canEdit` can be switched during a
 * test.
 */
async function edit() {
  const user = { canEdit: true };
  // Filled in further down: the stores need the settings of the runtime, and the runtime wants its
  // routes first. It is handed a function, so it can pick up the later value.
  let routes: Route[] = [];
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const { runtime, folder } = await openRuntime({
    race: { start: 'green', cars: 4 },
    routes: () => [routes],
  });
  const inFolder = (name: string) => join(folder, name);
  // All kinds of uploads share the runtime's folder; none of these tests looks at them.
  const uploads = { bumpers: folder, carnum: folder, incidentCaptures: folder };
  const files = {
    versions: inFolder('versions.json'),
    mediaLibrary: inFolder('media.json'),
    clips: inFolder('clips'),
  };
  const stores = await openHubStores({ ...files, ...uploads }, runtime.settings, log);
  routes = hubRoutes({
    runtime,
    ...stores,
    mockField: null,
    folders: uploads,
    // Read on each call, so that a test can take the right to edit away while the server runs.
    canEdit: () => user.canEdit,
    mayEditData: () => true,
    fireCommand: () => false,
    rulings: await openRulings(folder, log),
    noteFeatureUsed() {},
  });
  const send = askServer(runtime.server);
  async function ask(path: string, body?: object): Promise<Record<string, unknown>> {
    const { status, json } = await send(path, body && { body });
    // Spreading puts `status` beside the body's fields. A body that is a list ends up under the
    // keys 0, 1 and so on.
    return { status, ...(json as object) };
  }
  return { runtime, user, ask, send };
}

test('nobody saves over a newer draft, and no two drafts have one revision', async () => {
  const { ask } = await edit();
  const first = await ask('/api/editor/overlay', graphic);
  expect(first).toMatchObject({ status: 200, ok: true, revisions: { bug: first.updatedAt } });
  // The revision is a time as ISO text and goes into the query, so it is encoded.
  const base = encodeURIComponent(String(first.updatedAt));
  const second = await ask(`/api/editor/overlay?base=${base}`, { ...graphic, name: 'Second' });
  // ISO times of one form sort as texts in the order of time, so a plain comparison shows which is
  // later, even for two saves within a millisecond.
  expect(String(second.updatedAt) > String(first.updatedAt)).toBe(true);

  const conflict = { status: 409, ok: false, error: 'revision_conflict' };
  // `base` still names the first revision while the second is stored, so saving and publishing are
  // both refused.
  expect(await ask(`/api/editor/overlay?base=${base}`, graphic)).toEqual(conflict);
  expect(await ask(`/api/editor/overlay/publish?base=${base}`, graphic)).toEqual(conflict);
  // An empty base is still a base: it says that nothing was stored, which is no longer true.
  // Leaving `base` out, as further down, saves without a comparison.
  expect(await ask('/api/editor/overlay?base=', graphic)).toEqual(conflict);
  const other = { ...graphic, id: 'other' };
  // `other` is new and comes first, yet it must not be stored when `bug` after it has a conflict:
  // a bulk save goes through whole or not at all.
  const bulk = { overlays: [other, graphic], bases: { bug: first.updatedAt } };
  expect(await ask('/api/editor/overlays/bulk', bulk)).toEqual(conflict);
  expect(await ask('/api/editor/overlay?id=other')).toMatchObject({ status: 404, ok: false });
  expect(await ask('/api/editor/overlay?id=bug')).toMatchObject({ overlay: { name: 'Second' } });
  expect(await ask('/api/editor/overlay', graphic)).toMatchObject({ ok: true });

  // Drafts of looks keep the same rule: the base works once, and is outdated after the save that
  // used it.
  const dusk = await ask('/api/editor/draft', look);
  const from = `/api/editor/draft?base=${encodeURIComponent(String(dusk.updatedAt))}`;
  expect(await ask(from, { ...look, name: 'Dawn' })).toMatchObject({ ok: true });
  expect(await ask(from, look)).toEqual(conflict);
  expect(await ask('/api/editor/drafts')).toMatchObject({ drafts: [{ name: 'Dawn' }] });
});

test('a published graphic is on air until it is taken off, and then out of the show’s settings too', async () => {
  const { ask, runtime } = await edit();
  const { hub } = runtime;
  expect(await ask('/api/overlays/published?id=bug')).toMatchObject({ status: 404 });
  await ask('/api/editor/overlay/publish', graphic);
  // `status` stands for a setting that has nothing to do with the graphic and must outlive it.
  hub.setSceneConfig({
    features: { 'custom:bug': true, status: true },
    customGraphicLive: { bug: { fields: { title: 'Live' } } },
  });
  expect(await ask('/api/overlays/published')).toMatchObject({ overlays: [{ id: 'bug' }] });
  expect(await ask('/api/control/commands')).toMatchObject({
    commands: expect.arrayContaining([expect.objectContaining({ labelVars: { name: 'Bug' }, on: true })]),
  });

  await ask('/api/editor/overlay/unpublish', { id: 'bug' });
  // Both traces of the graphic go, its switch and its live fields; the setting beside them stays.
  expect(hub.meta.sceneConfig.features).toEqual({ status: true });
  expect(hub.meta.sceneConfig.customGraphicLive).toBeUndefined();
  // Taking it off air leaves the draft in place, and nothing lands in the trash.
  expect(await ask('/api/editor/overlays')).toMatchObject({ overlays: [{ id: 'bug' }] });
  expect(await ask('/api/editor/trash')).toMatchObject({ trash: [] });
});

test('whoever shows the race of another machine takes nothing off the air there with a graphic of his own', async () => {
  const { ask, runtime } = await edit();
  await ask('/api/editor/overlay/publish', graphic);
  runtime.hub.setSceneConfig({ features: { 'custom:bug': true } });
  // Stands in for a connection to another machine that takes the director's calls. The unpublish
  // succeeds here, but the shown settings belong to that machine and keep the switch.
  runtime.forwardDirector = async () => true;
  expect(await ask('/api/editor/overlay/unpublish', { id: 'bug' })).toMatchObject({ ok: true });
  expect(runtime.hub.meta.sceneConfig.features).toEqual({ 'custom:bug': true });
});

test('pages hear of each change of a graphic, and load its document and its pictures apart', async () => {
  const { ask, send, runtime } = await edit();
  // Written as latin1 so that each character becomes one byte; as UTF-8, \x89 would turn into two
  // and the PNG signature would be broken.
  const bytes = Buffer.from('\x89PNG\r\n\x1a\n and more', 'latin1');
  const assets = [{ id: 'a', dataUrl: `data:image/png;base64,${bytes.toString('base64')}` }];
  const region = { region: 'topBar', priority: 5 };
  const published = { ...graphic, box: { w: 400, h: 90 }, region, assets };
  // What pages are told at the moment; without a snapshot it counts as an empty list.
  const told = () => runtime.hub.publisher.snapshot('graphics')?.payload.graphics ?? [];
  const load = (revision = '') => send(`/api/overlays/document?id=bug&revision=${revision}`);

  await ask('/api/editor/overlay/publish', published);
  const [first] = told();
  // An exact match: the list that pages get has neither the elements nor the pictures, just what
  // they need to place the graphic and to load the rest.
  expect(first).toEqual({
    id: 'bug',
    name: 'Bug',
    box: { w: 400, h: 90 },
    region,
    revision: expect.any(String),
  });
  // Asked for by its current revision, the document can be cached for good, since a change gets
  // another revision.
  const { json, headers } = await load(first?.revision);
  expect(headers['cache-control']).toContain('immutable');
  const { document } = json as { document: typeof published };
  // The picture's data has been replaced by an address in the document, and that address serves
  // the same bytes.
  const address = document.assets[0]?.dataUrl ?? '';
  expect(await send(address)).toMatchObject({
    status: 200,
    bytes,
    headers: { 'content-type': 'image/png', 'cache-control': expect.stringContaining('immutable') },
  });

  // A new name changes the revision but not the picture, so the picture keeps its address and
  // needn't be loaded again.
  await ask('/api/editor/overlay/publish', { ...published, name: 'Second' });
  expect(told()[0]?.revision).not.toBe(first?.revision);
  // An outdated revision still gets the current document, but uncached: otherwise the new content
  // would stay stored under the old revision.
  const late = await load(first?.revision);
  expect(late).toMatchObject({
    headers: { 'cache-control': 'no-store' },
    json: { document: { name: 'Second', assets: [{ dataUrl: address }] } },
  });

  await ask('/api/editor/overlay/unpublish', { id: 'bug' });
  expect(told()).toEqual([]);
  // With the graphic off air, its document and its picture are gone too, although the picture was
  // cacheable.
  expect([(await load()).status, (await send(address)).status]).toEqual([404, 404]);
});

test('what is deleted comes back from the trash, unless something took its place', async () => {
  const { ask } = await edit();
  await ask('/api/editor/overlay/publish', graphic);
  await ask('/api/editor/overlay/delete', { id: 'bug' });
  expect(await ask('/api/editor/overlays')).toMatchObject({ overlays: [] });
  expect(await ask('/api/editor/trash')).toMatchObject({ trash: [{ kind: 'graphic', id: 'bug' }] });

  const restore = () => ask('/api/editor/trash/restore', { kind: 'graphic', id: 'bug' });
  // Takes the id while the first one lies in the trash, so restoring must refuse rather than
  // overwrite it.
  await ask('/api/editor/overlay', { ...graphic, name: 'New' });
  expect(await restore()).toEqual({ status: 409, ok: false, error: 'exists' });
  await ask('/api/editor/overlay/delete', { id: 'bug' });
  // The second deletion has taken the place of the first in the trash: `New` comes back, and after
  // that there is nothing left to restore.
  expect(await restore()).toMatchObject({ ok: true, kind: 'graphic', id: 'bug', draft: { name: 'New' } });
  expect(await restore()).toMatchObject({ status: 404 });
  // What came back is a draft; it isn't put on air again.
  expect(await ask('/api/editor/overlays/published')).toMatchObject({ overlays: [] });
});

test('a window that still has a deleted graphic open saves nothing of it until it is back', async () => {
  const { ask } = await edit();
  const { updatedAt } = await ask('/api/editor/overlay/publish', graphic);
  // Saves as the open window would, with the revision that it loaded before the deletion.
  const goOn = (base: unknown) =>
    ask(`/api/editor/overlay?base=${encodeURIComponent(String(base))}`, graphic);
  await ask('/api/editor/overlay/delete', { id: 'bug' });
  // Without this refusal, the save would create the graphic anew beside its copy in the trash.
  expect(await goOn(updatedAt)).toEqual({ status: 409, ok: false, error: 'in_trash' });
  await ask('/api/editor/trash/restore', { kind: 'graphic', id: 'bug' });
  // The same old base is accepted again, so the window can go on without loading anew.
  expect(await goOn(updatedAt), 'with what was changed there meanwhile').toMatchObject({ ok: true });
});

test('a graphic that is switched on is not deleted, only taken off air', async () => {
  const { runtime, ask } = await edit();
  await ask('/api/editor/overlay/publish', graphic);
  runtime.hub.setSceneConfig({ features: { 'custom:bug': true } });
  const remove = () => ask('/api/editor/overlay/delete', { id: 'bug' });
  expect(await remove()).toEqual({ status: 409, ok: false, error: 'on_air' });
  // The refusal came before anything was moved: the trash is still empty.
  expect(await ask('/api/editor/trash')).toMatchObject({ trash: [] });
  // Unpublishing also removes the switch from the show's settings, so the same deletion now
  // succeeds.
  await ask('/api/editor/overlay/unpublish', { id: 'bug' });
  expect(await remove()).toMatchObject({ ok: true });
});

test('what one operator saves while another deletes it is not lost', async () => {
  const { ask } = await edit();
  await ask('/api/editor/overlay', graphic);
  await ask('/api/editor/theme', look);
  // Sent at once, so either may come first. If the save wins, the newer one is in the trash; if
  // the deletion wins, it is among the designs.
  await Promise.all([
    ask('/api/editor/overlay/delete', { id: 'bug' }),
    ask('/api/editor/theme/delete', { id: 'night' }),
    ask('/api/editor/overlay', { ...graphic, name: 'Newer' }),
    ask('/api/editor/theme', { ...look, name: 'Newer' }),
  ]);
  const lists = ['overlays', 'themes', 'trash'].map((list) => ask(`/api/editor/${list}`));
  const kept = JSON.stringify(await Promise.all(lists));
  // Searches all three lists as one text, as the place depends on the order. It relies on `name`
  // following `id` directly in the stored record.
  for (const id of ['bug', 'night']) expect(kept).toContain(`"id":"${id}","name":"Newer"`);
});

test('every publish leaves a version to go back to', async () => {
  const { ask } = await edit();
  await ask('/api/editor/theme', look);
  await ask('/api/editor/theme', { ...look, name: 'Dusk' });
  const listed = await ask('/api/editor/versions?kind=look&id=night');
  const versions = listed.versions as { id: string; name: string }[];
  // Newest first, so index 1 below is the first publish, `Night`.
  expect(versions.map(({ name }) => name)).toEqual(['Dusk', 'Night']);
  const versionId = versions[1]?.id;
  expect(await ask('/api/editor/version/label', { versionId, label: 'first' })).toMatchObject({
    version: { label: 'first' },
  });
  // The version comes back as a draft, for the operator to look at before publishing it.
  expect(await ask('/api/editor/version/restore', { versionId })).toMatchObject({
    kind: 'look',
    draft: { name: 'Night' },
  });
  expect(await ask('/api/editor/drafts')).toMatchObject({ drafts: [{ id: 'night', name: 'Night' }] });
});

test('a graphic stays what it was begun as when a version from before that was kept comes back', async () => {
  const { ask } = await edit();
  await ask('/api/editor/overlay/publish', graphic);
  // The published version has no `begunAs`; the draft saved after it does.
  await ask('/api/editor/overlay', { ...graphic, name: 'Later', begunAs: 'popup' });
  const { versions } = await ask('/api/editor/versions?kind=graphic&id=bug');
  const [{ id: versionId }] = versions as [{ id: string }];
  // The name comes from the version, `begunAs` from the draft that it replaces.
  expect(await ask('/api/editor/version/restore', { versionId })).toMatchObject({
    draft: { name: 'Bug', begunAs: 'popup' },
  });
});

test('a user who may only look changes nothing, and sees everything', async () => {
  const { ask, user } = await edit();
  await ask('/api/editor/overlay', graphic);
  user.canEdit = false;
  // Neither the bundle nor the trash entry `x` exists: 403 instead of 404 shows that the right to
  // edit is checked before the request is looked at.
  const writes: [string, object][] = [
    ['/api/editor/overlay', { ...graphic, name: 'Changed' }],
    ['/api/editor/overlay/delete', { id: 'bug' }],
    ['/api/editor/theme', look],
    ['/api/bundles/uninstall', { bundleId: 'x' }],
    ['/api/editor/trash/restore', { kind: 'graphic', id: 'x' }],
  ];
  for (const [path, body] of writes) {
    expect(await ask(path, body)).toEqual({ status: 403, ok: false, error: 'studio_read_only' });
  }
  expect(await ask('/api/editor/overlay?id=bug')).toMatchObject({ overlay: { name: 'Bug' } });
});

test('fonts are stored only as what they say they are', async () => {
  const { ask } = await edit();
  // Always claims to be WOFF2 in the data URL, whatever the bytes begin with, so that the check of
  // the bytes can be tried by itself.
  const woff2 = (start: string) => `data:font/woff2;base64,${Buffer.from(start).toString('base64')}`;
  const font = { id: 'font-pit-wall', family: ' Pit Wall ', dataUrl: woff2('wOF2...') };
  // Each row changes one field of a valid font, so the error can come from that field alone. The
  // large one begins with the right signature and has 4 + 524,288 bytes.
  const refusals: [object, string][] = [
    [{ id: 'font-Pit' }, 'font_id_invalid'],
    [{ id: 'font-pit--wall' }, 'font_id_invalid'],
    [{ family: ' ' }, 'family_invalid'],
    [{ dataUrl: 'data:text/html;base64,AAAA' }, 'data_url_invalid'],
    [{ dataUrl: woff2('OTTO') }, 'not_woff2'],
    [{ dataUrl: woff2(`wOF2${'x'.repeat(512 * 1024)}`) }, 'font_too_large'],
    [{ weight: 450.5 }, 'weight_invalid'],
    [{ style: 'oblique' }, 'style_invalid'],
  ];
  for (const [change, error] of refusals) {
    expect(await ask('/api/editor/font', { ...font, ...change })).toEqual({ status: 422, ok: false, error });
  }
  expect(await ask('/api/editor/font', font)).toMatchObject({ ok: true });
  const listed = await ask('/api/editor/fonts');
  // The answer is a bare list, hence the key 0; the spaces around the family are gone.
  expect(listed).toMatchObject({ 0: { id: 'font-pit-wall', family: 'Pit Wall' } });
});

test('a clip is stored with its name, served in parts, and kept while a graphic plays it', async () => {
  const { ask, send } = await edit();
  const film = webm({ codec: 'V_VP9' });
  const upload = async (query: string, body: Buffer) =>
    (await send(`/api/editor/animated-graphics${query}`, { body })).json as {
      record?: ClipRecord;
      error?: string;
    };
  // One byte over the limit is enough to be refused.
  expect(await upload('', Buffer.alloc(clipLimits.bytes + 1))).toEqual({ ok: false, error: 'clip_size' });
  expect(await upload('', Buffer.from('no film'))).toMatchObject({ ok: false });
  const { record } = await upload('', film);
  expect(record?.name).toBe('Animated graphic');
  const id = record?.id ?? '';

  // Asks for a part of the file by a range header, as a player does.
  const part = (range: string, method = 'GET') => send(clipMediaPath(id), { headers: { range }, method });
  const { length } = film;
  // A suffix range longer than the file means the whole file. It is still a 206, with `bytes 0-`
  // up to the last index, one less than the length.
  expect(await part(`bytes=-${length + 9}`)).toMatchObject({
    status: 206,
    headers: { 'content-type': 'video/webm', 'content-range': `bytes 0-${length - 1}/${length}` },
    bytes: film,
  });
  // HEAD answers the same status as GET, but without a body.
  expect(await part('bytes=0-9', 'HEAD')).toMatchObject({ status: 206, bytes: Buffer.alloc(0) });
  // The last valid index is one less than the length, so this range starts just past the end: 416,
  // with the true length.
  expect(await part(`bytes=${length}-`)).toMatchObject({
    status: 416,
    headers: { 'content-range': `bytes */${length}` },
  });

  // The empty body makes it a POST; the action and the id are in the query.
  const remove = () => ask(`/api/editor/animated-graphics?action=remove&id=${id}`, {});
  // A draft that plays the clip is enough to keep it; it needn't be published.
  await ask('/api/editor/overlay', { ...graphic, elements: [{ type: 'video', animation: { id } }] });
  expect(await remove()).toEqual({ status: 422, ok: false, error: 'clip_in_use' });
  // Saved again without the element, the graphic no longer holds the clip, and it can go.
  await ask('/api/editor/overlay', graphic);
  expect(await remove()).toMatchObject({ ok: true });
  expect((await send(clipMediaPath(id))).status).toBe(404);
});

test('two editors never overwrite each other’s pictures', async () => {
  const { ask } = await edit();
  const path = '/api/editor/media-library';
  // A real picture, made on the spot.
  const data = (
    await sharp({ create: { width: 4, height: 4, channels: 3, background: '#0f0' } })
      .png()
      .toBuffer()
  ).toString('base64');
  const save = {
    type: 'save',
    expectedRevision: 0,
    name: 'Grass',
    tags: [],
    dataUrl: `data:image/png;base64,${data}`,
  };
  expect(await ask(path, save)).toMatchObject({ status: 200, state: { revision: 1 } });
  // The second editor still expects revision 0, while the first save has made it 1.
  expect(await ask(path, { ...save, name: 'Other' })).toMatchObject({
    status: 409,
    error: 'revision_conflict',
  });
  // Its revision is outdated as well, but the size is what gets reported: it is checked first.
  expect(await ask(path, { ...save, dataUrl: 'x'.repeat(600_000) })).toMatchObject({
    status: 422,
    error: 'image_too_large',
  });
  // Neither refused save has left anything behind.
  expect(await ask(path)).toMatchObject({ status: 200, state: { items: [{ name: 'Grass' }] } });
});
