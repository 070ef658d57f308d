import type { StoredChampionship } from '../../../common/domain/settings.ts';

/** What the data scope stores park and bring back when another league becomes active. */
export interface LeagueDataSlice {
  readonly championships: Readonly<Record<string, StoredChampionship>>;
  readonly activeChampionshipId: string;
  readonly championshipSheetTokens: Readonly<Record<string, string>>;
}

export interface ChampionshipSettings {
  getAllChampionships(): Readonly<Record<string, StoredChampionship>>;
  /** The active one. */
  getChampionship(): StoredChampionship | null;
  /** "" when there is none. */
  getActiveChampionshipId(): string;
  /** Stores a new object with the next revision. */
  saveChampionshipById(id: string, championship: Pick<StoredChampionship, 'config' | 'rounds'>): void;
  /** Answers the new id. */
  createChampionship(name: string): string;
  selectChampionship(id: string): void;
  /** "" when there is none. */
  getChampionshipSheetToken(id: string): string;
  setChampionshipSheetToken(id: string, token: string): void;

  /** The default scope's id when no other is active. */
  getActiveDataScope(): string;
  getLeagueDataSlice(): LeagueDataSlice;
  /** Makes the scope active with its data; true once that is on disk. */
  replaceLeagueData(scope: string, slice: LeagueDataSlice): Promise<boolean>;
}
