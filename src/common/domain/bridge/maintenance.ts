// Graphics backend, updates, backup and the system-wide hotkeys.
import type { Subscribe } from './bridgeTypes.ts';

export interface GraphicsBridge {
  getGpuMode(): Promise<GpuState>;
  setGpuMode(mode: string): Promise<GpuState>;
  /** Rejects without a browser. */
  getGpuRenderer(): Promise<{ adapter: string | null; softwareFallback: boolean }>;
  restartForGpuMode(): Promise<void>;
}

export type GpuMode = 'default' | 'd3d11on12' | 'gl' | 'off';
export interface GpuState {
  mode: GpuMode;
  activeMode: GpuMode;
  direct3d: boolean;
  /** The environment fixes the mode. */
  envForced: boolean;
  restartPending: boolean;
  canRestart: boolean;
  adjusted?: 'd3d9-removed' | 'not-windows';
}

export interface UpdateBridge {
  getUpdateStatus(): Promise<UpdateStatus>;
  onUpdateStatus: Subscribe<UpdateStatus>;
  checkForUpdates(): Promise<void>;
  installUpdate(): Promise<void>;
  openDownloadPage(): Promise<void>;
}

export interface UpdateStatus {
  updateAvailable: boolean;
  version: string | null;
  /** A broadcast or a simulator session is running. */
  inSession: boolean;
  releaseNotes: string | null;
  mandatory: boolean;
  downloadState: 'idle' | 'unsupported' | 'checking' | 'downloading' | 'error';
  canInstall: boolean;
  publishedAt: string | null;
}

export interface BackupBridge {
  /**
   * Without `saved` the operator cancelled; rejects when the file can't be written. `missing` names the leagues whose
   * championships or tables can't be read: the copy lacks them.
   */
  exportConfig(): Promise<{ saved?: string; missing?: readonly string[] }>;
  /**
   * Takes the settings of such a file, and starts the program again with them. Without a `roster` the driver list stays,
   * with a blank one it goes. `leagues`: the championships of those that weren't in use. `tables`: the operator's own, of
   * all leagues; without them those that are there stay.
   */
  restoreConfig(settings: object, roster?: string, leagues?: object, tables?: object): Promise<void>;
  saveDiagnostics(): Promise<{ saved: string } | { error: string }>;
  resetToFactory(): Promise<void>;
  wipeAllData(): Promise<void>;
}

export interface HotkeyBridge {
  getGlobalHotkeyStatus(): Promise<HotkeyStatus>;
  onGlobalHotkeyStatus: Subscribe<HotkeyStatus>;
  /** The command whose system-wide chord was pressed. */
  onGlobalHotkeyFired: Subscribe<string>;
  setGlobalHotkeysSuspended(on: boolean): Promise<void>;
}

export interface HotkeyStatus {
  /** Ids of the commands whose chord could not be registered. */
  failed: string[];
}
