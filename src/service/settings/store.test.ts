/*
 * Opens the real settings store on files in a temporary folder and checks what reaches the disk
 * and what comes back from it. A restart is played by calling open again on the same folder, and
 * damage by writing to the files directly. Saves are delayed, so the tests await flushSave before
 * they look at a file; replaceLeagueData and restore wait for the disk by themselves. The topics
 * run from recovery and file rights to designs, championships, secrets and publishing.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, onTestFinished, test } from 'vitest';
import type { Settings, StoredChampionship } from '#common/domain/settings.ts';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { createLog, type Log } from '../lib/log.ts';
import { openSecretBox, type SecretBox } from './secretBox.ts';
import { openSettings } from './store.ts';

/**
 * Encrypting gives null here, so secrets have to stay in memory. It is the default for open.
 */
const noKeyStore: SecretBox = { available: () => false, encrypt: () => null, decrypt: () => null };

/**
 * One folder per call; stores opened through it share the files, so a second open reads what the
 * first has flushed.
 */
function profile() {
  const folder = tempFolder();
  const settings = join(folder, 'settings.json');
  return {
    folder,
    settings,
    open: async (secretBox = noKeyStore, log: Log = createLog()) => {
      const store = await openSettings({ settings, designs: join(folder, 'designs'), secretBox, log });
      onTestFinished(() => store.flushSave());
      return store;
    },
    stored: () => JSON.parse(readFileSync(settings, 'utf8')),
  };
}

/**
 * The key store's password lives in this closure. Texts sealed with one box are opened again with
 * the same box, so a test must pass it to both stores.
 */
async function keyStoreBox(): Promise<SecretBox> {
  let password: string | null = null;
  return openSecretBox('profile', createLog(), async () => ({
    getPassword: async () => password,
    setPassword: async (given) => {
      password = given;
    },
    deletePassword: async () => true,
  }));
}

describe('a damaged settings file', () => {
  const leagueIds = { old: 1, new: 2 };

  /** Two saves, so that there is a backup. */
  async function savedTwice() {
    const { open, ...rest } = profile();
    const store = await open();
    // Flushing inside the loop keeps the two changes from ending in one write. Afterwards the file
    // holds 2 and the backup 1.
    for (const leagueId of Object.values(leagueIds)) {
      store.setLeagueId(leagueId);
      await store.flushSave();
    }
    return { open, ...rest };
  }

  // Valid JSON isn't enough: the last four texts parse, yet they are refused as settings too.
  test.each(['', '{"leagueId": 2', '\0\0\0\0', '[]', 'null', '{}', '{"theme":"dark","windows":{}}'])(
    '%j is set aside and the backup used',
    async (text) => {
      const { open, folder, settings } = await savedTwice();
      writeFileSync(settings, text);
      const store = await open();
      expect(store.get().leagueId).toBe(leagueIds.old);
      const notice = store.recoveryNotice();
      expect(notice).toMatchObject({ backup: `${settings}.bak`, reason: expect.stringMatching(/./) });
      expect(notice?.quarantined).toMatch(/settings\.json\.corrupt-\d+$/);
      // A later save must neither touch the file set aside nor cost the backup.
      store.setLeagueId(3);
      await store.flushSave();
      expect(readFileSync(notice?.quarantined ?? '', 'utf8')).toBe(text);
      expect(readdirSync(folder)).toContain('settings.json.bak');
    },
  );

  test('a missing one is replaced by the backup without a word', async () => {
    const { open, settings } = await savedTwice();
    rmSync(settings);
    const store = await open();
    expect(store.get().leagueId).toBe(leagueIds.old);
    expect(store.recoveryNotice()).toBeNull();
  });

  test('without a usable backup the defaults apply, and both files are kept', async () => {
    const { open, folder, settings } = await savedTwice();
    writeFileSync(settings, 'main');
    writeFileSync(`${settings}.bak`, 'backup');
    const store = await open();
    expect(store.get().leagueId).toBe(0);
    expect(store.recoveryNotice()).toMatchObject({ backup: null });
    const kept = readdirSync(folder).filter((name) => name.includes('.corrupt-'));
    expect(kept.map((name) => readFileSync(join(folder, name), 'utf8')).sort()).toEqual(['backup', 'main']);
  });
});

// Missing and null fall back to the championship that is there; an empty text stands for none in
// use and is kept.
test.each([
  [{}, 'a'],
  [{ activeChampionshipId: null }, 'a'],
  [{ activeChampionshipId: '' }, ''],
])('of the championships in a file with %o "%s" is the active one', async (stored, active) => {
  const { open, settings } = profile();
  const championships = { a: { config: { name: 'A' }, rounds: [] } };
  writeFileSync(settings, JSON.stringify({ machineId: 'here', championships, ...stored }));
  expect((await open()).getActiveChampionshipId()).toBe(active);
});

test('a bad value costs its own key, and keys of a newer version survive', async () => {
  const { open, settings, stored } = profile();
  // Bad values stand next to good ones: series 0 and the blank name of 13 go while 12 stays, the
  // junk championship b goes while a stays, and the active id 'gone' falls back to a.
  const written = {
    machineId: 'here',
    leagueId: 'seven',
    seriesNames: { 12: 'Cup', 0: 'none', 13: '  ' },
    classColors: { 1: '#ff0000', 2: 'red' },
    simulator: 'acc',
    championships: { a: { config: { name: 'A' }, rounds: [] }, b: 'junk' },
    activeChampionshipId: 'gone',
    activeDataScope: '../elsewhere',
    sceneConfig: {
      autoDirector: { armed: true },
      autoRaceControl: { armed: true },
      grid: { active: true, style: 'lanes' },
      boardTakeover: { held: true, intervalSec: 90 },
    },
    backend: { url: 'http://example.org' },
    addedLater: { on: true },
  };
  writeFileSync(settings, JSON.stringify(written));
  const store = await open();
  expect(store.get()).toMatchObject({
    leagueId: 0,
    seriesNames: { 12: 'Cup' },
    classColors: { 1: '#ff0000' },
    simulator: 'acc',
    championships: { a: { revision: 0, config: { name: 'A' } } },
    activeChampionshipId: 'a',
    backend: { url: '' },
  });
  expect(store.getActiveDataScope()).toBe('default');
  // What was running is off after a start, while the choices beside it, style and intervalSec, are
  // kept.
  expect(store.get().sceneConfig).toMatchObject({
    autoDirector: { armed: false },
    autoRaceControl: { armed: false },
    grid: { active: false, style: 'lanes' },
    boardTakeover: { held: false, intervalSec: 90 },
  });
  // A save is needed to see the unknown key in the file again: each write lays the settings over
  // the raw content that was loaded.
  store.setLeagueId(7);
  await store.flushSave();
  expect(stored()).toMatchObject({ leagueId: 7, addedLater: { on: true } });
});

test('the leagues of an older file keep the class names that they shared', async () => {
  const { open, settings } = profile();
  const classes = { names: { 4: 'Gold' }, colors: {} };
  // Old has no classes and takes over the shared names; New has an empty record of its own, which
  // stays empty.
  const seriesProfiles = { Old: { name: 'Old' }, New: { name: 'New', classes: { names: {}, colors: {} } } };
  const written = { machineId: 'here', classNames: classes.names, seriesProfiles };
  writeFileSync(settings, JSON.stringify(written));
  const store = await open();
  const kept = () => ['Old', 'New'].map((name) => store.getSeriesProfile(name)?.classes);
  expect(kept()).toEqual([classes, { names: {}, colors: {} }]);
  // An older copy of the settings comes back, too.
  store.deleteSeriesProfile('Old');
  // The older copy passes through the same step on restore. After a successful restore the store
  // takes no more changes, so it comes last.
  await store.restore(written as unknown as Partial<Settings>);
  expect(kept()).toEqual([classes, { names: {}, colors: {} }]);
});

// Windows has no such permission bits. The file begins as 0o644 to show that a save narrows it,
// and the mask 0o777 cuts the file type off.
test.skipIf(process.platform === 'win32')('the file and its backup are for their owner alone', async () => {
  const { open, settings } = profile();
  writeFileSync(settings, '{"machineId":"here"}', { mode: 0o644 });
  const store = await open();
  store.setLeagueId(5);
  await store.flushSave();
  expect([settings, `${settings}.bak`].map((file) => statSync(file).mode & 0o777)).toEqual([0o600, 0o600]);
});

test('an installation keeps its identity', async () => {
  const { open } = profile();
  // Opening an empty folder makes the identity and marks it for saving at once, so the flush has
  // something to write without any setter.
  const first = await open();
  await first.flushSave();
  const { machineId, lanAccessKey } = (await open()).get();
  expect({ machineId, lanAccessKey }).toEqual({
    machineId: first.get().machineId,
    lanAccessKey: first.get().lanAccessKey,
  });
  expect(lanAccessKey.length).toBeGreaterThan(40);
});

test('says when it can not save, once, and saves once it can', async () => {
  const { open, folder, settings, stored } = profile();
  const log = createLog();
  const store = await open(noKeyStore, log);
  await store.flushSave();
  // The flush above leaves a good file with leagueId 0. A folder where the temporary file goes
  // then makes the next write fail with EISDIR.
  mkdirSync(`${settings}.tmp`);
  store.setLeagueId(5);
  await store.flushSave();
  await store.flushSave();
  expect(store.lastWriteError()).toMatch(/EISDIR/);
  expect(log.recent()).toEqual([expect.stringContaining('saving failed')]);
  expect(store.saveFailure()).toEqual({ reason: 'other', folder });
  expect(stored().leagueId).toBe(0);
  rmSync(`${settings}.tmp`, { recursive: true });
  // No new change is needed: the flush itself retries what is pending.
  await store.flushSave();
  expect([store.lastWriteError(), store.saveFailure()]).toEqual([null, null]);
  expect(stored().leagueId).toBe(5);
});

test('designs come back in their order; a damaged one costs itself alone', async () => {
  const { open, folder } = profile();
  const store = await open();
  for (const id of ['../a', 'b']) store.graphics.published.save({ id });
  store.themes.draft.save({ id: 'b' });
  store.themes.draft.delete('b');
  await store.flushSave();
  // Lets the clock move on, so that c is saved in a later millisecond than the first two.
  await new Promise((resolve) => setTimeout(resolve, 2));
  store.graphics.published.save({ id: 'c' });
  store.graphics.published.save({ id: 'b' });
  await store.flushSave();
  const published = join(folder, 'designs', 'published-overlays');
  // Finds the file by its content, so that the test needn't know how names are made from ids.
  const damaged = readdirSync(published).find((name) =>
    readFileSync(join(published, name), 'utf8').includes('"b"'),
  );
  writeFileSync(join(published, damaged ?? ''), '{');

  const next = await open();
  expect(next.graphics.published.list()).toEqual([{ id: '../a' }, { id: 'c' }]);
  expect(next.themes.draft.list()).toEqual([]);
  expect([...next.damagedDesigns], 'for the operator to know').toEqual(['graphics']);
  expect(readdirSync(published).some((name) => name.startsWith(`${damaged}.corrupt-`))).toBe(true);
});

describe('championships', () => {
  test('each save is a new object with the next revision; a deleted one does not come back', async () => {
    const store = await profile().open();
    const first = store.createChampionship('First');
    const second = store.createChampionship('Second');
    const before = store.getAllChampionships()[second] as StoredChampionship;
    store.saveChampionshipById(second, { config: { ...before.config, name: 'New' }, rounds: [] });
    expect(before.config.name).toBe('Second');
    expect(store.getChampionship()).toMatchObject({ revision: 1, config: { name: 'New' } });
    store.deleteChampionship(second);
    // A late save for a deleted id is ignored; otherwise it would bring the championship back.
    store.saveChampionshipById(second, before);
    expect(Object.keys(store.getAllChampionships())).toEqual([first]);
    expect(store.getActiveChampionshipId()).toBe(first);
  });

  test('one that waits is not in use before it is chosen, also after a restart', async () => {
    const { open } = profile();
    const store = await open();
    const example = store.createChampionship('Example', { waits: true });
    await store.flushSave();
    const later = await open();
    // It is listed, but none is active: the restart doesn't pick it just because it is the one at
    // hand.
    expect([later.getChampionship(), Object.keys(later.getAllChampionships())]).toEqual([null, [example]]);
    later.selectChampionship(example);
    expect(later.getActiveChampionshipId()).toBe(example);
  });

  test('deleting the one in use brings none into use that nobody has chosen', async () => {
    const { open } = profile();
    const store = await open();
    const example = store.createChampionship('Example', { waits: true });
    const { config } = store.getAllChampionships()[example] as StoredChampionship;
    // Saving the waiting one must not bring it into use or end its waiting.
    store.saveChampionshipById(example, { config, rounds: [] });
    // Not active, but not waiting either, so it may follow when the active one is deleted.
    const season = store.createChampionship('Season', { isActive: false });
    const mistake = store.createChampionship('Mistake');
    await store.flushSave();
    const later = await open();
    const left = [mistake, season].map((id) => {
      later.deleteChampionship(id);
      return later.getActiveChampionshipId();
    });
    expect(left).toEqual([season, '']);
  });

  test('sheet tokens never lie in the file in clear text', async () => {
    const { open, settings } = profile();
    writeFileSync(
      settings,
      JSON.stringify({
        machineId: 'here',
        championshipSheetTokens: { a: 'plain-token' },
        defaultSheetToken: 'other',
      }),
    );
    const box = await keyStoreBox();
    // Opening and flushing is enough to replace the clear tokens by sealed ones; no setter runs.
    await (await open(box)).flushSave();
    expect(readFileSync(settings, 'utf8')).not.toMatch(/plain-token|"other"/);
    const store = await open(box);
    expect([store.getChampionshipSheetToken('a'), store.getDefaultSheetToken()]).toEqual([
      'plain-token',
      'other',
    ]);

    // Without a key store the new token works as long as this store lives, and the file gets
    // nothing of it. The sealed token of a can't be opened here but must survive the save.
    const withoutKey = await open(noKeyStore);
    withoutKey.setChampionshipSheetToken('b', 'for-now');
    await withoutKey.flushSave();
    expect(withoutKey.getChampionshipSheetToken('b')).toBe('for-now');
    expect(readFileSync(settings, 'utf8')).not.toContain('for-now');
    expect((await open(box)).getChampionshipSheetToken('a')).toBe('plain-token');
  });

  test('another league brings its own data, on disk before it answers', async () => {
    const { open, stored } = profile();
    const store = await open();
    store.createChampionship('Here');
    const here = store.getLeagueDataSlice();
    const there = { championships: {}, activeChampionshipId: '', championshipSheetTokens: {} };
    // The file is read right after the answer, without a flush: true means that the data is on
    // disk.
    expect(await store.replaceLeagueData('other-league', there)).toBe(true);
    expect(stored()).toMatchObject({ activeDataScope: 'other-league', championships: {} });
    expect(await store.replaceLeagueData('default', here)).toBe(true);
    expect(stored()).not.toHaveProperty('activeDataScope');
    expect(store.getChampionship()?.config.name).toBe('Here');
  });
});

test('publishing standings stays with its league and championship', async () => {
  const store = await profile().open();
  const ask = (leagueId: string | null, publishStandings: boolean) => {
    const { publishStandings: on, standingsChampionshipId } = store.setProfilesSettings({
      leagueId,
      publishStandings,
    });
    return [on, standingsChampionshipId];
  };
  expect(ask('one', true)).toEqual([false, null]);
  const first = store.createChampionship('First');
  expect(ask('one', true)).toEqual([true, first]);
  const second = store.createChampionship('Second');
  // Second is active now, but publishing stays with First, for which it was switched on.
  expect(ask('one', true)).toEqual([true, first]);
  // A change of league switches it off, even when the same request asks for it. Asking again ties
  // it to the championship active by then, Second.
  expect(ask('two', true)).toEqual([false, null]);
  expect(ask('two', true)).toEqual([true, second]);
});
