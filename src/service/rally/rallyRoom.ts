/*
 * Connects the calls of the control window to one rally collector. Each call first passes `enter`,
 * which refuses a window that isn't showing the rally page, and then waits for the collector,
 * which the first call loads and creates. Changes of its state go back to the window as events.
 * Leaving the page or losing the window suspends the collector, and stopping the room disposes of
 * it.
 */
import type { QorRally } from '#common/domain/bridge/rally.ts';
import type { BridgeCaller, BridgeServer } from '../shell/bridge/server.ts';
import type { HostWindow } from '../shell/host/desktopHost.ts';
import type { Room, RoomDeps } from '../shell/room.ts';
import type { RallyCollector } from './collector.ts';

const WINDOW = 'control';
const files = {
  results: { extensions: ['json'], description: 'JSON' },
  save: { extensions: ['sav'], description: 'SAV' },
};

/** Rallies, for the control window while it shows their page. Nothing of it is loaded before that page asks. */
export function rallyRoom({ env }: Pick<RoomDeps, 'env'>): Room {
  let opening: Promise<RallyCollector> | null = null;
  // The same one as in `opening`, for handlers that can't wait for a promise.
  let collector: RallyCollector | null = null;
  /** The one that shows the page. */
  let shown: HostWindow | null = null;
  // Windows that have their navigation listener, so that each gets just one.
  const known = new WeakSet<HostWindow>();
  let isOver = false;

  async function open(bridge: BridgeServer): Promise<RallyCollector> {
    const { RallyCollector } = await import('./collector.ts');
    collector = new RallyCollector({
      enabled: env.rally,
      async chooseFile(kind) {
        const window = shown;
        const file = (await window?.openFile(files[kind])) ?? null;
        // While the dialog was open, the window may have been replaced or gone to another page;
        // its choice then counts as cancelled.
        return window && window === shown && showsRally(window.url()) ? file : null;
      },
    });
    collector.onChanged((state) => bridge.publish('qorRally.onChanged', state, WINDOW));
    // The room may have stopped during the import, when `run` below found no collector to dispose
    // of.
    if (isOver) collector.dispose();
    return collector;
  }

  async function enter({ key, window: shownWindow }: BridgeCaller): Promise<void> {
    const window = key === WINDOW ? await shownWindow() : null;
    if (!window || !showsRally(window.url())) {
      throw new Error('Rally workspace is unavailable in this window');
    }
    shown = window;
    if (known.has(window)) return;
    known.add(window);
    window.onNavigated(({ url }) => {
      if (window === shown && !showsRally(url)) collector?.suspend();
    });
  }

  return {
    register(bridge) {
      const asked =
        <R>(run: (collector: RallyCollector) => R) =>
        async (caller: BridgeCaller): Promise<Awaited<R>> => {
          await enter(caller);
          // Calls that come together share this promise, so just one collector is made.
          opening ??= open(bridge);
          return await run(await opening);
        };
      bridge.register<QorRally>(
        {
          get: asked((rally) => rally.get()),
          demo: asked((rally) => rally.demo()),
          importResults: asked((rally) => rally.importResults()),
          inspectSave: asked((rally) => rally.inspectSave()),
          start: asked((rally) => rally.start()),
          stop: asked((rally) => rally.stop()),
        },
        { events: ['onChanged'], bridge: 'qorRally' },
      );
      // The window has closed, reloads or has crashed.
      bridge.onLeft((key) => {
        if (key === WINDOW) collector?.suspend();
      });
    },
    stop: {
      name: 'rally.dispose',
      run: () => {
        isOver = true;
        collector?.dispose();
      },
    },
  };
}

function showsRally(url: string): boolean {
  // '#/rally?a=1' counts, '#/rally/a' doesn't.
  return new URL(url).hash.split('?')[0] === '#/rally';
}
