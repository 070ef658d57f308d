/*
 * Tests saving a copy of the configuration and restoring it, with real settings, league and roster
 * stores in a temporary folder. Each test opens a profile, calls the registered handlers directly
 * as a page would, and looks at the stores or at the files beneath them. Failures are brought
 * about by spies that reject, by half-written files or by taking the roster away, to show that a
 * failed restore goes back to where it began.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { tempFolder } from '../../../../../tests/setup/tempFolder.ts';
import { createDataScopeStores } from '../../../document/store/createDataScopeStores.ts';
import { openRosterFile } from '../../../league/roster/rosterFile.ts';
import { openSettings } from '../../../settings/store.ts';
import type { BridgeServer } from '../server.ts';
import { registerBackup } from './backup.ts';

const quiet = () => {};

/**
 * Opens one profile in a folder of its own, so two of them act as two machines. The key box here
 * can neither encrypt nor decrypt.
 */
async function openProfile() {
  const folder = tempFolder();
  const settings = await openSettings({
    settings: join(folder, 'settings.json'),
    designs: join(folder, 'designs'),
    secretBox: { available: () => false, encrypt: () => null, decrypt: () => null },
    log: { debug: quiet, info: quiet, warn: quiet, error: quiet },
  });
  // Stands in for the bridge: `register` only gathers the handlers here, and the tests call them
  // by name with a caller in front.
  const calls: Record<string, (caller: object, ...args: unknown[]) => unknown> = {};
  const bridge = { register: (handlers: object) => Object.assign(calls, handlers) };
  const restart = vi.fn();
  const leagues = await createDataScopeStores({
    folder: join(folder, 'league-data'),
    settings,
    documents: () => [],
    warn: quiet,
    log: { warn: quiet, error: quiet },
  });
  const roster = await openRosterFile({ path: join(folder, 'roster.csv'), log: { warn: quiet } });
  // The handlers look the roster up through this object at each call, so a test can take it away
  // after they are registered.
  const links: { roster?: typeof roster } = { roster };
  const deps = { settings, restart, leagues: () => leagues, roster: () => links.roster };
  registerBackup(bridge as unknown as BridgeServer, deps as never);
  return { settings, calls, restart, leagues, folder, roster, links };
}

test('a copy brings back all that a reset deletes, but no keys and not the identity of the machine', async () => {
  const before = await openProfile();
  const { settings } = before;
  settings.setTheme({ ...defaultThemeState, colors: { accent: '#123456' } });
  settings.update({ classColors: { 7: '#ff0000' }, startMaximized: true, defaultSheetToken: 'secret' });
  settings.saveSeriesProfile({
    name: 'Cup',
    savedAt: '',
    theme: defaultThemeState,
    sceneConfig: settings.get().sceneConfig,
    localStorage: {},
  });
  // Gives the copy a league that is not in use. Its championships have to travel in `leagues`,
  // since the settings carry those of the active league.
  await before.leagues.switchTo('other');
  settings.createChampionship('Other season');
  await before.leagues.switchTo('default');
  settings.createChampionship('Season');
  const table = { id: 'cd-t', name: 'Sponsors', scope: 'driver', fields: [], rows: {} };
  const { customData } = before.leagues;
  const expectedRevision = customData.live()?.revision;
  expect(await customData.apply({ type: 'stage', expectedRevision, collections: [table] })).toMatchObject({
    ok: true,
  });
  const drivers = 'custId,displayName\n7,Ada Driver\n';
  await before.roster.replace(drivers);
  let file = '';
  // As much of a page's window as the export uses: an empty storage, and a save that keeps the
  // text instead of writing a file.
  const window = {
    evaluate: async () => ({}),
    saveFile: async ({ data }: { data: string }) => {
      file = data;
      return { saved: 'copy.json' };
    },
  };
  await before.calls.exportConfig?.({ window: async () => window });

  const after = await openProfile();
  await after.leagues.switchTo('other');
  // Put into the same league that the copy also fills, to see below that neither championship
  // pushes out the other.
  after.settings.createChampionship('Of another league');
  // Taken before the restore: these two have to stay those of the second machine.
  const { machineId, lanAccessKey } = after.settings.get();
  const copy = JSON.parse(file);
  await after.calls.restoreConfig?.({}, copy.settings, copy.roster, copy.leagues, copy.tables);
  expect(after.roster.readText()).toBe(drivers);
  expect((await after.leagues.copies()).tables).toMatchObject({ default: { draft: [table] } });
  // The show is still on.
  after.settings.replaceSceneConfig({ ...settings.get().sceneConfig, language: 'de' });
  // Together with the language above, a change made between the restore and the restart. The
  // comparison below holds only if neither shows up in the restored settings.
  after.settings.createChampionship('Too late');
  const { windows, defaultSheetToken, ...restored } = after.settings.get();
  expect(defaultSheetToken).toBe('');
  expect(restored).toMatchObject({ machineId, lanAccessKey });
  // Window places and the sheet token are left out of the comparison, and the machine's own two
  // values are put in place of those of the first.
  const { windows: _, defaultSheetToken: __, ...wanted } = settings.get();
  expect(restored).toEqual({ ...wanted, machineId, lanAccessKey });
  // The restart follows the answer after a short delay, so it has to be waited for.
  await vi.waitFor(() => expect(after.restart).toHaveBeenCalledOnce());
  // Read from disk, since this league is not the one in use after the restore.
  const other = join(after.folder, 'league-data', 'championship-data.other.json');
  for (const name of ['Of another league', 'Other season'])
    expect(readFileSync(other, 'utf8')).toContain(name);
});

// With no list the copy holds a blank text, not a missing one. Being a text, it still replaces the
// list that was added after the export.
test('a copy without a driver list takes away the one that has come since', async () => {
  const { calls, roster } = await openProfile();
  let file = '';
  const saveFile = async ({ data }: { data: string }) => {
    file = data;
    return { saved: 'copy.json' };
  };
  await calls.exportConfig?.({ window: async () => ({ evaluate: async () => ({}), saveFile }) });
  await roster.replace('custId,displayName\n7,Ada Driver\n');
  const copy = JSON.parse(file);
  await calls.restoreConfig?.({}, copy.settings, copy.roster);
  expect(roster.readText()).toBeNull();
});

test('a league whose file is damaged keeps no copy from being saved, and is named', async () => {
  const { settings, calls, leagues, folder } = await openProfile();
  for (const scope of ['whole', 'torn']) {
    await leagues.switchTo(scope);
    settings.createChampionship(`Season of ${scope}`);
  }
  await leagues.switchTo('default');
  // By now the default league is in use, so this damages the file of one at rest, which the export
  // has to read from disk.
  writeFileSync(join(folder, 'league-data', 'championship-data.torn.json'), '{"half');
  let file = '';
  const window = {
    evaluate: async () => ({}),
    saveFile: async ({ data }: { data: string }) => {
      file = data;
      return { saved: 'copy.json' };
    },
  };
  const answer = await calls.exportConfig?.({ window: async () => window });
  // No setup names this league, so its id is told instead.
  expect(answer).toEqual({ saved: 'copy.json', missing: ['torn'] });
  expect(Object.keys(JSON.parse(file).leagues)).toEqual(['whole']);
});

// The copy names no league, which means the default one. As "other" is in use and has a
// championship, the restore first switches, and has to switch back once a later step fails.
test.each(['settings', 'roster', 'no roster'])('a copy that fails (%s) changes nothing', async (fault) => {
  const { settings, calls, restart, leagues, roster, links } = await openProfile();
  await leagues.switchTo('other');
  settings.createChampionship('Of another league');
  await roster.replace('custId,displayName\n7,Ada Driver\n');
  const state = () => [leagues.active(), settings.getLeagueDataSlice().championships, roster.readText()];
  const before = state();
  // Restoring the settings is the last step, so by then both the league and the drivers have to go
  // back.
  if (fault === 'settings') vi.spyOn(settings, 'restore').mockRejectedValue(new Error('ENOSPC'));
  // Set only after the list above is stored, so that it hits the restore alone.
  if (fault === 'roster') vi.spyOn(roster, 'replace').mockRejectedValue(new Error('ENOSPC'));
  // Fails before the first step, when there is nothing to undo yet.
  if (fault === 'no roster') links.roster = undefined as never;
  const restored = calls.restoreConfig?.({}, { championships: {} }, 'custId,displayName\n8,Bo Driver\n');
  await expect(restored).rejects.toThrow();
  expect(state()).toEqual(before);
  // The restart is only set going after a restore that went through.
  expect(restart).not.toHaveBeenCalled();
});

test('a driver list that can not be put back keeps no league from coming back', async () => {
  const { settings, calls, leagues, roster } = await openProfile();
  await leagues.switchTo('other');
  settings.createChampionship('Of another league');
  const before = [leagues.active(), settings.getLeagueDataSlice().championships];
  vi.spyOn(settings, 'restore').mockRejectedValue(new Error('ENOSPC'));
  // The first call puts the new drivers in, the second is the way back. So one failure sets off
  // the undoing and another happens within it.
  vi.spyOn(roster, 'replace').mockResolvedValueOnce(1).mockRejectedValueOnce(new Error('EBUSY'));
  const restored = calls.restoreConfig?.({}, { championships: {} }, 'custId,displayName\n8,Bo Driver\n');
  // Both reasons reach the page in one message, the one that started it first.
  await expect(restored).rejects.toThrow(/ENOSPC.*EBUSY/);
  expect([leagues.active(), settings.getLeagueDataSlice().championships]).toEqual(before);
});

test('a copy brings back the damaged tables of the league that was in use', async () => {
  const { settings, calls, leagues, folder } = await openProfile();
  await leagues.switchTo('other');
  settings.createChampionship('Of another league');
  const table = { id: 'cd-t', name: 'Sponsors', scope: 'driver', fields: [], rows: {} };
  const live = { revision: 1, collections: [table] };
  const tables = { cup: { schemaVersion: 4, revision: 1, draft: [table], live, previous: null } };
  // The damaged tables belong to the very league that the copy opens, so they have to be replaced
  // before the switch.
  writeFileSync(join(folder, 'league-data', 'custom-data.cup.json'), '{"half');
  // Without a roster and leagues, those two steps are skipped; only the tables, the switch and the
  // settings are left.
  await calls.restoreConfig?.(
    {},
    { activeDataScope: 'cup', championships: {} },
    undefined,
    undefined,
    tables,
  );
  expect(leagues.active()).toBe('cup');
  expect((await leagues.copies()).tables).toMatchObject({ cup: { draft: [table] } });
});
