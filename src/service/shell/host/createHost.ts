import type { Log } from '../../lib/log.ts';
import { chromiumHost } from './chromiumHost.ts';
import type { DesktopHost } from './desktopHost.ts';
import { findBrowser } from './findBrowser.ts';
import { usableGpuMode } from './gpuMode.ts';
import { hiddenPages } from './hiddenPages.ts';
import { noHost } from './noHost.ts';

export interface HostOptions {
  /** The path that the operator chose, "" for none. */
  browser: string;
  /** False: no windows are wanted. */
  windows: boolean;
  sessionFolder: string;
  hiddenFolder: string;
  /** Of the local server, "http://127.0.0.1:7878". */
  origin: string;
  /** As chosen; what this system lacks counts as none. */
  gpuMode: string;
  gpuCrashTest?: boolean;
  /** So many made-up cameras in place of the machine's own. */
  fakeCameras?: number;
  log: Log;
}

/** The host that fits this machine, and what keeps it from showing windows. */
export function createHost(options: HostOptions): {
  host: DesktopHost;
  missing: 'browser' | 'display' | null;
} {
  const { origin, sessionFolder, gpuCrashTest = false, fakeCameras = 0, log } = options;
  const gpuMode = usableGpuMode(options.gpuMode).mode;
  const browser = findBrowser(options.browser);
  if (!browser) return { host: noHost(null), missing: 'browser' };
  const hidden = hiddenPages({ browser, folder: options.hiddenFolder, origin, fakeCameras });
  if (!options.windows) return { host: noHost(hidden), missing: null };
  if (!hasDisplay()) return { host: noHost(hidden), missing: 'display' };
  return {
    host: chromiumHost({ browser, sessionFolder, origin, gpuMode, gpuCrashTest, hidden, log }),
    missing: null,
  };
}

export function hasDisplay(env = process.env, platform = process.platform): boolean {
  return platform === 'win32' || platform === 'darwin' || !!env.DISPLAY || !!env.WAYLAND_DISPLAY;
}
