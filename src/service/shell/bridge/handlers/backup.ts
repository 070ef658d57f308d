/*
 * Saves the operator's configuration to one file, brings it back, and starts the wipes. An export
 * gathers settings, page layout, drivers and the leagues at rest into one JSON text and names the
 * leagues it could not read. A restore runs as a chain of steps, each adding its way back to a
 * list once it is done; a failure runs that list, and success ends in a restart. The wipes are
 * only arranged here and left to the next start.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { BackupBridge } from '#common/domain/bridge/maintenance.ts';
import { defaultDataScope, isDataScopeId } from '#common/domain/dataScope.ts';
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DataScopeStores } from '../../../document/store/createDataScopeStores.ts';
import { emptyLeagueData } from '../../../document/store/leagueChampionshipFile.ts';
import type { LeagueCopies } from '../../../document/store/leagueCopies.ts';
import type { RosterFile } from '../../../league/roster/rosterFile.ts';
import { portableSettings } from '../../../settings/portableSettings.ts';
import type { SettingsStore } from '../../../settings/store.ts';
import { readStorage } from '../../host/pageScripts.ts';
import type { WipeScope } from '../../wipe.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

/** Lets the answer reach the page first. */
const RESTART_DELAY_MS = 150;

interface BackupDeps {
  settings: Pick<
    SettingsStore,
    | 'get'
    | 'restore'
    | 'getActiveDataScope'
    | 'getLeagueDataSlice'
    | 'replaceLeagueData'
    | 'listSeriesProfiles'
  >;
  /** The driver list, which lies beside the settings. */
  roster(): Pick<RosterFile, 'readText' | 'replace' | 'isDamaged'> | undefined;
  leagues(): Pick<DataScopeStores, 'switchTo' | 'copies' | 'putBack'> | undefined;
  saveDiagnostics(): Promise<{ saved: string } | { error: string }>;
  wipeAtNextStart(scope: WipeScope): Promise<void>;
  /** Quits without a question, and starts again. */
  restart(): void;
}

export function registerBackup(bridge: BridgeServer, deps: BackupDeps): void {
  const restart = () => void wait(RESTART_DELAY_MS).then(deps.restart);
  // If the wipe can not be arranged, the page gets the error and nothing restarts.
  async function wipe(scope: WipeScope) {
    await deps.wipeAtNextStart(scope);
    restart();
  }

  bridge.register<BackupBridge>({
    async exportConfig(caller) {
      const window = await caller.window();
      // Only the layout keys go into the copy. `restoreConfig` takes no page storage among its
      // arguments.
      const stored = Object.entries(await window.evaluate(readStorage, null));
      const drivers = rosterOf(deps);
      // Null without a list. For a damaged one the key is left out below, so a restore finds no
      // text and leaves the present list alone; a blank text would clear it.
      const roster = drivers.readText();
      const { championships, tables, unreadable } = await leaguesOf(deps).copies();
      const config = {
        _format: 'qor-tv-config-v1',
        settings: portableSettings({ ...deps.settings.get() }),
        localStorage: Object.fromEntries(stored.filter(([key]) => isLayoutStorageKey(key))),
        // Blank when there is none: a list that has come since goes with the rest.
        ...(!drivers.isDamaged() && { roster: roster ?? '' }),
        ...(Object.keys(championships).length > 0 && { leagues: championships }),
        ...(Object.keys(tables).length > 0 && { tables }),
      };
      const saved = await window.saveFile({
        suggestedName: 'qor-tv-config.json',
        extensions: ['json'],
        description: 'QOR-TV',
        data: JSON.stringify(config, null, 2),
      });
      // An empty answer means that nothing was saved; then no league is reported as missing
      // either.
      if (!saved || unreadable.length === 0) return saved ?? {};
      const setups = deps.settings.listSeriesProfiles();
      // Leagues are known to the operator by the name in their setup; one that no setup uses keeps
      // its id.
      const nameOf = (scope: string) =>
        setups.find(({ league }) => league?.dataScope === scope)?.league?.name ?? scope;
      return { ...saved, missing: unreadable.map(nameOf) };
    },
    async restoreConfig(_caller, settings, roster, leagues, tables) {
      if (!isRecord(settings)) throw new Error('no settings');
      // Filtered on the way in as well as on the way out, since the copy comes from a page and may
      // hold more than belongs in it.
      const copy = portableSettings(settings);
      // Looked up before the first change, so that an unreachable list fails with nothing to undo.
      // Null means that the copy says nothing of drivers.
      const drivers = typeof roster === 'string' ? rosterOf(deps) : null;
      const driversBefore = drivers?.readText() ?? '';
      // Ways back, newest first. Each is added only after its step succeeded, so a step that fails
      // halfway has to leave its own part as it was.
      const goBack: (() => Promise<unknown>)[] = [];
      const putBack = async (copies: Partial<LeagueCopies>) => {
        goBack.unshift(await leaguesOf(deps).putBack(copies));
      };
      try {
        // First of all: a league with damaged ones couldn't be opened.
        if (isRecord(tables)) await putBack({ tables: tables as LeagueCopies['tables'] });
        goBack.unshift(await openLeagueOf(copy, deps));
        if (drivers) {
          await drivers.replace(asText(roster));
          goBack.unshift(() => drivers.replace(driversBefore));
        }
        if (isRecord(leagues)) await putBack({ championships: leagues as LeagueCopies['championships'] });
        // Last, because it adds no way back: a step after it that failed would leave the settings
        // changed.
        await deps.settings.restore(copy);
      } catch (error) {
        // Half a copy would be worse than none. A step that fails, too, keeps no other from going back.
        const steps = await Promise.allSettled(goBack.map((step) => step()));
        // Without failures on the way back the first error is thrown as it is; otherwise the texts
        // are joined, the first error in front.
        const failures = steps.flatMap((step) => (step.status === 'rejected' ? [String(step.reason)] : []));
        throw failures.length > 0 ? new Error([String(error), ...failures].join('; ')) : error;
      }
      restart();
    },
    saveDiagnostics: deps.saveDiagnostics,
    resetToFactory: () => wipe('settings'),
    wipeAllData: () => wipe('everything'),
  });
}

/** Without it the copy would lack the drivers, and nobody would know. */
function rosterOf({
  roster,
}: Pick<BackupDeps, 'roster'>): Pick<RosterFile, 'readText' | 'replace' | 'isDamaged'> {
  const file = roster();
  if (!file) throw new Error('the driver list can not be reached');
  return file;
}

function leaguesOf({ leagues }: Pick<BackupDeps, 'leagues'>) {
  const stores = leagues();
  if (!stores) throw new Error('the leagues can not be reached');
  return stores;
}

/** The settings have the championships of one league. They take no other's place. Answers how to go back. */
async function openLeagueOf(copy: Partial<Settings>, deps: BackupDeps): Promise<() => Promise<unknown>> {
  const { settings } = deps;
  // A copy with a missing or unusable id counts as one of the default league.
  const scope = isDataScopeId(copy.activeDataScope) ? copy.activeDataScope : defaultDataScope;
  const before = settings.getActiveDataScope();
  // Without championships in the copy, or with the right league already in use, nothing is at risk
  // and the way back does nothing.
  if (!copy.championships || scope === before) return async () => {};
  // Kept for the way back too: with no championships in use, the old league is set again from this
  // slice rather than opened.
  const slice = settings.getLeagueDataSlice();
  if (Object.keys(slice.championships).length === 0) {
    // As after a reset: to put them away would delete those that the league has on disk.
    await settings.replaceLeagueData(scope, emptyLeagueData);
    return () => settings.replaceLeagueData(before, slice);
  }
  const open = async (league: string) => {
    const answer = await leaguesOf(deps).switchTo(league);
    // `switchTo` answers a refusal instead of throwing. Thrown here, it stops the restore and sets
    // off the way back.
    if (!answer.ok) throw new Error(answer.error);
  };
  await open(scope);
  return () => open(before);
}
