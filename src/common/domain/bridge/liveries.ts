// Car pictures and the paints that a league shares.
import type { Subscribe } from './bridgeTypes.ts';

export interface LiveryBridge {
  getLiveryStatus(): Promise<{ total: number; found: number; paintsDir: string | null; link: string | null }>;
  refreshCarImages(): Promise<{ cleared: number } | { error: string }>;
  getCarComposite(): Promise<CarComposite>;
  setCarComposite(on: boolean): Promise<CarComposite>;
  liverySyncGetStatus(): Promise<LiverySyncStatus>;
  onLiverySyncStatus: Subscribe<LiverySyncStatus>;
  liverySyncSetEnabled(on: boolean): Promise<LiverySyncStatus>;
  liverySyncNow(): Promise<LiverySyncAnswer>;
  /** Puts the operator's own paints of that car back. */
  liverySyncRestore(carPath: string): Promise<LiverySyncAnswer>;
  liveryReloadPaints(): Promise<LiverySyncAnswer>;
}

export interface CarComposite {
  setting: boolean;
  override: boolean | null;
  receiver: boolean;
}

export interface LiverySyncAnswer {
  ok: boolean;
  status: LiverySyncStatus;
  error?: string;
}

export interface LiverySyncStatus {
  enabled: boolean;
  syncing: boolean;
  /** Why nothing is being written; null when the last run went through. */
  block:
    | 'off'
    | 'notSignedIn'
    | 'noIracingFolder'
    | 'mockNoPaintDir'
    | 'sessionLoading'
    | 'tradingPaints'
    | 'offline'
    | 'error'
    | null;
  error: string | null;
  lastSyncAt: string | null;
  paintsDir: string | null;
  /** Files changed while the simulator was connected. */
  reloadSuggested: boolean;
  canReload: boolean;
  cars: LiveryCarStatus[];
}

export interface LiveryCarStatus {
  leagueId: string;
  leagueName: string;
  carPath: string;
  carName: string;
  rosterCount: number;
  approvedCount: number;
  missingCount: number;
  /** What a car without a paint shows. */
  noPaint: 'base' | 'default';
  written: number;
  removed: number;
  backedUp: number;
  backupCount: number;
  lastSyncAt: string | null;
  problem: string | null;
  warnings: string[];
}
