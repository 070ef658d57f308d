/*
 * Drives the service with a fake page and a sink that sends nothing, on fake time. Each test
 * applies settings, makes one of the two halves fail or rest, moves the clock and compares the
 * shown status with the number of windows made and sink starts. Those counts tell a repair of one
 * half from a full restart. The order inside a test matters, because retry pauses and remembered
 * failures carry over from one step to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { normalizeNdiSettings } from '#common/domain/ndiSettings.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import { FIRST_RETRY_MS, REPAINT_AFTER_MS, STALL_MS } from './constants.ts';
import { type CaptureWindow, NdiService } from './ndiService.ts';
import type { PaintFrame } from './ndiSink.ts';
import { NullNdiSink } from './nullNdiSink.ts';

beforeEach(() => {
  // No clock is passed to the service, so it reads performance.now; the stall test needs that to
  // move together with the timers.
  vi.useFakeTimers();
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

const quiet = { debug() {}, info() {}, warn() {}, error() {} };
const paint: PaintFrame = { width: 1920, height: 1080, dirty: null, read: () => new Uint8Array() };
const on = (change: Partial<NdiSettings> = {}) => normalizeNdiSettings({ enabled: true, ...change });

/** A page that paints when it is asked to, while `isPainting`. */
class FakeWindow implements CaptureWindow {
  sizeMismatch = false;
  isDestroyed = false;
  isPainting = true;
  rate = 0;
  loads = 0;
  paint: (paint: PaintFrame) => void = () => {};
  gone: (reason: string) => void = () => {};
  onPaint(listener: (paint: PaintFrame) => void) {
    this.paint = listener;
  }
  onGone(listener: (reason: string) => void) {
    this.gone = listener;
  }
  onEmptyFrame() {}
  setFrameRate(rate: number) {
    this.rate = rate;
  }
  /**
   * Paints synchronously, so a page that merely rests answers the watchdog within the same tick.
   */
  invalidate() {
    if (this.isPainting) this.paint(paint);
  }
  async movingFps() {
    return 0;
  }
  async load() {
    this.loads += 1;
  }
  destroy() {
    this.isDestroyed = true;
  }
}

function start(serverReady: Promise<unknown> = Promise.resolve()) {
  const output = new NullNdiSink();
  const starts = vi.spyOn(output, 'start');
  const windows: FakeWindow[] = [];
  // Overrides for windows made from now on; those that exist keep what they had.
  const next: { load?: () => Promise<void>; sizeMismatch?: boolean } = {};
  const service = new NdiService({
    output,
    serverReady,
    createCaptureWindow: () => {
      // An own load property hides the method of the class, and deleting it from next gives later
      // windows the normal load back.
      const window = Object.assign(new FakeWindow(), next);
      windows.push(window);
      return window;
    },
    log: quiet,
  });
  const shown = () => service.getStatus().status;
  // Advancing by zero lets the pending promises of the service's loop run without any retry or
  // watchdog timer coming due.
  const settle = () => vi.advanceTimersByTimeAsync(0);
  const apply = (settings: NdiSettings) => {
    service.apply(settings);
    return settle();
  };
  const window = () => windows.at(-1) as FakeWindow;
  return { output, starts, windows, window, next, service, shown, settle, apply };
}

test('the page is painted at full rate only while somebody receives it', async () => {
  const { output, starts, windows, window, shown, apply } = start();
  expect(shown()).toBe('disabled');
  await apply(on({ fps: 50 }));
  expect([shown(), window().rate]).toEqual(['idle-throttled', 1]);
  output.setReceivers(2);
  expect([shown(), window().rate]).toEqual(['running', 50]);
  // Rate and opacity change in place, hence still one start and one window below. A new source
  // name replaces both.
  await apply(on({ fps: 25, alpha: false }));
  expect([window().rate, output.getSettings()?.alpha]).toEqual([25, false]);
  expect([starts.mock.calls.length, windows.length]).toEqual([1, 1]);
  await apply(on({ sourceName: 'Second show' }));
  expect([starts.mock.calls.length, windows.length]).toEqual([2, 2]);
  expect(windows[0]?.isDestroyed).toBe(true);
  // It had run, so it ends as stopped; an output that never got past the wait for the server shows
  // disabled, as in the next test.
  await apply(normalizeNdiSettings({}));
  expect([shown(), window().isDestroyed]).toEqual(['stopped', true]);
});

test('switching off ends the wait for the server at once', async () => {
  const { shown, apply, windows } = start(new Promise(() => {}));
  await apply(on());
  expect(shown()).toBe('waiting-for-server');
  await apply(normalizeNdiSettings({}));
  expect([shown(), windows.length]).toEqual(['disabled', 0]);
});

test('a missing module is told, and tried again only with other settings', async () => {
  const { output, starts, shown, apply } = start();
  output.startFailure = 'native-addon-missing';
  await apply(on());
  // Two minutes pass without a second start, since this failure schedules no retry. The change of
  // rate below does not count as other settings either, but a new width does.
  await vi.advanceTimersByTimeAsync(120_000);
  await apply(on({ fps: 25 }));
  expect([shown(), starts.mock.calls.length]).toEqual(['native-addon-missing', 1]);
  output.startFailure = null;
  await apply(on({ width: 1280 }));
  expect(shown()).toBe('idle-throttled');
});

test('a capture that ended comes back, each time after a longer pause', async () => {
  const { starts, windows, window, shown, apply, next } = start();
  await apply(on());
  // Only the second window gets this load. The first one is already up and is ended by hand below.
  next.load = async () => {
    throw new Error('no browser');
  };
  window().gone('render-process-gone:closed');
  expect(shown()).toBe('crashed-restarting');
  await vi.advanceTimersByTimeAsync(FIRST_RETRY_MS);
  expect([shown(), windows.length]).toEqual(['osr-load-failed', 2]);
  delete next.load;
  // The second pause is longer than the first: one more FIRST_RETRY_MS is not enough, two are. The
  // third window then loads, and the sender was started just once throughout.
  await vi.advanceTimersByTimeAsync(FIRST_RETRY_MS);
  expect(windows.length).toBe(2);
  await vi.advanceTimersByTimeAsync(FIRST_RETRY_MS);
  expect([shown(), windows.length, starts.mock.calls.length]).toEqual(['idle-throttled', 3, 1]);
});

test('a sender that ended comes back beside the page that goes on', async () => {
  const { output, starts, windows, shown, apply } = start();
  await apply(on());
  // Only the sink fails here, so the retry starts it a second time and keeps the one window.
  output.setStatus('crashed-restarting');
  expect(shown()).toBe('crashed-restarting');
  await vi.advanceTimersByTimeAsync(FIRST_RETRY_MS);
  expect([shown(), starts.mock.calls.length, windows.length]).toEqual(['idle-throttled', 2, 1]);
});

test('a page that rests is left alone; one that hangs is loaded again, then replaced', async () => {
  const { output, windows, window, shown, apply } = start();
  await apply(on());
  output.setReceivers(1);
  // The watchdog asks the resting page for a paint, gets one, and the gap starts anew; so there is
  // no reload even after ten limits.
  await vi.advanceTimersByTimeAsync(STALL_MS * 10);
  expect([shown(), window().loads]).toEqual(['running', 1]);
  window().isPainting = false;
  // The first limit without a paint brings a reload in the same window. The load succeeds, but the
  // stall stays on show because no paint follows.
  await vi.advanceTimersByTimeAsync(STALL_MS + REPAINT_AFTER_MS);
  expect([shown(), window().loads]).toEqual(['capture-stalled', 2]);
  // After a second limit the window is given up, and its replacement comes one retry pause later,
  // painting again.
  await vi.advanceTimersByTimeAsync(STALL_MS + REPAINT_AFTER_MS + FIRST_RETRY_MS);
  expect([shown(), windows.length, windows[0]?.isDestroyed]).toEqual(['running', 2, true]);
});

test('a size that the page can not have is not tried again', async () => {
  const { windows, shown, apply, next } = start();
  next.sizeMismatch = true;
  await apply(on({ width: 3840 }));
  await vi.advanceTimersByTimeAsync(120_000);
  expect([shown(), windows.length]).toEqual(['osr-load-failed', 1]);
  delete next.sizeMismatch;
  // Without the width of 3840 the settings have another key, which clears the remembered failure.
  await apply(on());
  expect(shown()).toBe('idle-throttled');
});

test('once retired it ends all and stays off', async () => {
  const { service, window, output, shown, apply } = start();
  await apply(on());
  await service.retire();
  // These settings would normally start a new output, but after retire they are ignored.
  await apply(on({ sourceName: 'Late' }));
  expect([shown(), window().isDestroyed, output.getStatus().status]).toEqual(['stopped', true, 'stopped']);
});
