// Championships kept here, and the sheets and seasons they are linked to.
import type { CapturedFinishRow } from '../../league/points/liveRound.ts';
import type { RosterSheetPlan } from '../../league/points/rosterSheetPlan.ts';
import type { StoredChampionship } from '../settings.ts';

export interface ChampionshipBridge {
  listChampionships(): Promise<{ id: string; name: string }[]>;
  getAllChampionships(): Promise<Record<string, StoredChampionship>>;
  /** "" when none is active. */
  getActiveChampionshipId(): Promise<string>;
  /** The active one. */
  getChampionship(): Promise<EditedChampionship | null>;
  /** Refuses a copy that somebody else has saved over; rejects when it can't be written. */
  saveChampionship(edited: EditedChampionship): Promise<ChampionshipSaved>;
  /** Answers the new one's id. It is the active one from then on, unless it `waits` until somebody chooses it. */
  createChampionship(name: string, how?: { readonly waits: boolean }): Promise<string>;
  selectChampionship(id: string): Promise<void>;
  deleteChampionship(id: string): Promise<void>;
  getPendingCapture(): Promise<PendingCapture | null>;
  /** Only the one that the operator has seen: meanwhile another may wait in its place. */
  clearPendingCapture(roundId: string): Promise<void>;
  hasChampionshipSheetToken(id: string): Promise<boolean>;
  /** An empty text removes it. No page ever gets a stored token. */
  setChampionshipSheetToken(id: string, token: string): Promise<void>;
  testChampionshipSheet(
    url: string,
    token: string,
    tabPrefix?: string,
  ): Promise<Attempt<{ name: string; drivers: number; rounds: number }>>;
  syncChampionshipSheet(id: string): Promise<Attempt<{ changed: boolean; drivers: number; rounds: number }>>;
  pushChampionshipSheetNow(id: string): Promise<Attempt<{ appended: number }>>;
  /** Without a password the one that is stored for the address serves. */
  importChampionshipWorkbook(
    url: string,
    token?: string,
  ): Promise<
    Attempt<{
      created: number;
      updated: number;
      championships: { name: string; drivers: number; rounds: number }[];
    }>
  >;
  syncCloudChampionship(id: string): Promise<Attempt<{ changed: boolean; standingsVersion: number | null }>>;
  previewRosterExport(id: string): Promise<RosterExportPreview>;
  /** Writes the plan with this fingerprint, when it still fits. */
  writeRosterExport(id: string, fingerprint: string): Promise<RosterExportOutcome>;
}

export type Attempt<T> = ({ ok: true } & T) | { ok: false; error: string };

export interface EditedChampionship extends StoredChampionship {
  readonly id: string;
}
export type ChampionshipSaved =
  { ok: true; revision: number } | { ok: false; error: 'conflict' | 'NOT_FOUND' };

export interface PendingCapture {
  /** For the round that is made of it: the race may still be on, and counts once. */
  roundId: string;
  label: string;
  rows: CapturedFinishRow[];
}

export type RosterExportPreview =
  { ok: true; seasonName: string; plan: RosterSheetPlan } | { ok: false; reason: string; detail?: string };
export interface RosterExportOutcome {
  at: number;
  seasonId: string;
  result: 'written' | 'nothing' | 'stale' | 'script-outdated' | 'failed';
  added: number;
  changed: number;
  reason?: string;
}
