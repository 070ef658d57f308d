/*
 * Runs the window manager against a fake host, where each opened window lands in `shown` and logs
 * what is done to it in `done`. The tests play the operator and the browser: they emit crashes and
 * refused unloads, and switch `show` between calls to change what the manager sees. Settings live
 * in a plain object, so remembered windows can be read back. Tests about retries and holding use
 * fake timers, which must be on before `start`, because the manager starts its interval when it is
 * created.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { Settings, WindowBounds } from '#common/domain/settings.ts';
import { listeners } from '#common/lib/listeners.ts';
import { createLog } from '../../lib/log.ts';
import type { DesktopHost, HostWindow, WindowSpec } from '../host/desktopHost.ts';
import { HOLD_KEY } from '../host/pageScripts.ts';
import { createWindows } from './windows.ts';

const display = { x: 0, y: 0, w: 1920, h: 1080 };

/** A window without a browser; the test plays the operator. */
function fakeWindow(spec: WindowSpec) {
  const closed = listeners<void>();
  const crashed = listeners<void>();
  const navigated = listeners<{ url: string; reload: boolean }>();
  const unloadRefused = listeners<{ reload: boolean }>();
  let bounds = { x: 10, y: 20, maximized: false, ...spec.bounds } as WindowBounds;
  const fake = {
    key: spec.key,
    globals: {} as Record<string, unknown>,
    hasUnsavedWork: false,
    answer: 'stay' as 'stay' | 'leave',
    done: [] as string[],
  };
  const window: HostWindow = {
    focus: async () => void fake.done.push('focus'),
    url: () => spec.route,
    bounds: async () => bounds,
    setBounds: async (next) => {
      bounds = { ...bounds, ...next };
    },
    display: async () => display,
    reload: async () => void fake.done.push('reload'),
    async close({ force }) {
      // A refused close returns false but emits nothing; tests emit `unloadRefused` themselves
      // when they need it.
      if (fake.hasUnsavedWork && !force) return false;
      fake.done.push('close');
      closed.emit();
      return true;
    },
    ask: async ({ message }) => {
      fake.done.push(`ask: ${message}`);
      return fake.answer;
    },
    openFile: async () => null,
    saveFile: async () => null,
    async evaluate(_run, argument) {
      // The page function isn't run. The argument's shape tells what was meant: a plain string
      // reads a global, an object with key and value sets one.
      const asked = argument as string | { key: string; value: unknown };
      if (typeof asked === 'string') return (fake.globals[asked] ?? null) as never;
      fake.globals[asked.key] = asked.value;
      return null as never;
    },
    onClosed: closed.subscribe,
    onCrashed: crashed.subscribe,
    onNavigated: navigated.subscribe,
    onUnloadRefused: unloadRefused.subscribe,
  };
  return Object.assign(fake, { window, crashed, unloadRefused });
}

function start(remembered: Partial<Settings['windows']> = {}) {
  const shown: ReturnType<typeof fakeWindow>[] = [];
  let stored = {
    windows: { bounds: {}, open: [], ...remembered } as Settings['windows'],
    startMaximized: false,
  };
  const show = { reports: false, onAir: false, quits: 0, isReloading: false, isBroken: false, dismissed: 0 };
  const windows = createWindows({
    host: {
      open: async (spec: WindowSpec) => {
        if (show.isBroken) throw new Error('the browser ended');
        const fake = fakeWindow(spec);
        // Makes the step that fits the window into its display fail after the window has already
        // opened.
        if (show.isReloading) fake.window.display = () => Promise.reject(new Error('the page has gone'));
        shown.push(fake);
        return fake.window;
      },
    } as DesktopHost,
    bridge: { admit: () => ({ token: 't' }) as never, dismiss: () => void show.dismissed++ },
    settings: {
      get: () => stored,
      update: (patch) => {
        stored = { ...stored, ...patch };
      },
    },
    rally: false,
    hasPendingReports: () => show.reports,
    isOnAir: () => show.onAir,
    quit: () => void show.quits++,
    log: createLog(),
  });
  // Ends the interval and marks the manager as quitting, so that retry loops left over from a test
  // give up.
  onTestFinished(windows.stop);
  const last = () => shown.at(-1) as ReturnType<typeof fakeWindow>;
  return { windows, shown, last, show, memory: () => stored.windows };
}

const keys = (shown: { key: string }[]) => shown.map(({ key }) => key);

test('opens the control window and what was open at the last exit, each where it was', async () => {
  const far = { x: 3000, y: 40, w: 200, h: 300, maximized: false };
  const { windows, shown, memory } = start({
    bounds: { 'panel:incidents': far },
    open: [
      { key: 'panel:incidents', title: 'Incidents' },
      { key: 'overlay:leaderboard', title: '' },
      { key: 'gone', title: '' },
    ],
  });
  await windows.restore();
  // "gone" names no window and overlays aren't restored, so both entries are skipped.
  expect(keys(shown)).toEqual(['control', 'panel:incidents']);
  // The width grows from 200 to the least width, 360; then x is pulled from 3000 back to 1920 -
  // 360 = 1560. The y of 40 and the height of 300 already fit.
  expect(await shown[1]?.window.bounds(), 'its display is gone').toEqual({
    x: 1560,
    y: 40,
    w: 360,
    h: 300,
    maximized: false,
  });

  await windows.open('panel:incidents');
  expect(shown[1]?.done).toEqual(['focus']);
  await shown[1]?.window.close({ force: false });
  await windows.open('timing');
  // The closed panel is forgotten. The control window is open too but isn't listed, since
  // `restore` opens it anyway.
  expect(memory().open).toEqual([{ key: 'timing', title: '' }]);
});

test('a page that reloads while its window is put in place keeps the window and its bridge', async () => {
  const { windows, last, show } = start();
  show.isReloading = true;
  expect(await windows.open('control')).toBe(last().window);
  // A failed placement is only logged; dismissing the bridge here would cut off a page that is
  // still alive.
  expect(show.dismissed).toBe(0);
});

test('asks before unsaved work is lost, in the words of the page', async () => {
  const { windows, last } = start();
  await windows.open('control');
  await windows.open('timing');
  const page = last();
  page.globals.__qorLeavePrompt = { message: 'The tower is not saved.' };

  page.unloadRefused.emit({ reload: false });
  // The second refusal arrives while the box is open and shares its answer, so one question is
  // logged.
  page.unloadRefused.emit({ reload: false });
  await vi.waitFor(() => expect(page.done).toEqual(['ask: The tower is not saved.']));

  page.hasUnsavedWork = true;
  // The control window is closed last, so staying in the timing window leaves both open.
  expect(await windows.closeAll(), 'the operator stays').toBe(false);
  expect(keys([...windows.list()])).toEqual(['control', 'timing']);
  page.answer = 'leave';
  page.done.length = 0;
  page.window.reload = async () => {
    // `push` returns the new length: the question makes 1, the first reload 2, the second 3, which
    // throws. The manager must swallow that error, as the page has already left.
    if (page.done.push('reload') > 2) throw new Error('the page has gone');
  };
  page.unloadRefused.emit({ reload: true });
  page.unloadRefused.emit({ reload: true });
  await vi.waitFor(() => expect(page.done).toEqual([expect.stringMatching('ask'), 'reload', 'reload']));
  expect(await windows.closeAll()).toBe(true);
  expect(page.done.at(-1)).toBe('close');
});

test('the last window starts a quit while reports wait to be saved', async () => {
  vi.useFakeTimers();
  const { windows, last, show } = start();
  await windows.open('control');
  const control = last();
  show.reports = true;
  // Holding isn't set on opening; the look every two seconds notices the waiting reports.
  await vi.advanceTimersByTimeAsync(2000);
  expect(control.globals[HOLD_KEY]).toBe(true);
  // The page set no words of its own, so the hold alone caused this refusal and it reloads without
  // a question.
  control.unloadRefused.emit({ reload: true });
  // Nothing is on air, so closing goes straight to `quit`, again without a question.
  control.unloadRefused.emit({ reload: false });
  await vi.advanceTimersByTimeAsync(0);
  expect([control.done, show.quits]).toEqual([['reload'], 1]);

  await windows.open('timing');
  await vi.advanceTimersByTimeAsync(2000);
  expect(control.globals[HOLD_KEY], 'no longer the last').toBe(false);
});

// Waiting reports hold the control window alone, but graphics on air hold whichever window is
// last.
test.each(['control', 'timing'])('the last window, %s, asks before it ends a show', async (key) => {
  vi.useFakeTimers();
  const { windows, last, show } = start();
  await windows.open(key);
  const page = last();
  page.globals.__qorEndShowPrompt = { message: 'Sendung beenden?' };
  show.onAir = true;
  await vi.advanceTimersByTimeAsync(2000);
  expect(page.globals[HOLD_KEY]).toBe(true);

  page.unloadRefused.emit({ reload: false });
  await vi.advanceTimersByTimeAsync(0);
  // The page's message replaces the built-in one, and "stay" keeps the service running.
  expect([page.done, show.quits]).toEqual([['ask: Sendung beenden?'], 0]);
  page.answer = 'leave';
  page.unloadRefused.emit({ reload: false });
  await vi.advanceTimersByTimeAsync(0);
  expect(show.quits).toBe(1);

  await windows.open('panel:incidents');
  const second = last();
  await vi.advanceTimersByTimeAsync(2000);
  expect(page.globals[HOLD_KEY], 'another window keeps the service').toBe(false);
  await second.window.close({ force: false });
  // No two-second wait is needed here: closing a window updates the hold on the rest at once.
  await vi.advanceTimersByTimeAsync(0);
  expect(page.globals[HOLD_KEY], 'the last again').toBe(true);
});

test('a crashed window comes back at once, and after a pause when it crashes again', async () => {
  vi.useFakeTimers();
  const { windows, shown, last } = start();
  await windows.open('panel:chat', 'Chat');
  last().crashed.emit();
  await vi.advanceTimersByTimeAsync(0);
  expect(keys(shown)).toEqual(['panel:chat', 'panel:chat']);
  // The old window closes after its successor is listed, and its close must not remove the new
  // entry under the same key.
  expect(shown[0]?.done).toEqual(['close']);
  last().crashed.emit();
  // A second crash within a minute waits 5000 ms before the window is replaced: still two windows
  // at 4900, three at 5000.
  await vi.advanceTimersByTimeAsync(4900);
  expect(shown).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(100);
  expect(shown).toHaveLength(3);
  expect(keys([...windows.list()])).toEqual(['panel:chat']);
});

test('a browser that dies with its first window is started again, with all that was open', async () => {
  vi.useFakeTimers();
  const { windows, shown, show } = start({ open: [{ key: 'panel:incidents', title: 'Incidents' }] });
  show.isBroken = true;
  // False says that no window came at once; the retries go on in the background.
  expect(await windows.restore()).toBe(false);
  show.isBroken = false;
  // The first retry comes after 1000 ms and succeeds, then the panel follows 250 ms later.
  await vi.advanceTimersByTimeAsync(3000);
  expect(keys(shown)).toEqual(['control', 'panel:incidents']);
});

test('when the browser dies again under the successor, the window comes back as soon as it can', async () => {
  vi.useFakeTimers();
  const { windows, shown, last, show } = start();
  await windows.open('control');
  show.isBroken = true;
  last().crashed.emit();
  // Attempts fall at 0, 1000, 3000 and 7000 ms, as the pause doubles from one second. The browser
  // recovers at 6900, so the fourth attempt succeeds.
  await vi.advanceTimersByTimeAsync(6900);
  show.isBroken = false;
  await vi.advanceTimersByTimeAsync(200);
  expect(keys(shown)).toEqual(['control', 'control']);
  expect(keys([...windows.list()])).toEqual(['control']);
  // Five more minutes, longer than the longest pause of a minute, show that no retry is left
  // running.
  await vi.advanceTimersByTimeAsync(300_000);
  expect(shown).toHaveLength(2);
});
