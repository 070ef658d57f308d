// Saved set-ups of leagues and series, and the scopes of league data.
import type { LoadedSetup, SeriesProfile } from '../settings.ts';

export interface SetupBridge {
  listSeriesProfiles(): Promise<{ name: string; savedAt: string }[]>;
  getSeriesProfile(name: string): Promise<SeriesProfile | null>;
  /** This and all that follows rejects when it can't be written. */
  saveSeriesProfile(profile: SeriesProfile): Promise<void>;
  deleteSeriesProfile(name: string): Promise<void>;
  /** Series id → name of the set-up. */
  getSeriesBindings(): Promise<Record<string, string>>;
  /** Simulator league id → name of the set-up. */
  getLeagueBindings(): Promise<Record<string, string>>;
  /** Null removes the binding. */
  setSeriesBinding(seriesId: string, name: string | null): Promise<void>;
  setLeagueBinding(leagueId: string, name: string | null): Promise<void>;
  getLoadedSetup(): Promise<LoadedSetup | null>;
  setLoadedSetup(setup: LoadedSetup | null): Promise<void>;
  exportSeriesProfileBundle(name: string, options: { includeCameraIds: boolean }): Promise<SetupFileAnswer>;
  importSeriesProfileBundle(): Promise<SetupFileAnswer>;
  activeDataScope(): Promise<string>;
  dataScopeList(): Promise<string[]>;
  /** The scope that holds the championship; null when none does. */
  dataScopeOfChampionship(id: string): Promise<string | null>;
  /** The scope for a set-up of no league, null when none can be had. `championshipId`: what it shows; "" for none. */
  dataScopeWithoutLeague(championshipId: string): Promise<string | null>;
  dataScopeCopy(from: string, to: string): Promise<DataScopeCopied>;
  setActiveDataScope(scope: string): Promise<DataScopeAnswer>;
}

export type SetupFileAnswer =
  | { ok: true; name: string; assets: number; skipped: number }
  | { ok: false; canceled: true }
  | { ok: false; error: string };
interface DataScopeRefused {
  ok: false;
  error: 'invalid_scope' | 'scope_in_use' | 'scope_unreadable' | 'disk_write_failed';
}
export type DataScopeAnswer = { ok: true; scope: string; saved?: boolean } | DataScopeRefused;
/** Each championship's id with that of its copy. */
export type DataScopeCopied =
  { ok: true; scope: string; championshipIds: Readonly<Record<string, string>> } | DataScopeRefused;
