/*
 * Runs the stores of several leagues against real files in a temporary folder: switching, copying,
 * putting back, restarting and failing. The league in use has its championships in the settings
 * and its tables on air, while those of the others wait in files of their own, so most tests
 * switch away and back and look at both halves. Opening the same folder a second time plays a
 * restart, and a wrapper around the file access lets a write fail or something else happen just
 * before it.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { LiveCustomData } from '#common/document/data/types.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { openSettings } from '../../settings/store.ts';
import { createDataScopeStores, type DataScopeStores } from './createDataScopeStores.ts';
import { type DataFiles, dataFilesIn } from './dataFiles.ts';

const log = { debug() {}, info() {}, warn() {}, error() {} };
/**
 * Base64 turns a token into other text and back, which is enough to tell a stored token from a
 * plain one.
 */
const secretBox = { available: () => true, encrypt: btoa, decrypt: atob };

/**
 * Called again with the same `userData`, it reads what the earlier call left on disk. What the
 * settings hold must be flushed first if the second call is to find it.
 */
async function open(userData = tempFolder(), files?: DataFiles) {
  const folder = join(userData, 'league-data');
  const settings = await openSettings({
    secretBox,
    log,
    settings: join(userData, 'settings.json'),
    designs: join(userData, 'designs'),
  });
  const warnings: string[] = [];
  const leagues = await createDataScopeStores({
    folder,
    settings,
    log,
    ...(files && { files }),
    documents: () => [],
    warn: (line) => void warnings.push(line),
  });
  // Listening starts once the stores are open, so `shown` holds what went live after that and
  // nothing of the start itself.
  const shown: LiveCustomData[] = [];
  leagues.customData.onLive((live) => void shown.push(live));
  return { userData, folder, settings, leagues, warnings, shown };
}

/**
 * The id is the same for each table; only the name tells which league or which commit it came
 * from.
 */
const table = (name: string) => ({ id: 'cd-t', name, scope: 'driver', fields: [], rows: {} });

/** Puts a table of that name on air in the league in use. */
async function show({ customData }: DataScopeStores, name: string) {
  // The revision is read anew for each action, because the stage raises it and a commit with the
  // number from before would be refused as a conflict.
  for (const action of [{ type: 'stage', collections: [table(name)] }, { type: 'commit' }]) {
    const { state } = customData.get() as { state: { revision: number } };
    expect(await customData.apply({ ...action, expectedRevision: state.revision })).toMatchObject({
      ok: true,
    });
  }
}
/**
 * An empty list means a league without tables, undefined means tables that can't be read.
 */
const onAir = ({ customData }: DataScopeStores) => customData.live()?.collections.map(({ name }) => name);

test('a league takes its championships, their tokens and its tables along, and finds them again', async () => {
  const { userData, settings, leagues, shown } = await open();
  const cup = settings.createChampionship('Cup');
  settings.setChampionshipSheetToken(cup, 'secret');
  await show(leagues, 'First');
  expect(await leagues.switchTo('gt-league')).toEqual({ ok: true, scope: 'gt-league' });
  // Both halves must have changed over: nothing of the first league is left in the settings or on
  // air.
  expect([settings.getAllChampionships(), onAir(leagues)]).toEqual([{}, []]);
  settings.createChampionship('GT');
  await show(leagues, 'Second');
  expect(await leagues.list()).toEqual(['default', 'gt-league']);

  // The restart reads the settings from disk, and with them which league is in use.
  await settings.flushSave();
  const { settings: after, leagues: again, shown: shownAgain } = await open(userData);
  expect([again.active(), onAir(again), after.getChampionship()?.config.name]).toEqual([
    'gt-league',
    ['Second'],
    'GT',
  ]);
  await again.switchTo('default');
  expect([onAir(again), after.getActiveChampionshipId()]).toEqual([['First'], cup]);
  expect(after.getChampionshipSheetToken(cup)).toBe('secret');
  expect(readFileSync(join(userData, 'league-data', 'championship-data.json'), 'utf8')).not.toContain(
    'secret',
  );

  // Pages take only what is newer than all they have seen.
  const revisions = shown.map(({ revision }) => revision);
  // Removing duplicates and sorting changes nothing only if the revisions rise strictly. The
  // tables of a league never used before start at revision 0, so the switch has to lift them above
  // what was shown last.
  expect(revisions).toEqual([...new Set(revisions)].sort((a, b) => a - b));
  // Only the switch back to the default league counts here, as the start came before the listener.
  expect(shownAgain).toHaveLength(1);
});

test('a set-up of no league finds its own championship, and never gets that of a league', async () => {
  const { folder, settings, leagues } = await open();
  const old = settings.createChampionship('Of an old set-up');
  // Asks for three set-ups at once: one whose championship exists, one whose championship is gone
  // and one that names none.
  const scopesOf = () => Promise.all([old, 'gone', ''].map((id) => leagues.withoutLeague(id)));
  expect(await scopesOf()).toEqual(['default', 'default', 'default']);

  const league = { id: 'cup', name: 'Cup', dataScope: 'default' };
  const look = { theme: defaultThemeState, sceneConfig: newProfileScene, localStorage: {} };
  // From here on a league lays claim to the default scope. A set-up that can't be found there by
  // its championship must now get a place of its own.
  settings.saveSeriesProfile({ name: 'Cup', savedAt: new Date().toISOString(), league, ...look });
  expect(await scopesOf()).toEqual(['default', 'no-league-1', 'no-league-1']);
  await leagues.switchTo('no-league-1');
  // This fills `no-league-1`, so the next answer for an unknown championship has to move on to
  // `no-league-2`.
  settings.createChampionship('Of another set-up');
  await leagues.switchTo('default');
  expect(await scopesOf()).toEqual(['default', 'no-league-2', 'no-league-2']);
  // With the files of numbers 1 to 50 damaged there is no place left that is known to be free, and
  // the answer is null instead of a scope that may hold someone's data. The old set-up is still
  // found, because its championship stands in the settings.
  for (let number = 1; number <= 50; number++)
    writeFileSync(join(folder, `championship-data.no-league-${number}.json`), '{"half');
  expect(await scopesOf()).toEqual(['default', null, null]);
});

test('what is saved for a league reaches that league, on air or not', async () => {
  const { leagues, shown } = await open();
  const drafts: unknown[] = [];
  leagues.customData.onDraft((draft) => void drafts.push(draft));
  const away = await leagues.customDataFor('away');
  // Both stage on revision 0 at the same time. They only conflict if both requests reach one and
  // the same store: the first raises it to 1, and the second then finds its 0 outdated. Two stores
  // for one file would accept both, and the later write would wipe out the earlier.
  const [first, second] = await Promise.all(
    ['A', 'B'].map(async (name) =>
      (await leagues.customDataFor('away'))?.apply({
        type: 'stage',
        expectedRevision: 0,
        collections: [table(name)],
      }),
    ),
  );
  expect([first, second]).toEqual([
    expect.objectContaining({ ok: true }),
    { ok: false, error: 'revision_conflict' },
  ]);
  // The store handed out before the two stages has to know of them, or revision 1 would be
  // refused.
  expect(await away?.apply({ type: 'commit', expectedRevision: 1 })).toMatchObject({ ok: true });
  // A commit in a league that is not in use changes its file but must not reach the pages; the
  // switch below is what shows it.
  expect([onAir(leagues), shown]).toEqual([[], []]);
  expect(drafts).toEqual([1, 2].map((revision) => ({ league: 'away', revision })));
  await leagues.switchTo('away');
  expect([onAir(leagues), shown.length]).toEqual([['A'], 1]);
  // The scope becomes part of a file name, so an empty one, a path, capitals and 41 characters are
  // refused before a file is touched.
  for (const scope of ['', '../x', 'A', 'x'.repeat(41)]) {
    expect(await leagues.customDataFor(scope)).toBeNull();
    expect(await leagues.switchTo(scope)).toEqual({ ok: false, error: 'invalid_scope' });
  }
});

test.each(['custom-data.away.json', 'championship-data.away.json'])(
  'a league whose %s is damaged does not go on air, and its file stays',
  async (name) => {
    const { folder, settings, leagues } = await open();
    settings.createChampionship('Cup');
    await show(leagues, 'First');
    writeFileSync(join(folder, name), '{"half');
    // Either half being unreadable stops the whole switch, so the tables of one league never
    // appear with the championships of another.
    expect(await leagues.switchTo('away')).toEqual({ ok: false, error: 'scope_unreadable' });
    expect(await leagues.copy('away', 'new')).toEqual({ ok: false, error: 'scope_unreadable' });
    expect([leagues.active(), onAir(leagues)]).toEqual(['default', ['First']]);
    expect(settings.getChampionship()?.config.name).toBe('Cup');
    expect(readFileSync(join(folder, name), 'utf8')).toBe('{"half');
  },
);

test('a start without the tables of the league goes back to the default one, and loses nothing', async () => {
  const { userData, folder, settings, leagues } = await open();
  settings.createChampionship('Cup');
  await show(leagues, 'First');
  await leagues.switchTo('away');
  settings.createChampionship('Away');
  await show(leagues, 'Second');
  await settings.flushSave();
  const file = join(folder, 'custom-data.away.json');
  const good = readFileSync(file, 'utf8');
  // An empty file is no JSON and counts as damaged, unlike a missing one, which counts as a league
  // without tables.
  writeFileSync(file, '');

  const restarted = await open(userData);
  expect(restarted.warnings).toEqual([
    expect.stringContaining('the data is back on default (championships included)'),
  ]);
  expect([onAir(restarted.leagues), restarted.settings.getChampionship()?.config.name]).toEqual([
    ['First'],
    'Cup',
  ]);
  // Falling back must have put the championships of `away` into their file; otherwise the mended
  // tables would come back without them.
  writeFileSync(file, good);
  expect(await restarted.leagues.switchTo('away')).toMatchObject({ ok: true });
  expect([onAir(restarted.leagues), restarted.settings.getChampionship()?.config.name]).toEqual([
    ['Second'],
    'Away',
  ]);

  // With neither to be read, the championships on air are all there is.
  await restarted.settings.flushSave();
  // Now the tables of `away` and the championships of the default league are both damaged. Going
  // back would lose the championships in the settings, so the league stays in use and its tables
  // report that they can't be read.
  writeFileSync(file, '');
  writeFileSync(join(folder, 'championship-data.json'), '');
  const stuck = await open(userData);
  expect([stuck.leagues.active(), stuck.settings.getChampionship()?.config.name]).toEqual(['away', 'Away']);
  expect(stuck.leagues.customData.get()).toEqual({ ok: false, error: 'store_unreadable' });
});

/** `beforeWrite` may fail, as a full disk does. */
function watched(folder: string, beforeWrite: (kind: 'customData' | 'championships') => void): DataFiles {
  const files = dataFilesIn(folder);
  const watch = (kind: 'customData' | 'championships') => (scope: string) => {
    const storage = files[kind](scope);
    return {
      ...storage,
      // Being async, it turns an error thrown by `beforeWrite` into a rejected promise, just as a
      // failing disk write would give.
      async write(document: object) {
        beforeWrite(kind);
        await storage.write(document);
      },
    };
  };
  // Only writes are watched. Reading and removing go straight to the disk, so clearing up still
  // works while writes fail.
  return { ...files, customData: watch('customData'), championships: watch('championships') };
}

test('a full disk keeps the league on air, and leaves no half copy', async () => {
  const userData = tempFolder();
  // Names the kind of file whose writes fail; the empty string lets both through.
  let full = '';
  const files = watched(join(userData, 'league-data'), (kind) => {
    if (kind === full) throw new Error('ENOSPC');
  });
  const { folder, settings, leagues } = await open(userData, files);
  settings.createChampionship('Cup');
  await show(leagues, 'First');
  const failed = { ok: false, error: 'disk_write_failed' };
  full = 'championships';
  expect(await leagues.switchTo('away')).toEqual(failed);
  expect([leagues.active(), onAir(leagues), settings.getChampionship()?.config.name]).toEqual([
    'default',
    ['First'],
    'Cup',
  ]);
  full = 'customData';
  expect(await leagues.copy('default', 'away')).toEqual(failed);
  // The tables of the default league are the only file left, so nothing of the failed copy stays
  // to make `away` look taken.
  expect(readdirSync(folder)).toEqual(['custom-data.json']);
  full = '';
  const cup = settings.getActiveChampionshipId();
  const copied = await leagues.copy('default', 'away');
  expect(copied).toMatchObject({ ok: true, scope: 'away' });
  expect(await leagues.copy('default', 'away')).toEqual({ ok: false, error: 'scope_in_use' });
  await leagues.switchTo('away');
  expect([onAir(leagues), settings.getChampionship()?.config.name]).toEqual([['First'], 'Cup']);
  // What waits for the one doesn't reach the other.
  expect(settings.getActiveChampionshipId()).not.toBe(cup);
  // The copied championship gets a new id, and `championshipIds` leads from the old one to the
  // new.
  expect(copied).toHaveProperty(['championshipIds', cup], settings.getActiveChampionshipId());
});

test('what leagues got back is taken away again whole, and a failure is told', async () => {
  const userData = tempFolder();
  let isFull = false;
  const files = watched(join(userData, 'league-data'), () => {
    if (isFull) throw new Error('ENOSPC');
  });
  const { settings, leagues } = await open(userData, files);
  const id = settings.createChampionship('Cup');
  const { championships } = settings.getLeagueDataSlice();
  await show(leagues, 'First');
  const { tables } = await leagues.copies();
  // Gives `away` what belongs to the default league, so that two files appear for a league that
  // had none.
  const copies = {
    championships: { away: { championships, activeChampionshipId: id } },
    tables: { away: tables.default as (typeof tables)[string] },
  };
  const undo = await leagues.putBack(copies);
  // The tables get a higher revision when they are put back, so only their draft is compared.
  const both = { ...tables, away: expect.objectContaining({ draft: [table('First')] }) };
  expect(await leagues.copies()).toEqual({ ...copies, tables: both, unreadable: [] });
  await undo();
  // Undoing removes the files of a league that had none; written back empty, they would still list
  // it.
  expect(await leagues.list()).toEqual(['default']);
  await leagues.putBack(copies);
  // This time `away` already has data, so undoing has to write the earlier state back, and that is
  // what the full disk stops.
  const undoChange = await leagues.putBack(copies);
  isFull = true;
  await expect(undoChange()).rejects.toThrow('ENOSPC');
  await expect(leagues.putBack(copies)).rejects.toThrow('ENOSPC');
});

test('tables that come back are newer than those on air, and take the place of damaged ones', async () => {
  const { userData, folder, leagues } = await open();
  await show(leagues, 'First');
  const { tables } = await leagues.copies();
  await show(leagues, 'Second');
  // The copy was taken before the second commit and so carries a lower revision than this. If
  // `seen` is 4, the tables must come back with 5 or more, or pages that have seen 4 would ignore
  // them.
  const seen = leagues.customData.live()?.revision ?? 0;
  const damaged = join(folder, 'custom-data.away.json');
  writeFileSync(damaged, '{"half');
  const copies = { tables: { ...tables, away: tables.default as (typeof tables)[string] } };
  const undo = await leagues.putBack(copies);
  await undo();
  // The undo brings back the damaged file as it was, and the store has to read it again: had it
  // kept the tables from the copy, the switch would succeed.
  expect([readFileSync(damaged, 'utf8'), await leagues.switchTo('away')]).toEqual([
    '{"half',
    { ok: false, error: 'scope_unreadable' },
  ]);
  await leagues.putBack(copies);
  const { leagues: after } = await open(userData);
  expect(onAir(after)).toEqual(['First']);
  expect(after.customData.live()?.revision).toBeGreaterThan(seen);
  await after.switchTo('away');
  expect(onAir(after)).toEqual(['First']);
  // A copy is checked before anything is written, so a draft that is no list is refused while the
  // tables on disk stay.
  const torn = { ...tables.default, draft: 'x' } as never;
  await expect(after.putBack({ tables: { default: torn } })).rejects.toThrow('collections_invalid');
});

test('a service killed while it copies a league finds the copy whole or not at all', async () => {
  const userData = tempFolder();
  const files = dataFilesIn(join(userData, 'league-data'));
  // A promise that never settles holds the copy at its last step, which leaves the folder as a
  // kill at that moment would.
  const finishCopy = vi.fn(() => new Promise<void>(() => {}));
  const { folder, settings, leagues } = await open(userData, { ...files, finishCopy });
  settings.createChampionship('Cup');
  await show(leagues, 'First');
  // Not awaited, since this copy never ends.
  void leagues.copy('default', 'away');
  await vi.waitFor(() => expect(finishCopy).toHaveBeenCalled());
  // The tables of the default league and two entries of the unfinished copy.
  expect(readdirSync(folder)).toHaveLength(3);
  const { leagues: after } = await open(userData);
  // Opening again clears the unfinished copy away, so `away` is free and the next copy is not
  // refused as in use.
  expect([await after.list(), readdirSync(folder)]).toEqual([['default'], ['custom-data.json']]);
  expect(await after.copy('default', 'away')).toMatchObject({ ok: true, scope: 'away' });
});

test('a result that comes during a switch stays with its league', async () => {
  const userData = tempFolder();
  let edit = () => {};
  // Calls whatever `edit` holds at the time of the write, so the function assigned further down
  // takes effect.
  const files = watched(join(userData, 'league-data'), () => edit());
  const { settings, leagues } = await open(userData, files);
  const id = settings.createChampionship('Cup');
  const { config } = settings.getChampionship() ?? expect.fail('no championship');
  edit = () => {
    // Resets itself first, so the result is saved once, during the first write of the switch, and
    // not again on later ones.
    edit = () => {};
    settings.saveChampionshipById(id, { config: { ...config, name: 'Edited' }, rounds: [] });
  };
  await leagues.switchTo('away');
  await leagues.switchTo('default');
  // The result arrived while the championships were being written to their file. Had the switch
  // kept only what it read at its start, the old name would come back here.
  expect(settings.getChampionship()?.config.name).toBe('Edited');
});

test('championships that an older version can not read are not written over', async () => {
  const { folder, leagues } = await open();
  await show(leagues, 'First');
  writeFileSync(join(folder, 'championship-data.json'), '{"version":2}');
  await leagues.switchTo('away');
  // If no file was set aside, the empty name leads to the folder itself, and reading that fails
  // the test.
  const kept = readdirSync(folder).find((name) => name.startsWith('championship-data.json.corrupt-')) ?? '';
  expect(readFileSync(join(folder, kept), 'utf8')).toBe('{"version":2}');
});
