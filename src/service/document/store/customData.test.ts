/*
 * Runs the store behind a league's custom tables against JSON files in a temporary folder, from
 * the first change to files it must not touch. Each test gets a store from `open`, sends changes
 * through `act`, which takes the current revision from `state`, and reads back the state or the
 * snapshots gathered in `shown`. Opening a second store on the same `path` stands for a restart:
 * it knows only what reached the disk. The fixtures all vary one table, `drivers`.
 */
import { writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataAction } from '#common/document/data/customDataState.ts';
import type { CustomDataCollection, LiveCustomData } from '#common/document/data/types.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { type CustomDataStoreOptions, openCustomDataStore } from './openCustomDataStore.ts';

const log = { warn() {}, error() {} };

const drivers: CustomDataCollection = {
  id: 'cd-drivers',
  name: 'Drivers',
  scope: 'driver',
  fields: [
    { id: 'cd-home', name: 'Home', type: 'text' },
    { id: 'cd-gap', name: 'Gap', type: 'number', unit: 'seconds' },
    { id: 'cd-face', name: 'Face', type: 'image' },
  ],
  rows: { 7: { 'cd-home': 'Oslo' } },
};
/**
 * The key names type, table and field, as in `custom.number.cd-drivers.cd-gap`, so a graphic holds
 * on to the ids and the type, not to the names people see.
 */
const reads = (field: string) => ({ elements: [{ binding: { scope: 'car', field } }] });
/**
 * Replaces row 7 as a whole, without merging: `withRow({})` loses Oslo too.
 */
const withRow = (row: CustomDataCollection['rows'][string]) => [{ ...drivers, rows: { 7: row } }];
/**
 * Merges the patch into one field by its position: 0 is `cd-home`, 1 is `cd-gap`. The rows stay,
 * so a patch that changes a type may need them emptied as well.
 */
const withField = (index: number, patch: object) => [
  { ...drivers, fields: drivers.fields.map((field, i) => (i === index ? { ...field, ...patch } : field)) },
];

/**
 * Without a `path` each call starts on a file of its own. The options are spread last, so a test
 * can replace the storage or the graphics and keep the rest.
 */
async function open(options: Partial<CustomDataStoreOptions> & { path?: string } = {}) {
  const { path = join(tempFolder(), 'custom-data.json') } = options;
  const shown: LiveCustomData[] = [];
  const store = await openCustomDataStore({
    storage: jsonFileStorage(path, { maxBytes: customDataLimits.storeBytes }),
    documents: () => [],
    onStored() {},
    onLive: (live) => void shown.push(live),
    inTurn: createFileQueue(log, 'test'),
    log,
    ...options,
  });
  // Throws for a store that could not read its file, so tests of such files must ask `store`
  // directly.
  const state = () => {
    const answer = store.get();
    if (!answer.ok) throw new Error(answer.error);
    return answer.state;
  };
  // The revision is read when `act` is called, not when its turn comes. `collections` is left out
  // unless given, because a commit or a restore with that key is refused as `action_invalid`.
  const act = (type: CustomDataAction['type'], collections?: readonly unknown[]) =>
    store.apply({ type, expectedRevision: state().revision, ...(collections && { collections }) });
  return { path, store, state, act, shown };
}

test('shows what is committed, takes it back and brings it again, also after a restart', async () => {
  const { path, act, state, shown } = await open();
  expect(await act('restore')).toEqual({ ok: false, error: 'no_previous_revision' });
  await act('stage', [drivers]);
  expect(shown).toEqual([]);
  await act('commit');
  await act('restore');
  // Stage, commit and restore made revisions 1, 2 and 3; the refused restore before them used none
  // up. The draft outlives the restore, only what is on air goes back to the empty start.
  expect(state()).toMatchObject({ revision: 3, draft: [drivers], live: { revision: 3, collections: [] } });
  await act('restore');
  // A restore swaps live and previous, so the second one finds the tables of revision 2 there and
  // shows them under the new number 4.
  expect(state().live).toEqual({ revision: 4, collections: [drivers] });
  expect(shown.map(({ revision, collections }) => [revision, collections.length])).toEqual([
    [2, 1],
    [3, 0],
    [4, 1],
  ]);
  expect((await open({ path })).state()).toEqual(state());
});

test('of two windows that save at once one wins, and the other is told', async () => {
  // Both calls read revision 0 before either is applied. The first makes it 1, so the second no
  // longer matches when its turn comes.
  const { path, act, state } = await open();
  const [first, second] = await Promise.all([
    act('stage', withRow({ 'cd-home': 'Oslo' })),
    act('stage', withRow({ 'cd-home': 'Bergen' })),
  ]);
  expect(first).toMatchObject({ ok: true, state: { revision: 1 } });
  expect(second).toEqual({ ok: false, error: 'revision_conflict' });
  expect((await open({ path })).state()).toEqual(state());
  expect(state().draft[0]?.rows[7]).toEqual({ 'cd-home': 'Oslo' });
});

test('a full disk costs the commit, not what is on air', async () => {
  const { path, act } = await open();
  await act('stage', [drivers]);
  await act('commit');
  await act('stage', withRow({}));
  // Reads the real file but fails every write, so the store opens normally and only the commit
  // hits the full disk.
  const full = { ...jsonFileStorage(path), write: () => Promise.reject(new Error('ENOSPC')) };
  const { act: actInVain, state, shown } = await open({ path, storage: full });
  const before = state();
  expect(await actInVain('commit')).toEqual({ ok: false, error: 'disk_write_failed' });
  // The very same object: the new state must not take its place in memory before it is written.
  expect(state()).toBe(before);
  expect(shown).toEqual([]);
  expect((await open({ path })).state()).toEqual(before);
});

// biome-ignore format: one refusal a line
test.each<[string, object, string, string?]>([
  ['no revision', { expectedRevision: '1' }, 'action_invalid'],
  ['another type', { type: 'toString' }, 'action_invalid'],
  ['a foreign key', { draft: [] }, 'action_invalid'],
  ['tables for a commit', { type: 'commit' }, 'action_invalid'],
  ['an old revision', { expectedRevision: 0 }, 'revision_conflict'],
  ['tables that are none', { collections: withRow({ 'cd-gap': 'x' }) }, 'cell_type_invalid', 'collections.0.rows.7.cd-gap'],
  ['a photo that is no picture', { collections: withRow({ 'cd-face': 'data:image/png;base64,/9j/4AAQSkZJRg==' }) }, 'image_invalid'],
  ['a formula that no page could be sent', { collections: withField(1, { calculation: nested(100) }) }, 'collections_invalid', ''],
  ['more than a file may hold', { collections: [1, 2, 3].map((n) => big(n)) }, 'data_too_large', ''],
])('refuses %s, and changes nothing', async (_, patch, error, path) => {
  const { act, store, state } = await open();
  await act('stage', [drivers]);
  const before = state();
  // The base is a valid change for revision 1, which the stage above has made. Each patch spoils
  // one thing, and `expectedRevision: 0` is therefore one behind.
  const answer = await store.apply({ type: 'stage', expectedRevision: 1, collections: [drivers], ...patch });
  // An empty path is still part of the answer, so only `undefined` leaves the key out.
  expect(answer).toEqual({ ok: false, error, ...(path !== undefined && { path }) });
  expect(state()).toBe(before);
});

/** Of a kind that only later versions know. */
function nested(levels: number): object {
  // `nested(1)` gives `{ kind: 'later', value: { kind: 'later' } }`; the depth is the fault here,
  // not the unknown kind.
  return { kind: 'later', ...(levels > 0 && { value: nested(levels - 1) }) };
}

/** About 3 MB. */
function big(number: number): CustomDataCollection {
  const fields = [1, 2, 3].map((id) => ({ id: `cd-${id}`, name: 'Text', type: 'text' as const }));
  const row = Object.fromEntries(fields.map(({ id }) => [id, 'x'.repeat(customDataLimits.textLength)]));
  // All rows share one object, but the JSON that is measured writes it out again for each of them.
  // Nothing is live yet, so the three drafts alone must pass the limit.
  const rows = Object.fromEntries(Array.from({ length: customDataLimits.rows }, (_, i) => [i + 1, row]));
  return { id: `cd-${number}`, name: 'Big', scope: 'driver', fields, rows };
}

// `cd-gap` is only staged, never committed: being in the draft is enough to lock it.
test.each([
  ['gone', [{ ...drivers, fields: drivers.fields.slice(0, 1) }]],
  ['renamed', withField(1, { id: 'cd-other' })],
  ['of another type', withField(1, { type: 'text', unit: undefined })],
  ['in another unit', withField(1, { unit: 'count' })],
  ['about teams', [{ ...drivers, scope: 'team', rows: {} }]],
])('keeps a field that a graphic reads from being %s', async (_, changed) => {
  // The second graphic reads a table that never existed. It has nothing to lose, so it must not
  // block the change that is accepted at the end.
  const documents = [reads('custom.number.cd-drivers.cd-gap'), reads('custom.text.cd-gone.cd-gone')];
  const { act, state } = await open({ documents: () => documents });
  await act('stage', [drivers]);
  expect(await act('stage', changed)).toEqual({ ok: false, error: 'field_in_use' });
  expect(state().draft).toEqual([drivers]);
  // No graphic reads `cd-home`, so its type may change. The rows are emptied because "Oslo" is no
  // number.
  expect(
    await act(
      'stage',
      withField(0, { type: 'number' }).map((table) => ({ ...table, rows: {} })),
    ),
  ).toMatchObject({ ok: true });
});

test('a graphic made for the draft, or one that reads nothing any more, does not lock the tables', async () => {
  const documents: object[] = [];
  const { act } = await open({ documents: () => documents });
  await act('stage', [drivers]);
  await act('commit');
  await act('stage', withField(1, { unit: 'count' }));
  // Added only now, so the change of unit above met no graphic. On air `cd-gap` is still in
  // seconds, in the draft it is a count; the commit passes because the draft already had it so.
  // `cd-home` is a text, so the second graphic finds no number there.
  documents.push(reads('custom.number.cd-drivers.cd-gap'), reads('custom.number.cd-drivers.cd-home'));
  expect(await act('stage', withField(1, { unit: 'count', name: 'Cars' }))).toMatchObject({ ok: true });
  expect(await act('commit')).toMatchObject({ ok: true });
});

test('reads files of earlier versions', async () => {
  const { path, act, state } = await open();
  await act('stage', [drivers]);
  // Only the version number changes; reading lifts it to 4 again, and the state comes out equal.
  writeFileSync(path, (await readFile(path, 'utf8')).replace('"schemaVersion":4', '"schemaVersion":2'));
  expect((await open({ path })).state()).toEqual(state());
});

// The file holds revision 1 with nothing committed, so a live revision of 9 is newer than the
// whole state. Padding adds only spaces: that text is still valid JSON and fails by its size
// alone.
test.each<[string, (text: string) => string]>([
  ['is no JSON', (text) => text.slice(0, -9)],
  ['is of a later version', (text) => text.replace('"schemaVersion":4', '"schemaVersion":5')],
  ['holds something else', (text) => text.replace('{', '{"more":1,')],
  [
    'shows more than was ever committed',
    (text) => text.replace('"live":{"revision":0', '"live":{"revision":9'),
  ],
  ['is too large', (text) => text.padEnd(customDataLimits.storeBytes + 1)],
])('leaves a file alone that %s', async (_, damage) => {
  const { path, act } = await open();
  await act('stage', [drivers]);
  const damaged = damage(await readFile(path, 'utf8'));
  writeFileSync(path, damaged);
  const { store } = await open({ path });
  const unreadable = { ok: false, error: 'store_unreadable' };
  // Opening doesn't throw; the store answers each request with the same error. `act` can't be used
  // here, since it asks `state` for the revision first.
  expect([store.get(), store.live(), await store.apply({ type: 'commit', expectedRevision: 0 })]).toEqual([
    unreadable,
    null,
    unreadable,
  ]);
  // Compared outside `expect`, so a failure reports `false` and not the whole padded text.
  expect((await readFile(path, 'utf8')) === damaged).toBe(true);
});
