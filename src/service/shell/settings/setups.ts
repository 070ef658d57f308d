import type { LoadedSetup, SeriesProfile } from '../../../common/domain/settings.ts';

export interface SetupSettings {
  listSeriesProfiles(): SeriesProfile[];
  getSeriesProfile(name: string): SeriesProfile | null;
  /** Stores it under its trimmed name, in place of one with that name. A blank name stores nothing. */
  saveSeriesProfile(profile: unknown): void;
  /** Takes its bindings along. */
  deleteSeriesProfile(name: string): void;
  /** Series id → profile name. */
  getSeriesBindings(): Readonly<Record<string, string>>;
  setSeriesBinding(seriesId: number, name: string | null): void;
  /** Simulator league id → profile name. */
  getLeagueBindings(): Readonly<Record<string, string>>;
  setLeagueBinding(leagueId: number, name: string | null): void;
  getLoadedSetup(): LoadedSetup | null;
  setLoadedSetup(setup: LoadedSetup | null): void;
}
