import type { ProfilesSettings, Settings, SettingsRecovery } from '../../../common/domain/settings.ts';
import type { ChampionshipSettings } from './championships.ts';
import type { DesignStore } from './designs.ts';
import type { SetupSettings } from './setups.ts';

/**
 * The operator's settings. Reads answer from memory; setters never throw, replace records instead of changing them
 * and are saved a moment later.
 */
export interface SettingsStore extends ChampionshipSettings, DesignStore, SetupSettings {
  get(): Settings;
  /** For settings without a rule of their own: each value passes its key's check, a bad one changes nothing. */
  update(patch: Partial<Settings>): void;

  setTheme(theme: Settings['theme']): void;
  setSeriesNames(names: Settings['seriesNames']): void;
  setClassNames(names: Settings['classNames']): void;
  setClassColors(colors: Settings['classColors']): void;
  setTrackCorners(corners: Settings['trackCorners']): void;
  setLeagueId(leagueId: number): void;
  setCarCompositeEnabled(on: boolean): void;
  /** Merges: a part that the given record lacks stays as it is. */
  replaceSceneConfig(config: unknown): void;

  getProfiles(): ProfilesSettings;
  /** Answers what was stored. */
  setProfilesSettings(profiles: unknown): ProfilesSettings;
  getYazrek(): Settings['yazrek'];
  setYazrekEnabled(on: boolean): void;
  onAirNoticeDone(leagueId: string): boolean;
  markOnAirNoticeDone(leagueId: string): void;

  /** Resolves once everything pending is on disk or has failed; then read `lastWriteError`. */
  flushSave(): Promise<void>;
  lastWriteError(): string | null;
  recoveryNotice(): SettingsRecovery | null;
}
