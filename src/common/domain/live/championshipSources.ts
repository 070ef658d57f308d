// Where the championship on air comes from, and what it last gave or took.
import type { RosterExportOutcome } from '../bridge/championships.ts';

/** "stale": the last good answer is shown, and a new one is overdue. */
export type SourceState = 'syncing' | 'ready' | 'stale' | 'error';

/** A spreadsheet. Times are wall clock, milliseconds. */
export interface SheetSource {
  state: SourceState;
  lastSuccessAt?: number;
  lastPush?: SheetPush;
  lastRosterExport?: RosterExportOutcome;
}

/** A finish on its way into the sheet. */
export interface SheetPush {
  result: 'pushed' | 'skipped' | 'failed';
  trigger: 'auto' | 'manual';
  roundKey: string;
  at: number;
  /** Rows that were written. */
  appended?: number;
  reason?: { code: string; onRoster?: number; finishers?: number; rosterDrivers?: number };
}

/** A season that a league keeps on its hosted backend. */
export interface CloudSource {
  state: SourceState;
  lastSuccessAt?: number;
  seasonName?: string;
  standingsVersion: number | null;
  /** The season follows rules that this version doesn't know. */
  appUpdateNeeded?: true;
  /** The league has taken the season back: it goes when the session ends. */
  withdrawn?: true;
  error?: string;
  lastSubmit?: Record<string, unknown>;
}

/** The race of the season's event that is being scored. */
export interface LiveRace {
  round: string;
  session: string;
  /** The event has several that it could be: the operator has to say which. */
  needsPick: boolean;
}
