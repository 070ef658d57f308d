// Pages that nobody sees. They live in a second browser without windows: only there can a page be
// transparent, and may open cameras without a question.
import type { BrowserContext, Page } from 'playwright-core';
import { WINDOW_INIT_KEY } from '#common/domain/bridge/windowInit.ts';
import { listeners } from '#common/lib/listeners.ts';
import { hasSandbox, LEAVE_SIGNALS } from './appBrowser.ts';
import { castPage } from './castPage.ts';
import type { HiddenPage, HiddenPageSpec } from './desktopHost.ts';
import { giveBirth, HOLD_KEY, hideDepthCamera } from './pageScripts.ts';

/** Pictures of several graphics are often taken one after the other. */
const IDLE_MS = 60_000;
const VIDEO_CAPTURE = 'video_capture.mojom.VideoCaptureService';

export interface HiddenPages {
  open(spec: HiddenPageSpec): Promise<HiddenPage>;
  endVideoCapture(): Promise<boolean>;
  close(): Promise<void>;
}

export interface HiddenPagesOptions {
  browser: string;
  folder: string;
  origin: string;
  /** So many made-up cameras in place of the machine's own; 0 for none. */
  fakeCameras: number;
  /** How long the browser stays without a page. */
  idleMs?: number;
}

/** Starts its browser with the first page, and ends it some time after the last. */
export function hiddenPages(options: HiddenPagesOptions): HiddenPages {
  const { idleMs = IDLE_MS } = options;
  let running: Promise<BrowserContext> | null = null;
  /** Two browsers can't have one profile. */
  let lastEnd: Promise<unknown> = Promise.resolve();
  let pages = 0;
  let idle: NodeJS.Timeout | undefined;

  function start(): Promise<BrowserContext> {
    if (running) return running;
    const started = lastEnd.then(async () => {
      const context = await startBrowser(options);
      context.on('close', forget);
      await context.grantPermissions(['camera'], { origin: options.origin });
      if (options.fakeCameras > 1) await context.addInitScript(hideDepthCamera);
      return context;
    });
    const forget = () => {
      if (running === started) running = null;
    };
    started.catch(forget);
    running = started;
    return started;
  }

  async function end() {
    const last = running;
    running = null;
    lastEnd = Promise.resolve(last?.then((context) => context.close())).catch(() => {});
    await lastEnd;
  }

  async function open(spec: HiddenPageSpec): Promise<HiddenPage> {
    pages += 1;
    clearTimeout(idle);
    const leave = () => {
      pages -= 1;
      if (pages === 0) idle = setTimeout(end, idleMs).unref();
    };
    try {
      const page = await openPage(spec);
      page.onClosed(leave);
      return page;
    } catch (error) {
      leave();
      throw error;
    }
  }

  async function openPage(spec: HiddenPageSpec): Promise<HiddenPage> {
    const cameras = await start();
    const viewport = { width: spec.width, height: spec.height };
    // The ids of cameras last only in the profile's own context; all others get one without permissions.
    const own = spec.camera ? null : await cameras.browser()?.newContext({ viewport });
    const page = await (own ?? cameras).newPage();
    const close = async () => {
      await page.close();
      await own?.close();
    };
    try {
      await page.setViewportSize(viewport);
      const birth = { origin: options.origin, title: spec.init?.title ?? '', initKey: WINDOW_INIT_KEY };
      await page.addInitScript(giveBirth, { ...birth, init: spec.init, holdKey: HOLD_KEY });
      await page.goto(spec.url);
    } catch (error) {
      await close().catch(() => {});
      throw error;
    }
    return hiddenPage(page, spec.transparent, close);
  }

  return {
    open,
    async endVideoCapture() {
      const context = await running?.catch(() => null);
      const session = await context?.browser()?.newBrowserCDPSession();
      if (!session) return false;
      const { processInfo } = await session.send('SystemInfo.getProcessInfo');
      await session.detach();
      const capture = processInfo.find(({ type }) => type === VIDEO_CAPTURE);
      return capture ? process.kill(capture.id) : false;
    },
    close: end,
  };
}

async function startBrowser({ browser, folder, fakeCameras }: HiddenPagesOptions): Promise<BrowserContext> {
  const { chromium } = await import('playwright-core');
  return chromium.launchPersistentContext(folder, {
    executablePath: browser,
    chromiumSandbox: hasSandbox(),
    ...LEAVE_SIGNALS,
    ignoreDefaultArgs: ['--enable-automation', '--mute-audio'],
    args: [
      // Else pictures of cameras can't travel between two pages of this machine.
      '--allow-loopback-in-peer-connection',
      ...(fakeCameras > 0
        ? [`--use-fake-device-for-media-stream=device-count=${madeUpDevices(fakeCameras)}`]
        : []),
    ],
    colorScheme: null,
    reducedMotion: null,
  });
}

/** The browser's second made-up camera measures depth, which no page can send: it gets one more, and that one is hidden. */
function madeUpDevices(cameras: number): number {
  return cameras > 1 ? cameras + 1 : cameras;
}

function hiddenPage(page: Page, transparent: boolean, close: () => Promise<void>): HiddenPage {
  const closed = listeners<void>();
  const crashed = listeners<void>();
  page.on('close', () => closed.emit());
  page.on('crash', () => crashed.emit());
  return {
    capture: () => page.screenshot({ omitBackground: transparent }),
    cast: (onPicture) => castPage(page, transparent, onPicture),
    evaluate: (run, argument) => page.evaluate(run as never, argument) as never,
    reload: async () => void (await page.reload()),
    close,
    onClosed: closed.subscribe,
    onCrashed: crashed.subscribe,
  };
}
