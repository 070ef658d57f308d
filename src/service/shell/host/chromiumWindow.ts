// One app window: a page of the browser, without tabs and address bar.
import { basename } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { Dialog, Page } from 'playwright-core';
import type { WindowBounds } from '#common/domain/settings.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { ChosenFile, FileToSave, HostWindow } from './desktopHost.ts';
import { ASK_STYLE, askInPage, pickFile, savePickedFile, usableDisplay } from './pageScripts.ts';

const MOVE_SETTLE_MS = 60;
const LOAD_WAIT_MS = 3000;
/** The browser asks the page right after a reload or a link began; later it asks because the window closes. */
const ASKED_WITHIN_MS = 1000;

export interface ChromiumWindowOptions {
  page: Page;
  /** Of the local server. */
  origin: string;
  /** Resolves when the operator or the system closed the page; rejects when the browser died. */
  ended: Promise<void>;
  openExternal(url: string): void;
}

export async function chromiumWindow(options: ChromiumWindowOptions): Promise<HostWindow> {
  const { page, origin } = options;
  const closed = listeners<void>();
  const crashed = listeners<void>();
  const navigated = listeners<{ url: string; reload: boolean }>();
  const unloadRefused = listeners<{ reload: boolean }>();
  const session = await page.context().newCDPSession(page);
  const { windowId } = await session.send('Browser.getWindowForTarget');
  // White until the page has its sheets, it would blind an operator at night.
  await session.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 9, g: 11, b: 13, a: 1 } });

  /** The page's own last address; none while the window is blank. */
  let home = '';
  /** What the page was last left for; null when nothing of the kind was begun. */
  let leaving: { by: 'reload' | 'link'; at: number } | null = null;
  let mayLeave = false;
  let closeAnswer: ((closed: boolean) => void) | null = null;

  options.ended.then(
    () => {
      closeAnswer?.(true);
      closed.emit();
    },
    () => {
      closeAnswer?.(true);
      crashed.emit();
    },
  );
  page.on('crash', () => crashed.emit());
  page.on('dialog', (dialog) => {
    // alert() and confirm() stay open: the browser shows its own box, and the operator answers.
    if (dialog.type() === 'beforeunload') void answerUnload(dialog);
  });
  page.on('framenavigated', (frame) => {
    if (frame !== page.mainFrame()) return;
    const url = frame.url();
    if (URL.parse(url)?.origin !== origin) {
      // Only after a link: the error page of a local server that is gone would be left for itself again and again.
      if (leaving?.by === 'link') void page.goto(home).catch(() => {});
      return;
    }
    const reload = leaving?.by === 'reload';
    leaving = null;
    // "Back" must not lead to the blank page.
    if (!home) void session.send('Page.resetNavigationHistory').catch(() => {});
    home = url;
    navigated.emit({ url, reload });
  });
  await session.send('Page.enable');
  const mainFrame = (await session.send('Page.getFrameTree')).frameTree.frame.id;
  session.on('Page.frameStartedNavigating', ({ frameId, navigationType }) => {
    if (frameId !== mainFrame || !navigationType.startsWith('reload')) return;
    leaving = { by: 'reload', at: Date.now() };
  });
  session.on('Page.frameRequestedNavigation', ({ frameId, url, disposition, reason }) => {
    if (disposition !== 'currentTab') return options.openExternal(url);
    if (frameId !== mainFrame) return;
    // The page's own step: the browser asks before it begins to navigate.
    if (reason === 'reload') leaving = { by: 'reload', at: Date.now() };
    if (URL.parse(url)?.origin === origin) return;
    leaving = { by: 'link', at: Date.now() };
    options.openExternal(url);
  });
  session.on('Page.windowOpen', ({ url }) => options.openExternal(url));

  async function answerUnload(dialog: Dialog) {
    if (mayLeave) return dialog.accept().catch(() => {});
    const by = leaving && Date.now() - leaving.at < ASKED_WITHIN_MS ? leaving.by : 'closing';
    leaving = null;
    await dialog.dismiss().catch(() => {});
    if (closeAnswer) {
      closeAnswer(false);
      closeAnswer = null;
    } else if (by !== 'link') {
      unloadRefused.emit({ reload: by === 'reload' });
    }
  }

  /** File pickers open only as if the operator had clicked. */
  async function asOperator(run: (argument: never) => unknown, argument: unknown) {
    const answer = await session.send('Runtime.evaluate', {
      expression: `(${run})(${JSON.stringify(argument)})`,
      userGesture: true,
      awaitPromise: true,
    });
    if (answer.exceptionDetails) {
      throw new Error(answer.exceptionDetails.exception?.description ?? answer.exceptionDetails.text);
    }
    return answer.result;
  }

  const place = async () => (await session.send('Browser.getWindowBounds', { windowId })).bounds;
  const setState = (windowState: 'normal' | 'maximized') =>
    session.send('Browser.setWindowBounds', { windowId, bounds: { windowState } });

  /** A window that leaves its maximised state jumps back to its old place a moment later: set it until it stays. */
  async function moveTo(wanted: { left?: number; top?: number; width?: number; height?: number }) {
    for (let attempt = 0; attempt < 5; attempt++) {
      await session.send('Browser.setWindowBounds', { windowId, bounds: wanted });
      await setTimeout(MOVE_SETTLE_MS);
      const now = await place();
      if (Object.entries(wanted).every(([side, value]) => now[side as keyof typeof wanted] === value)) return;
    }
  }

  return {
    async focus() {
      if ((await place()).windowState === 'minimized') await setState('normal');
      await page.bringToFront();
    },
    url: () => page.url(),
    async bounds() {
      const { left = 0, top = 0, width = 0, height = 0, windowState } = await place();
      return { x: left, y: top, w: width, h: height, maximized: windowState === 'maximized' };
    },
    async setBounds({ x, y, w, h, maximized }: Partial<WindowBounds>) {
      // A maximised or minimised window takes no other size.
      if ((await place()).windowState !== 'normal') await setState('normal');
      const sides = { left: x, top: y, width: w, height: h };
      const wanted = Object.fromEntries(Object.entries(sides).filter(([, value]) => value !== undefined));
      if (Object.keys(wanted).length > 0) await moveTo(wanted);
      if (maximized) await setState('maximized');
    },
    display: () => page.evaluate(usableDisplay),
    async reload() {
      mayLeave = true;
      try {
        await page.reload();
      } finally {
        mayLeave = false;
      }
    },
    async close({ force }) {
      if (page.isClosed()) return true;
      if (force) {
        await page.close();
        return true;
      }
      // Asked while it loads, a page can take minutes to answer.
      await page.waitForLoadState('domcontentloaded', { timeout: LOAD_WAIT_MS }).catch(() => {});
      return new Promise((resolve) => {
        closeAnswer = resolve;
        page.close({ runBeforeUnload: true }).catch(() => resolve(true));
      });
    },
    async ask(question) {
      await page.bringToFront();
      return page.evaluate(askInPage, { ...question, css: ASK_STYLE });
    },
    async openFile({ extensions }): Promise<ChosenFile | null> {
      const file = await asOperator(pickFile, extensions.map((extension) => `.${extension}`).join());
      if (!file.objectId) return null;
      const { path } = await session.send('DOM.getFileInfo', { objectId: file.objectId });
      return { path, name: basename(path) };
    },
    async saveFile({ suggestedName, extensions, description, data }: FileToSave) {
      const saved = await asOperator(savePickedFile, {
        suggestedName,
        types: [
          { description, accept: { 'application/octet-stream': extensions.map((name) => `.${name}`) } },
        ],
        base64: Buffer.from(data).toString('base64'),
      });
      return typeof saved.value === 'string' ? { saved: saved.value } : null;
    },
    evaluate: (run, argument) => page.evaluate(run as never, argument) as never,
    onClosed: closed.subscribe,
    onCrashed: crashed.subscribe,
    onNavigated: navigated.subscribe,
    onUnloadRefused: unloadRefused.subscribe,
  };
}
