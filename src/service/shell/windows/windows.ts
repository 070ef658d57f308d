// The application's windows: opens each at most once, remembers where it was, brings it back after a crash.
import type { Settings, WindowBounds } from '#common/domain/settings.ts';
import type { Log } from '../../lib/log.ts';
import type { BridgeServer } from '../bridge/server.ts';
import type { DesktopHost, HostWindow } from '../host/desktopHost.ts';
import { HOLD_KEY, setGlobal } from '../host/pageScripts.ts';
import { fitInto } from './area.ts';
import { endShowPrompt, leavePrompt, leaveQuestion } from './leavePrompt.ts';
import { type WindowEntry, windowEntry } from './windowTable.ts';

export interface WindowsOptions {
  host: DesktopHost;
  bridge: Pick<BridgeServer, 'admit' | 'dismiss'>;
  settings: {
    get(): Pick<Settings, 'windows' | 'startMaximized'>;
    update(patch: Pick<Settings, 'windows'>): void;
  };
  /** The control window shows the rally page. */
  rally: boolean;
  /** While true, the control window doesn't close as the last one; it starts a quit instead. */
  hasPendingReports(): boolean;
  /** While viewers see graphics, the last window asks before it closes: the service would end with it. */
  isOnAir(): boolean;
  quit(): void;
  log: Log;
}

export interface OpenWindow {
  key: string;
  title: string;
  entry: WindowEntry;
  window: HostWindow;
  /** Asks whether to leave unsaved work. */
  ask(): Promise<'stay' | 'leave'>;
  /** Asks whether to end the show. */
  askEnd(): Promise<'stay' | 'leave'>;
}

export interface Windows {
  /** Opens the window, or brings it to the front. Null for an unknown key, or when none can be shown. */
  open(key: string, title?: string): Promise<HostWindow | null>;
  /** The control window first, then what was open at the last exit. False when no window comes at once. */
  restore(): Promise<boolean>;
  /** In the order of last use by `open`. */
  list(): readonly OpenWindow[];
  /** Asks every window. False when the operator stays in one. */
  closeAll(): Promise<boolean>;
  /** Stops looking after the windows; from now on nothing is remembered. */
  stop(): void;
}

const LOOK_EVERY_MS = 2000;
const RESTORE_GAP_MS = 250;
const CRASH_MEMORY_MS = 60_000;
const SECOND_CRASH_WAIT_MS = 5000;
/** Each further attempt waits twice as long. */
const FIRST_RETRY_MS = 1000;
const LAST_RETRY_MS = 60_000;
/** A browser that never starts on this machine is left alone after them, about two minutes. */
const FIRST_WINDOW_RETRIES = 7;

export function createWindows(options: WindowsOptions): Windows {
  const { host, bridge, settings, log } = options;
  const open = new Map<string, OpenWindow>();
  const opening = new Map<string, Promise<HostWindow | null>>();
  const crashes = new Map<string, number>();
  let isQuitting = false;

  /** Null when there is no such window, or it has closed again. Rejects when the browser shows none. */
  async function openNew(key: string, title: string): Promise<HostWindow | null> {
    const entry = windowEntry(key, title, options.rally);
    if (!entry) return null;
    const shown = Promise.withResolvers<HostWindow>();
    shown.promise.catch(() => {});
    const { kind, route } = entry;
    const init = kind && bridge.admit({ key, kind, window: () => shown.promise }, entry.title);
    const dismiss = () => init && bridge.dismiss(init.token);
    const bounds = firstBounds(key, entry);
    let window: HostWindow;
    try {
      window = await host.open({ key, route, title: entry.title, bounds, init });
    } catch (error) {
      shown.reject(error);
      dismiss();
      if (!isQuitting) log.error('[windows] a window did not open', { key, error: String(error) });
      throw error;
    }
    shown.resolve(window);
    const record = { key, title, entry, window, ask: leavePrompt(window), askEnd: endShowPrompt(window) };
    open.set(key, record);
    window.onClosed(() => {
      dismiss();
      if (open.get(key) === record) open.delete(key);
      remember();
      void holdLast();
    });
    window.onCrashed(() => {
      dismiss();
      void replace(record);
    });
    window.onNavigated(({ reload }) => {
      if (reload) void holdLast();
    });
    window.onUnloadRefused(({ reload }) => void settleRefusal(record, reload));
    if (!bounds.maximized) {
      // A page that reloads or closes just now gives no answer.
      await keepOnDisplay(window, entry).catch((error) =>
        log.debug('[windows] a window may lie outside its display', { key, error: String(error) }),
      );
    }
    remember();
    return open.get(key) === record ? window : null;
  }

  function firstBounds(key: string, { size }: WindowEntry) {
    const { windows, startMaximized } = settings.get();
    const last = windows.bounds[key];
    const maximized = last?.maximized || (key === 'control' && startMaximized);
    return { ...size, ...last, maximized };
  }

  /** A crashed page can't be used again: a new window takes its place. */
  async function replace(record: OpenWindow) {
    const { key, title, window } = record;
    log.error('[windows] a window crashed', { key });
    const sinceLast = Date.now() - (crashes.get(key) ?? 0);
    crashes.set(key, Date.now());
    if (sinceLast < CRASH_MEMORY_MS) await wait(SECOND_CRASH_WAIT_MS);
    if (isQuitting || open.get(key) !== record) return;
    open.delete(key);
    // The new one first: without any window the browser ends.
    await openAgain(key, title);
    await window.close({ force: true }).catch(() => {});
  }

  /** The browser may die again while it opens the window. */
  async function openAgain(key: string, title: string, tries = Number.POSITIVE_INFINITY) {
    let pause = FIRST_RETRY_MS;
    // Meanwhile the operator may have opened it by another way.
    for (let left = tries; left > 0 && !isQuitting && !open.has(key); left--) {
      const isSettled = await openOnce(key, title).then(
        () => true,
        () => false,
      );
      if (isSettled) return;
      await wait(pause);
      pause = Math.min(2 * pause, LAST_RETRY_MS);
    }
  }

  async function openOthers(last: Settings['windows']['open']) {
    for (const { key, title } of open.has('control') ? last : []) {
      await wait(RESTORE_GAP_MS);
      if (isQuitting) break;
      if (windowEntry(key)?.isRestored) await windows.open(key, title);
    }
  }

  /** The page refused to close or to reload, because it has unsaved work or because it is held. */
  async function settleRefusal({ key, window, ask, askEnd }: OpenWindow, reload: boolean) {
    const isHeld = isLastHeld();
    if (isHeld && !reload) {
      if (!options.isOnAir() || (await askEnd()) === 'leave') options.quit();
      return;
    }
    const isOnlyHeld = isHeld && !(await leaveQuestion(window));
    if (!isOnlyHeld && (await ask()) === 'stay') return;
    // Asked to leave twice, the page goes away under the second attempt.
    await (reload ? window.reload() : window.close({ force: true })).catch((error) =>
      log.debug('[windows] a window was left already', { key, error: String(error) }),
    );
  }

  function openOnce(key: string, title: string): Promise<HostWindow | null> {
    const started = opening.get(key) ?? openNew(key, title).finally(() => opening.delete(key));
    opening.set(key, started);
    return started;
  }

  const isLastHeld = () =>
    open.size === 1 && (options.isOnAir() || (open.has('control') && options.hasPendingReports()));

  /** Tells the windows whether they may close by themselves. */
  async function holdLast() {
    const value = !isQuitting && isLastHeld();
    const tell = ({ window }: OpenWindow) =>
      window.evaluate(setGlobal, { key: HOLD_KEY, value }).catch(() => {});
    await Promise.all([...open.values()].map(tell));
  }

  function remember() {
    if (isQuitting) return;
    const { bounds } = settings.get().windows;
    const kept = [...open.values()].filter(({ entry }) => entry.isRestored);
    settings.update({ windows: { bounds, open: kept.map(({ key, title }) => ({ key, title })) } });
  }

  /** Nobody tells when the operator moves a window: look from time to time. */
  async function look() {
    for (const { key, window } of open.values()) {
      const now = await window.bounds().catch(() => null);
      if (!now || isQuitting) continue;
      const { windows } = settings.get();
      const last = windows.bounds[key];
      // A maximised window goes back to where it was before.
      const place = now.maximized && last ? { ...last, maximized: true } : now;
      if (isSame(last, place)) continue;
      settings.update({ windows: { ...windows, bounds: { ...windows.bounds, [key]: place } } });
    }
    await holdLast();
  }
  const timer = setInterval(() => void look(), LOOK_EVERY_MS);
  timer.unref();

  const windows: Windows = {
    async open(key, title = '') {
      const record = open.get(key);
      if (!record) return openOnce(key, title).catch(() => null);
      // Last in use, last in the list.
      open.delete(key);
      open.set(key, record);
      await record.window.focus();
      return record.window;
    },
    async restore() {
      const last = settings.get().windows.open;
      try {
        if (!open.has('control')) await openOnce('control', '');
      } catch {
        void wait(FIRST_RETRY_MS)
          .then(() => openAgain('control', '', FIRST_WINDOW_RETRIES))
          .then(() => openOthers(last));
        return isQuitting;
      }
      await openOthers(last);
      return true;
    },
    list: () => [...open.values()],
    async closeAll() {
      isQuitting = true;
      await holdLast();
      // The control window last: whoever stays needs it.
      const isControl = ({ key }: OpenWindow) => Number(key === 'control');
      for (const { window, ask } of [...open.values()].sort((a, b) => isControl(a) - isControl(b))) {
        if (await window.close({ force: false })) continue;
        if ((await ask()) === 'stay') {
          isQuitting = false;
          remember();
          return false;
        }
        await window.close({ force: true });
      }
      return true;
    },
    stop() {
      isQuitting = true;
      clearInterval(timer);
    },
  };
  return windows;
}

/** A remembered place can lie on a display that is gone, and a graphic can be larger than the display. */
async function keepOnDisplay(window: HostWindow, { least }: WindowEntry): Promise<void> {
  const [display, now] = await Promise.all([window.display(), window.bounds()]);
  const fitting = { ...fitInto(display, now, least), maximized: false };
  if (!isSame(now, fitting)) await window.setBounds(fitting);
}

function isSame(one: WindowBounds | undefined, other: WindowBounds): boolean {
  return !!one && (['x', 'y', 'w', 'h', 'maximized'] as const).every((side) => one[side] === other[side]);
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
