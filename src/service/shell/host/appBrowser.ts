// The browser process behind the app windows, and how a window comes into being in it.
import { spawn } from 'node:child_process';
import type { BrowserContext, Page } from 'playwright-core';
import type { GpuMode } from '#common/domain/bridge/maintenance.ts';
import { listeners } from '#common/lib/listeners.ts';
import { quietProfile } from './quietProfile.ts';

const GPU_ARGUMENTS: Record<GpuMode, readonly string[]> = {
  default: [],
  d3d11on12: ['--use-angle=d3d11on12'],
  gl: ['--use-angle=gl'],
  off: ['--disable-gpu'],
};
/** A slow disk can take this long to open a window; a handed-over start that failed never answers. */
const OPEN_TIMEOUT_MS = 20_000;

/** Else the driver ends the whole service at the first stop signal, before anything is saved. */
export const LEAVE_SIGNALS = { handleSIGINT: false, handleSIGTERM: false, handleSIGHUP: false };

export interface AppBrowser {
  context: BrowserContext;
  /** A window without content. */
  blankPage(): Promise<Page>;
  /** Resolves when the page was closed, rejects when the browser died under it. */
  endOf(page: Page): Promise<void>;
  close(): Promise<void>;
}

export async function startAppBrowser(options: {
  browser: string;
  sessionFolder: string;
  gpuMode: GpuMode;
}): Promise<AppBrowser> {
  // A third of the service's memory: only for who has windows.
  const { chromium } = await import('playwright-core');
  // Without it the browser's questions come up, but the windows work.
  await quietProfile(options.sessionFolder).catch(() => {});
  const sandbox = hasSandbox();
  // An "about:blank" window would get tabs and an address bar.
  const blank = (name: string) => `data:text/html,<title>QOR-TV</title><!--${name}-->`;
  const context = await chromium.launchPersistentContext(options.sessionFolder, {
    executablePath: options.browser,
    headless: false,
    chromiumSandbox: sandbox,
    ...LEAVE_SIGNALS,
    ignoreDefaultArgs: ['--enable-automation'],
    args: [`--app=${blank('first')}`, ...GPU_ARGUMENTS[options.gpuMode]],
    // The pages follow the window and the operator's system, not a test's settings.
    viewport: null,
    colorScheme: null,
    reducedMotion: null,
    forcedColors: null,
    contrast: null,
  });
  const session = await context.browser()?.newBrowserCDPSession();
  if (!session) throw new Error('the browser gives no control session');
  // Else downloads vanish with the browser.
  await session.send('Browser.setDownloadBehavior', { behavior: 'default' });

  const destroyed = listeners<string>();
  session.on('Target.targetDestroyed', ({ targetId }) => destroyed.emit(targetId));
  await session.send('Target.setDiscoverTargets', { discover: true });

  // Without a browser to hand over to, a start that is still under way would become one that nobody controls.
  const ended = new AbortController();
  context.once('close', () => ended.abort());

  let first = context.pages()[0] ?? null;
  let opened = 0;
  const expected = new Map<string, (page: Page) => void>();
  context.on('page', (page) => {
    const take = expected.get(page.url());
    // What a link or a shortcut opened; its address went to the system's browser.
    if (!take) return void page.close().catch(() => {});
    expected.delete(page.url());
    take(page);
  });

  return {
    context,
    async blankPage() {
      const ready = first;
      first = null;
      if (ready && !ready.isClosed()) return ready;
      const url = blank(`${++opened}`);
      return new Promise((resolve, reject) => {
        const timer = setTimeout(() => fail(new Error('the browser opened no window')), OPEN_TIMEOUT_MS);
        const fail = (error: Error) => {
          clearTimeout(timer);
          expected.delete(url);
          child.kill();
          reject(error);
        };
        expected.set(url, (page) => {
          clearTimeout(timer);
          resolve(page);
        });
        // A second start with the same profile hands over to the running browser: only so is the new
        // window independent of all others.
        const handOver = [`--user-data-dir=${options.sessionFolder}`, `--app=${url}`];
        if (!sandbox) handOver.push('--no-sandbox');
        const child = spawn(options.browser, handOver, { stdio: 'ignore', signal: ended.signal });
        child.once('error', fail);
      });
    },
    endOf(page) {
      return new Promise((resolve, reject) => {
        let targetId = '';
        const stop = destroyed.subscribe((id) => {
          if (id !== targetId) return;
          stop();
          resolve();
        });
        context.once('close', () => reject(new Error('the browser ended')));
        const identify = async () => {
          const own = await context.newCDPSession(page);
          targetId = (await own.send('Target.getTargetInfo')).targetInfo.targetId;
          await own.detach();
        };
        // A page that has no id any more was closed meanwhile.
        identify().catch(() => resolve());
      });
    },
    close() {
      ended.abort();
      return context.close();
    },
  };
}

/** The browser's sandbox can't run as the system's administrator, as in most containers. */
export function hasSandbox(): boolean {
  return process.getuid?.() !== 0;
}
