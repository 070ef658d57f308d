// Shows the windows with the machine's own Chrome, Edge or Chromium, on a profile of their own.
import type { GpuMode } from '#common/domain/bridge/maintenance.ts';
import { type HostCapabilities, WINDOW_INIT_KEY } from '#common/domain/bridge/windowInit.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Log } from '../../lib/log.ts';
import { type AppBrowser, startAppBrowser } from './appBrowser.ts';
import { chromiumWindow } from './chromiumWindow.ts';
import type { DesktopHost, GpuInfo, HostWindow, WindowSpec } from './desktopHost.ts';
import type { HiddenPages } from './hiddenPages.ts';
import { isWebAddress, openExternal } from './openExternal.ts';
import { giveBirth, HOLD_KEY } from './pageScripts.ts';

export interface ChromiumHostOptions {
  browser: string;
  /** The browser's profile for the windows. */
  sessionFolder: string;
  /** Of the local server, "http://127.0.0.1:7878". */
  origin: string;
  gpuMode: GpuMode;
  /** Crashes the process that draws the pages, once, to see what a show makes of it. */
  gpuCrashTest: boolean;
  hidden: HiddenPages;
  log: Log;
}

export const NO_CAPABILITIES: HostCapabilities = {
  alwaysOnTop: false,
  clickThrough: false,
  transparentWindows: false,
  tray: false,
  webView: false,
  selfUpdate: false,
};

const GPU_CRASH_AFTER_MS = 10_000;

/** Starts the browser on an empty page at once, so that the first window is quick. */
export function chromiumHost(options: ChromiumHostOptions): DesktopHost {
  const { origin, hidden, log } = options;
  const empty = listeners<void>();
  // Holds the promise, not the browser, so that windows opened at the same time share one launch.
  // It is null again after the browser ended or failed to start, and the next call then launches
  // anew.
  let running: Promise<AppBrowser> | null = null;
  let closing = false;
  // Length of the last failure's text. A reason of equal length is taken for the same one and left
  // out of the log.
  let saidLength = 0;
  const windows = new Set<HostWindow>();

  async function launch(): Promise<AppBrowser> {
    try {
      const started = await startAppBrowser(options);
      started.context.on('close', () => {
        running = null;
      });
      return started;
    } catch (error) {
      // The await above makes sure that start has stored the promise by now, so the failed one is
      // what gets cleared.
      running = null;
      const reason = String(error);
      // Its last words are long, and the same at each try.
      const isNews = reason.length !== saidLength;
      saidLength = reason.length;
      log.error('[windows] the browser did not start', {
        browser: options.browser,
        ...(isNews && { error: reason }),
      });
      throw new Error('the browser did not start');
    }
  }

  async function start(): Promise<AppBrowser> {
    // Stands before the launch, so that a late request can't bring the browser back during the
    // close.
    if (closing) throw new Error('the windows are closing');
    running ??= launch();
    return running;
  }
  // The failure is already logged in launch, and the next window tries again; here it must only
  // not go unhandled.
  start().catch(() => {});
  // The timer is unreferenced, so it doesn't keep the service alive.
  if (options.gpuCrashTest) setTimeout(() => void crashGpu(), GPU_CRASH_AFTER_MS).unref();

  async function open(spec: WindowSpec): Promise<HostWindow> {
    const current = await start();
    const page = await current.blankPage();
    const birth = { origin, title: spec.title, initKey: WINDOW_INIT_KEY, init: spec.init, holdKey: HOLD_KEY };
    // Has to be added before the page is sent to its address, since an init script runs only in
    // documents loaded after it, ahead of their own scripts.
    await page.addInitScript(giveBirth, birth);
    const window = await chromiumWindow({
      page,
      origin,
      ended: current.endOf(page),
      openExternal: (url) => void (isWebAddress(url) && openExternal(url)),
    });
    windows.add(window);
    window.onClosed(() => {
      windows.delete(window);
      // After all other listeners of this window.
      if (windows.size === 0 && !closing) queueMicrotask(() => empty.emit());
    });
    // A crashed window leaves the set without reporting that it is empty, so a crash by itself
    // doesn't end the service through onEmpty.
    window.onCrashed(() => windows.delete(window));
    await window.setBounds(spec.bounds);
    // Waits only until the navigation is committed, not until the page has loaded.
    await page.goto(`${origin}/#${spec.route}`, { waitUntil: 'commit' });
    return window;
  }

  async function crashGpu() {
    const { context } = await start();
    const session = await context.browser()?.newBrowserCDPSession();
    await session?.send('Browser.crashGpuProcess');
    await session?.detach();
  }

  // Null means that the browser gave no session. An empty adapter name also becomes null, and only
  // the exact state "disabled_software" counts as software fallback.
  async function gpuInfo(): Promise<GpuInfo | null> {
    const { context } = await start();
    const session = await context.browser()?.newBrowserCDPSession();
    if (!session) return null;
    const { gpu } = await session.send('SystemInfo.getInfo');
    await session.detach();
    const features = gpu.featureStatus as Record<string, string> | undefined;
    return {
      adapter: gpu.devices[0]?.deviceString || null,
      softwareFallback: features?.gpu_compositing === 'disabled_software',
    };
  }

  async function clearCache() {
    const { context } = await start();
    // The command needs some page's session, and any will do as they share one profile. Without a
    // page the call ends without clearing.
    const page = context.pages()[0];
    if (!page) return;
    const session = await context.newCDPSession(page);
    await session.send('Network.clearBrowserCache');
    await session.detach();
  }

  return {
    capabilities: NO_CAPABILITIES,
    open,
    openHidden: hidden.open,
    gpuInfo,
    endVideoCapture: hidden.endVideoCapture,
    clearCache,
    openExternal,
    async close() {
      // Set first: start refuses from now on, and windows closing from here no longer report an
      // empty host, which would ask for another quit.
      closing = true;
      // Waits for a launch still under way, so that its browser is closed too. A launch that
      // failed leaves only the hidden pages to close.
      const current = await running?.catch(() => null);
      await Promise.all([current?.close(), hidden.close()]);
    },
    onEmpty: empty.subscribe,
  };
}
