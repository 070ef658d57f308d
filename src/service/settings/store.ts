import { dirname } from 'node:path';
import type { SaveFailure } from '#common/domain/profileFaults.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Field } from '#common/domain/scene/section.ts';
import type { ProfilesSettings, Settings, SettingsRecovery } from '#common/domain/settings.ts';
import type { Log } from '../lib/log.ts';
import { type ChampionshipSettings, championshipSettings } from './championships.ts';
import type { SettingsCore } from './core.ts';
import { type DesignStore, openDesigns } from './designs.ts';
import { readSettings, settingsKeys, withSharedClasses } from './keys.ts';
import { nextProfiles } from './profiles.ts';
import { createSaver } from './saver.ts';
import type { SecretBox } from './secretBox.ts';
import { settingsFile } from './settingsFile.ts';
import { type SetupSettings, setupSettings } from './setups.ts';
import { type SimulatorLinkSettings, simulatorLinkSettings } from './simulatorLinks.ts';

/**
 * The operator's settings. Reads answer from memory; setters never throw, replace records instead of changing them
 * and are saved a moment later.
 */
export interface SettingsStore
  extends ChampionshipSettings,
    DesignStore,
    SetupSettings,
    SimulatorLinkSettings {
  get(): Settings;
  /** For settings without a rule of their own. Each value passes its key's check; a bad one changes nothing. */
  update(patch: Partial<Settings>): void;
  /** The same for the next start: nothing that runs until then changes the settings any more. Rejects when it can't be written. */
  restore(patch: Partial<Settings>): Promise<void>;

  setTheme(theme: Settings['theme']): void;
  setSeriesNames(names: Settings['seriesNames']): void;
  setClassNames(names: Settings['classNames']): void;
  setClassColors(colors: Settings['classColors']): void;
  setTrackCorners(corners: Settings['trackCorners']): void;
  setLeagueId(leagueId: number): void;
  setCarCompositeEnabled(on: boolean): void;
  /** Takes the hub's merged configuration as it is: a section that it lacks was removed. */
  replaceSceneConfig(sceneConfig: SceneConfig): void;

  getProfiles(): ProfilesSettings;
  /** Answers what was stored. */
  setProfilesSettings(profiles: unknown): ProfilesSettings;
  getYazrek(): Settings['yazrek'];
  setYazrekEnabled(on: boolean): void;
  setYazrekAddress(address: string): void;
  onAirNoticeDone(leagueId: string): boolean;
  markOnAirNoticeDone(leagueId: string): void;

  /** Resolves once everything pending is on disk or has failed; then read `lastWriteError`. */
  flushSave(): Promise<void>;
  lastWriteError(): string | null;
  /** Null once everything is on disk again. */
  saveFailure(): SaveFailure | null;
  recoveryNotice(): SettingsRecovery | null;
}

export interface SettingsOptions {
  settings: string;
  designs: string;
  secretBox: SecretBox;
  log: Log;
}

export async function openSettings(options: SettingsOptions): Promise<SettingsStore> {
  const { log, secretBox } = options;
  const saver = createSaver(log);
  const file = settingsFile(options.settings);
  const slow = setTimeout(() => log.warn('[settings] another program holds the file: waiting'), 2000);
  const { raw, recovery } = await file.load().finally(() => clearTimeout(slow));
  if (recovery) log.error(`[settings] ${describeRecovery(recovery)}`);
  let settings = readSettings({ sceneConfig: newProfileScene, ...raw });
  let isClosed = false;

  const core: SettingsCore = {
    get: () => settings,
    change(patch) {
      if (isClosed) return;
      settings = { ...settings, ...patch };
      // Keys of a newer version are written back, so that going back a version loses nothing.
      saver.save(options.settings, () => file.write({ ...raw, ...settings }));
    },
  };
  const update = (patch: Partial<Settings>) => core.change(checked(patch));
  // A new installation keeps the identity that it was just given.
  if (raw?.machineId !== settings.machineId || raw.lanAccessKey !== settings.lanAccessKey) core.change({});

  return {
    ...championshipSettings(core, secretBox, async () => {
      await saver.flush();
      return saver.lastError(options.settings) === null;
    }),
    ...setupSettings(core),
    ...simulatorLinkSettings(core, secretBox),
    ...(await openDesigns(options.designs, saver, log)),

    get: core.get,
    update,
    async restore(patch) {
      const before = settings;
      update(withSharedClasses(patch));
      // The show goes on for a moment, and would write its own scene over the one that is to come.
      isClosed = true;
      await saver.flush();
      const fault = saver.lastError(options.settings);
      if (fault === null) return;
      isClosed = false;
      core.change(before);
      throw new Error(fault);
    },
    setTheme: (theme) => update({ theme }),
    setSeriesNames: (seriesNames) => update({ seriesNames }),
    setClassNames: (classNames) => update({ classNames }),
    setClassColors: (classColors) => update({ classColors }),
    setTrackCorners: (trackCorners) => update({ trackCorners }),
    setLeagueId: (leagueId) => update({ leagueId }),
    setCarCompositeEnabled: (carCompositeEnabled) => update({ carCompositeEnabled }),
    replaceSceneConfig: (sceneConfig) => core.change({ sceneConfig }),

    getProfiles: () => settings.profiles,
    setProfilesSettings(asked) {
      core.change({ profiles: nextProfiles(settings.profiles, asked, settings.activeChampionshipId) });
      return settings.profiles;
    },
    getYazrek: () => settings.yazrek,
    setYazrekEnabled: (enabled) => update({ yazrek: { ...settings.yazrek, enabled } }),
    setYazrekAddress: (address) => update({ yazrek: { ...settings.yazrek, address } }),
    onAirNoticeDone: (leagueId) => settings.onAirNoticeDone.includes(leagueId),
    markOnAirNoticeDone(leagueId) {
      const others = settings.onAirNoticeDone.filter((done) => done !== leagueId);
      update({ onAirNoticeDone: [...others, leagueId] });
    },

    flushSave: saver.flush,
    lastWriteError: () => saver.lastError(),
    saveFailure() {
      const failed = saver.failure();
      return failed && { reason: reasonOf(failed.error), folder: dirname(failed.file) };
    },
    recoveryNotice: () => recovery,
  };
}

/** Errors of the file system begin with their code. */
function reasonOf(error: string): SaveFailure['reason'] {
  if (/^(ENOSPC|EDQUOT)\b/.test(error)) return 'full';
  return /^(EACCES|EPERM|EROFS|EBUSY)\b/.test(error) ? 'denied' : 'other';
}

function describeRecovery({ reason, backup, quarantined }: SettingsRecovery): string {
  const inUse = backup ? 'its backup is in use' : 'the defaults are in use';
  return `the settings file can't be read (${reason}): ${inUse}${quarantined ? `, and it is kept as ${quarantined}` : ''}`;
}

/** Drops the values that don't count. */
function checked(patch: Partial<Settings>): Partial<Settings> {
  const values = Object.entries(patch).flatMap(([key, value]) => {
    const field: Field<unknown> | undefined = settingsKeys[key as keyof Settings];
    const parsed = field?.parse(value);
    return parsed === undefined ? [] : [[key, parsed]];
  });
  return Object.fromEntries(values);
}
