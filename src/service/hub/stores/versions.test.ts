/*
 * Tries the history and the trash of designs through the store that `openVersions` gives, mostly
 * on a storage in memory and with a clock that the tests move by hand. Opening a second store on
 * the same storage stands for a restart. Real files are used where it matters that an unusable
 * history stays beside the new one.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { versionLimits } from '#common/domain/designVersions.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { type JsonStorage, jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { openVersions, type VersionsOptions } from './openVersions.ts';

const log = { warn: () => {} };
const DAY = 86_400_000;

function memory(document?: unknown): JsonStorage & { document: unknown; isFull: boolean } {
  return {
    document,
    isFull: false,
    read() {
      return Promise.resolve(this.document);
    },
    async write(next) {
      if (this.isFull) throw new Error('the disk is full');
      // Copied through JSON, as a file would do it: the store and the stored document share no
      // objects, and undefined fields are lost.
      this.document = JSON.parse(JSON.stringify(next));
    },
    setAside: async () => true,
  };
}

/**
 * The options come last and win. A test that brings its own storage must look at that one, since
 * the `storage` answered here is then not in use.
 */
async function openStore(options: Partial<VersionsOptions> = {}) {
  const clock = { now: Date.parse('2026-05-01') };
  const storage = memory();
  const store = await openVersions({ storage, log, now: () => new Date(clock.now), ...options });
  return { clock, storage, store };
}

test('keeps the last versions of a design and the older ones that have a name', async () => {
  const { store, storage } = await openStore();
  // `updatedAt` differs at every call, so the second record of the same step shows that this field
  // alone makes no new version.
  const draft = (step: number) => ({ id: 'd', name: `Step ${step}`, updatedAt: Math.random() });
  await store.record('graphic', { id: 'other', name: ' ' });
  for (let step = 0; step < 35; step++) {
    const version = await store.record('graphic', draft(step));
    expect(await store.record('graphic', draft(step))).toBeNull();
    // Names steps 0 to 11, twelve versions, each with 70 letters after two blanks.
    if (version && step < 12) await store.label(version.id, `  ${'n'.repeat(70)}`);
  }
  const kept = store.list('graphic', 'd');
  // Of steps 0 to 34 the last twenty stay, 34 down to 15. Of the twelve older ones with a name the
  // newest ten stay, 11 down to 2. Steps 12 to 14 have no name and go, and so do 0 and 1.
  const steps = [
    ...Array.from({ length: 20 }, (_, i) => 34 - i),
    ...Array.from({ length: 10 }, (_, i) => 11 - i),
  ];
  expect(kept.map(({ name }) => name)).toEqual(steps.map((step) => `Step ${step}`));
  expect(kept.at(-1)?.label).toBe('n'.repeat(60));
  expect(store.list('graphic', 'other')).toMatchObject([{ name: '', by: 'you' }]);
  expect(store.list('look', 'd')).toEqual([]);

  const { store: reopened } = await openStore({ storage });
  expect(reopened.list('graphic', 'd')).toEqual(kept);
  const [latest] = kept;
  // The latest version never had a label, so removing it gives back an equal version.
  expect(await reopened.label(latest?.id ?? '', ' ')).toEqual({ ok: true, version: latest });
  expect(await reopened.label('ver-x', 'a')).toEqual({ ok: false, error: 'not_found' });
});

test('designs that are published together cost one write, and only those that have changed get a version', async () => {
  const storage = memory();
  const write = vi.spyOn(storage, 'write');
  const { store } = await openStore({ storage });
  const look = ['a', 'b', 'c'].map((id) => ({ id, name: id }));
  expect(await store.recordAll('graphic', look)).toHaveLength(3);
  expect(write).toHaveBeenCalledTimes(1);
  // Only "b" gets another content; the other two are recorded again as they were.
  const changed = look.map((design) => (design.id === 'b' ? { ...design, x: 1 } : design));
  expect(await store.recordAll('graphic', changed)).toMatchObject([{ designId: 'b' }]);
  expect(store.list('graphic', 'b')).toHaveLength(2);
});

test('a history that grows too large loses its oldest versions, never the newest or a named one', async () => {
  const { store } = await openStore({ storage: { ...memory(), write: async () => {} } });
  // Each text fills a third of the allowed characters, and with the rest of the design three of
  // them are too many. "look-0" has a name and stays, so the third record pushes out "look-1" and
  // the fourth "look-2".
  const text = 'x'.repeat(versionLimits.characters / 3);
  const ids: (string | undefined)[] = [];
  for (let i = 0; i < 4; i++) {
    const version = await store.record('look', { id: `look-${i}`, text });
    ids.push(version?.id);
    if (i === 0) await store.label(version?.id ?? '', 'First');
  }
  expect(ids.map((id) => store.get(id ?? '') !== null)).toEqual([true, false, false, true]);
});

test('a deleted design can be had back for thirty days', async () => {
  const living = new Set<string>();
  const { store, clock } = await openStore({ lives: (_, id) => living.has(id) });
  await store.record('look', { id: 'a' });
  await store.record('look', { id: 'b' });
  expect(await store.trashAdd('look', 'a', { draft: { id: 'a', name: 'Draft' } })).toBe(true);
  clock.now += DAY;
  await store.trashAdd('look', 'b', { published: { id: 'b' } });
  // Joins the entry made a day earlier: the null draft doesn't erase the one that is there, and
  // the blank name doesn't replace "Draft". The thirty days count from this second deletion, so 2
  // May leads to 1 June.
  await store.trashAdd('look', 'a', { draft: null, published: { id: 'a', name: ' ' } });
  const both = {
    name: 'Draft',
    draft: { id: 'a' },
    published: { id: 'a' },
    expiresAt: '2026-06-01T00:00:00.000Z',
  };
  expect(await store.trashList()).toMatchObject([both, { id: 'b', name: 'b' }]);

  // "b" was made again from an old version.
  living.add('b');
  // One millisecond before the entries expire; the next step of the clock reaches the limit
  // exactly.
  clock.now += 30 * DAY - 1;
  expect(await store.trashGet('look', 'a')).not.toBeNull();
  clock.now += 1;
  expect(await store.trashList()).toEqual([]);
  expect(await store.trashGet('look', 'a')).toBeNull();
  clock.now += DAY;
  expect(await store.trashList()).toEqual([]);
  // The history of "a" has gone with its trash entry, while "b" keeps its own because `lives` says
  // that the design exists again.
  expect(store.list('look', 'a')).toEqual([]);
  expect(store.list('look', 'b')).toHaveLength(1);
});

test('a clock that jumps ahead for a moment takes nothing from the trash', async () => {
  const { store, storage, clock } = await openStore();
  await store.record('look', { id: 'a' });
  await store.trashAdd('look', 'a', { draft: { id: 'a' } });
  const { now } = clock;
  for (const jump of [400 * DAY, 800 * DAY]) {
    clock.now = now + jump;
    // Listing purges, so the trash is looked through with the wrong time and the result may be
    // written.
    await store.trashList();
    // So may the service have started.
    await openVersions({ storage, log, now: () => new Date(clock.now) });
    clock.now = now;
    // With the right time the entry is there again, so expiry at first sight may hide it but must
    // not delete it.
    expect(await store.trashList()).toMatchObject([{ id: 'a' }]);
  }
  expect(store.list('look', 'a')).toHaveLength(1);
});

test('says what could not be written, and keeps what was', async () => {
  const { store, storage } = await openStore();
  const version = await store.record('look', { id: 'a' });
  storage.isFull = true;
  expect(await store.record('look', { id: 'a', x: 1 })).toBeNull();
  expect(await store.label(version?.id ?? '', 'A')).toEqual({ ok: false, error: 'write_failed' });
  expect(await store.trashAdd('look', 'a', { draft: {} })).toBe(false);
  expect(store.lastWriteError()).toBe('the disk is full');
  // Neither the refused version nor the refused label is left in memory: readers see what was last
  // written.
  expect(store.list('look', 'a')).toEqual([version]);
  storage.isFull = false;
  // True although the trash holds no such entry, as `trashAdd` failed above: removing what isn't
  // there is no error.
  expect(await store.trashRemove('look', 'a')).toBe(true);
  expect(await store.record('look', { id: 'a', x: 1 })).not.toBeNull();
  expect(store.lastWriteError()).toBeNull();
});

// The number says how many copies lie aside right after the opening. Broken JSON is moved at once;
// a readable file with another `schemaVersion` stays in place until the first write.
test.each([
  ['is damaged', '{"schemaVersion":1,', 1],
  ['comes from a newer version', '{"schemaVersion":2,"versions":[]}', 0],
])('a history that %s is never overwritten', async (_name, text, asideAtStart) => {
  const folder = tempFolder();
  const path = join(folder, 'versions.json');
  writeFileSync(path, text);
  const store = await openVersions({ storage: jsonFileStorage(path), log });
  expect(store.hasLostFile).toBe(true);
  const aside = () => readdirSync(folder).filter((name) => name.startsWith('versions.json.corrupt-'));
  expect(aside()).toHaveLength(asideAtStart);
  await store.record('look', { id: 'a' });
  // A second write, to show that the old file is set aside once and its copy keeps the exact text.
  await store.record('look', { id: 'b' });
  expect(aside().map((name) => readFileSync(join(folder, name), 'utf8'))).toEqual([text]);
  expect(JSON.parse(readFileSync(path, 'utf8')).versions).toHaveLength(2);
});

test('leaves out the entries of a file that are not whole', async () => {
  const version = {
    id: 'v',
    kind: 'look',
    designId: 'a',
    createdAt: '2026-01-01',
    doc: {},
    by: 'me',
    extra: 1,
  };
  // Deleted one day before the test clock starts, so it has not expired. Its `published` is no
  // document, but the draft is enough to keep the entry.
  const deleted = { kind: 'look', id: 'a', deletedAt: '2026-04-30', draft: {}, published: 7 };
  // Only the first is whole; the others have an unknown kind, a date that can't be read and a list
  // in place of a document.
  const versions = [
    version,
    { ...version, kind: 'x' },
    { ...version, createdAt: 'soon' },
    { ...version, doc: [] },
  ];
  // The second entry has neither a usable draft nor a usable published design, and the third is no
  // record at all, so both are left out.
  const trash = [deleted, { ...deleted, draft: null }, 'x'];
  const { store } = await openStore({ storage: memory({ schemaVersion: 1, versions, trash }) });
  const { extra, ...kept } = version;
  // A missing name becomes an empty one, an unknown `by` becomes "you", and the foreign key is
  // dropped.
  expect(store.list('look', 'a')).toEqual([{ ...kept, name: '', by: 'you' }]);
  const [entry, ...others] = await store.trashList();
  expect(others).toEqual([]);
  expect(entry).not.toHaveProperty('published');
});
