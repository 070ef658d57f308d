// The record that each window is born with, before its own scripts run.

/** What the program that shows the windows can do; pages hide the controls of what it can't. */
export interface HostCapabilities {
  alwaysOnTop: boolean;
  clickThrough: boolean;
  transparentWindows: boolean;
  tray: boolean;
  webView: boolean;
  selfUpdate: boolean;
}

export type WindowKind = 'control' | 'panel' | 'preview' | 'timing' | 'commentator' | 'help' | 'capture';

export interface WindowInit {
  /** Opens the bridge; valid until the window closes. */
  token: string;
  kind: WindowKind;
  title: string;
  appVersion: string;
  capabilities: HostCapabilities;
  /** Channels of the operations and events that this installation offers. */
  operations: readonly string[];
}

/** The global under which the page finds its record. */
export const WINDOW_INIT_KEY = '__qorWindowInit';
