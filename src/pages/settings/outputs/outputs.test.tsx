/*
 * Checks the NDI section against a fake bridge, the judgement of the sending rate as a plain
 * function, and which key presses can become the clip key. The section tests first offer a bridge
 * with just the operations they need, then draw the section and act on its real DOM elements.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import { WINDOW_INIT_KEY } from '#common/domain/bridge/windowInit.ts';
import { normalizeNdiSettings } from '#common/domain/ndiSettings.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { clipHotkeyOf } from './ClipHotkeySettings.tsx';
import { NdiOutputSection } from './NdiOutputSection.tsx';
import { ndiPerformance } from './ndiPerformance.ts';

/**
 * Takes the place of the bridge for one test. An operation that isn't passed is absent, which is
 * how the section decides what it can offer, so this must run before the section is drawn.
 */
const offer = (qor: Partial<QorBridge>) => {
  Object.assign(globalThis, { [WINDOW_INIT_KEY]: { operations: [] } });
  replaceBridges({ ...buildBridges([], null), qor });
};
// The init object, the bridge and the clock are shared by the tests here, so each is put back even
// after a test that failed halfway.
afterEach(() => {
  Reflect.deleteProperty(globalThis, WINDOW_INIT_KEY);
  replaceBridges(null);
  vi.useRealTimers();
});

/**
 * One receiver at full rate, with nothing dropped and no movingFps. Each test overrides only the
 * fields it is about.
 */
const sending: NdiStatus = {
  status: 'running',
  receivers: 1,
  sendFps: 60,
  paintFps: 60,
  changeFps: 60,
  framesSent: 1,
  framesDropped: 0,
  lastFrameMs: 0,
  dropFps: 0,
};

test('the source is stored under a name that receivers can read, and only when it changed', async () => {
  const stored = { ...normalizeNdiSettings({}), sourceName: 'Show', defaultSourceName: 'QOR-TV' };
  // Answers with normalized settings, so a changed name comes back as it would be stored, not as
  // it was typed.
  const setNdiOutput = vi.fn(async (settings: NdiSettings) => ({
    ...normalizeNdiSettings(settings),
    defaultSourceName: 'QOR-TV',
  }));
  offer({ getNdiOutput: async () => stored, setNdiOutput });
  const { host } = show(<NdiOutputSection />);
  const name = () => host.querySelector('input') as HTMLInputElement;
  await expect.poll(() => name().value).toBe('Show');
  const type = async (text: string) => {
    flushSync(() => name().focus());
    // React puts its own value setter on the input to notice changes. An assignment through it
    // would make the input event look like no change, so the setter of the prototype is called
    // instead.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(name(), text);
    flushSync(() => name().dispatchEvent(new Event('input', { bubbles: true })));
    flushSync(() => name().blur());
  };
  // Trimmed, this is the name that is stored already, so no save may follow.
  await type(' Show ');
  expect(setNdiOutput).not.toHaveBeenCalled();
  await type('Race (live)');
  await expect.poll(() => name().value).toBe('Race live');
  expect(host.textContent).toContain('so they were left out');

  // The next save fails once: the toggle shows the new state at first, then falls back, and the
  // alert says why.
  setNdiOutput.mockRejectedValueOnce(new Error('away'));
  const toggle = host.querySelector('.ui-toggle') as HTMLElement;
  flushSync(() => toggle.click());
  expect(toggle.ariaPressed).toBe('true');
  await expect.poll(() => toggle.ariaPressed).toBe('false');
  expect(host.querySelector('[role=alert]')?.textContent).toBe('Not saved. Try again.');
});

test('only a source that nobody ever received points to the firewall', async () => {
  vi.useFakeTimers();
  const status = listeners<NdiStatus>();
  offer({ setNdiOutput: vi.fn(), onNdiStatus: status.subscribe });
  const { host } = show(<NdiOutputSection />);
  const tell = (change: Partial<NdiStatus>) => flushSync(() => status.emit({ ...sending, ...change }));
  const hint = () => host.textContent?.includes('firewall');
  // The timers run inside flushSync, so that state they set is drawn before the next check.
  const wait = () => flushSync(() => void vi.advanceTimersByTime(45_000));
  tell({ receivers: 0 });
  expect(hint()).toBe(false);
  wait();
  await vi.waitFor(() => expect(hint()).toBe(true));
  // One receiver is enough to show that the source can be reached, so the hint goes, and it isn't
  // back when that receiver leaves.
  tell({ receivers: 1 });
  tell({ receivers: 0 });
  expect(hint()).toBe(false);
});

// At a set rate of 60, floor(60 × 0.9) = 54 a second are enough, so 57 pass and 30 don't. With
// movingFps 25 the bar is floor(22.5) = 22: 24 pass, 5 don't. Without movingFps or drops 0 are
// expected, so a resting page is fine with 1. Any drops bring back the full 60. The reason is
// 'prep' only if processMs exceeds 1000 / 60, about 16.7: 25 does, 2 doesn't.
test.each<[string, Partial<NdiStatus>, object]>([
  ['nobody receives', { status: 'idle-throttled', receivers: 0, sendFps: 1 }, { kind: 'idle' }],
  ['nearly all go out', { sendFps: 57, movingFps: 1000 }, { kind: 'ok' }],
  ['none has gone out', { sendFps: 0, framesSent: 0 }, { kind: 'waiting' }],
  ['the page rests', { sendFps: 1, processMs: 25 }, { kind: 'ok' }],
  ['only a camera of 25 moves', { sendFps: 24, movingFps: 25 }, { kind: 'ok' }],
  [
    'a camera stutters',
    { sendFps: 5, processMs: 2, movingFps: 25 },
    { kind: 'behind', reason: 'rate', expected: 25 },
  ],
  [
    'each takes too long',
    { sendFps: 30, processMs: 25, movingFps: 1000 },
    { kind: 'behind', reason: 'prep', expected: 60 },
  ],
  [
    'the network is slow',
    { sendFps: 30, processMs: 2, dropFps: 9 },
    { kind: 'behind', reason: 'rate', expected: 60 },
  ],
])('pictures a second when %s', (_, change, result) => {
  expect(ndiPerformance({ ...sending, ...change }, 60)).toEqual(result);
});

test('the clip key is kept as the simulator’s machine knows it, and only if it can be pressed there', () => {
  const press = { ctrlKey: true, altKey: false, shiftKey: false };
  // toEqual ignores keys that are undefined, so modifiers that aren't pressed may be missing or
  // undefined.
  expect(clipHotkeyOf({ code: 'F9', ...press })).toEqual({
    vk: 120,
    ctrl: true,
    label: 'Ctrl+F9',
  });
  // A second modifier beside Ctrl is refused, though each of the two is a plain modifier.
  expect(clipHotkeyOf({ code: 'F9', ...press, shiftKey: true })).toBeNull();
  expect(clipHotkeyOf({ code: 'F20', ...press })).toBeNull();
});
