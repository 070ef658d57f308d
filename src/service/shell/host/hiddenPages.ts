// Pages that nobody sees. They live in a second browser without windows: only there can a page be
// transparent, and may open cameras without a question.
import type { BrowserContext, Page } from 'playwright-core';
import { WINDOW_INIT_KEY } from '#common/domain/bridge/windowInit.ts';
import { listeners } from '#common/lib/listeners.ts';
import { hasSandbox, LEAVE_SIGNALS } from './appBrowser.ts';
import type { HiddenPage, HiddenPageSpec } from './desktopHost.ts';
import { giveBirth, HOLD_KEY } from './pageScripts.ts';

export interface HiddenPages {
  open(spec: HiddenPageSpec): Promise<HiddenPage>;
  close(): Promise<void>;
}

/** Starts its browser with the first page. */
export function hiddenPages(options: { browser: string; folder: string; origin: string }): HiddenPages {
  let running: Promise<BrowserContext> | null = null;

  const start = () => {
    running ??= startBrowser(options.browser, options.folder).then(async (context) => {
      context.on('close', () => {
        running = null;
      });
      await context.grantPermissions(['camera'], { origin: options.origin });
      return context;
    });
    running.catch(() => {
      running = null;
    });
    return running;
  };

  async function open(spec: HiddenPageSpec): Promise<HiddenPage> {
    const cameras = await start();
    const viewport = { width: spec.width, height: spec.height };
    // The ids of cameras last only in the profile's own context; all others get one without permissions.
    const own = spec.camera ? null : await cameras.browser()?.newContext({ viewport });
    const page = await (own ?? cameras).newPage();
    await page.setViewportSize(viewport);
    const birth = { origin: options.origin, title: spec.init?.title ?? '', initKey: WINDOW_INIT_KEY };
    await page.addInitScript(giveBirth, { ...birth, init: spec.init, holdKey: HOLD_KEY });
    await page.goto(spec.url);
    return hiddenPage(page, spec.transparent, async () => {
      await page.close();
      await own?.close();
    });
  }

  return {
    open,
    async close() {
      const context = await running?.catch(() => null);
      await context?.close();
    },
  };
}

async function startBrowser(browser: string, folder: string): Promise<BrowserContext> {
  const { chromium } = await import('playwright-core');
  return chromium.launchPersistentContext(folder, {
    executablePath: browser,
    chromiumSandbox: hasSandbox(),
    ...LEAVE_SIGNALS,
    ignoreDefaultArgs: ['--enable-automation', '--mute-audio'],
    colorScheme: null,
    reducedMotion: null,
  });
}

function hiddenPage(page: Page, transparent: boolean, close: () => Promise<void>): HiddenPage {
  const closed = listeners<void>();
  const crashed = listeners<void>();
  page.on('close', () => closed.emit());
  page.on('crash', () => crashed.emit());
  return {
    capture: () => page.screenshot({ omitBackground: transparent }),
    evaluate: (run, argument) => page.evaluate(run as never, argument) as never,
    reload: async () => void (await page.reload()),
    close,
    onClosed: closed.subscribe,
    onCrashed: crashed.subscribe,
  };
}
