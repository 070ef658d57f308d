/*
 * Drives the pacer with a sender whose frames stay pending until the test finishes or fails them,
 * and with a clock that stands still until the test moves it. That makes visible which picture is
 * being sent while the next is prepared, when the buffers of regions are released, and when a
 * still picture is repeated.
 */
import { expect, test, vi } from 'vitest';
import { normalizeNdiSettings } from '#common/domain/ndiSettings.ts';
import { FrameAssembler } from './frameAssembler.ts';
import { FramePacer } from './framePacer.ts';
import type { NdiVideoFrame } from './ndiBinding.ts';

const rect = { x: 0, y: 0, w: 1, h: 1 };
const region = (value: number) => ({ bytes: new Uint8Array(4).fill(value), width: 1, height: 1, rect });
/**
 * setImmediate runs after all promise steps that are ready, so the pacer has gone as far as it can
 * without the sender.
 */
const settled = () => new Promise(setImmediate);

/** A sender that takes each frame when the test says so. */
function start() {
  const frames: (NdiVideoFrame & { finish: () => void; fail: (error: Error) => void })[] = [];
  const clock = { nowMs: 0, receivers: 1 };
  const warn = vi.fn();
  const pacer = new FramePacer({
    sender: {
      video: (frame) => new Promise<void>((finish, fail) => frames.push({ ...frame, finish, fail })),
      connections: () => clock.receivers,
      destroy() {},
    },
    settings: normalizeNdiSettings({ fps: 50, alpha: false }),
    assembler: new FrameAssembler(),
    now: () => clock.nowMs,
    warn,
  });
  return { pacer, frames, clock, warn };
}

test('no picture changes while it is being sent, and every region comes back', async () => {
  const { pacer, frames, warn } = start();
  const release = vi.fn();
  for (const value of [1, 2, 3]) pacer.frame(region(value), release);
  await settled();
  // The second is ready; the third would have to go where the first still is.
  expect([frames.length, release.mock.calls.length, frames[0]?.data[0]]).toEqual([1, 2, 1]);
  // A failed send also frees its picture: the second goes out and the third region can be prepared
  // where the first was.
  frames[0]?.fail(new Error('no network'));
  await settled();
  expect([frames.length, release.mock.calls.length, frames[1]?.data[0]]).toEqual([2, 3, 2]);
  frames[1]?.finish();
  await settled();
  frames[2]?.finish();
  await settled();
  // Three were tried but the failed one doesn't count. Each region covers the whole 1 × 1 picture,
  // hence 100 percent.
  expect(pacer.stats()).toMatchObject({ framesSent: 2, changedPct: 100 });
  expect(warn).toHaveBeenCalledWith('[ndi.worker] send error:', 'no network');
  // A region at x 1 lies outside the picture. It is refused, yet its buffer has to come back as
  // well.
  pacer.frame({ ...region(4), rect: { ...rect, x: 1 } }, release);
  await settled();
  expect(release).toHaveBeenCalledTimes(4);
});

test('a still picture is repeated once a second, and declares the rate that it has', async () => {
  const { pacer, frames, clock } = start();
  // Nothing may go out before the first region, even though no send has ever happened.
  pacer.tick();
  pacer.frame(region(1), () => {});
  await settled();
  frames[0]?.finish();
  await settled();
  clock.receivers = 0;
  // The first send ended at 0, so 999 is too early and 1000 is due. At 1250 only 250 ms have
  // passed since the repeat.
  for (const [nowMs, sent] of [
    [999, 1],
    [1000, 2],
    [1250, 2],
  ] as const) {
    clock.nowMs = nowMs;
    pacer.tick();
    await settled();
    expect(frames.length).toBe(sent);
    if (nowMs === 1000) frames[1]?.finish();
    await settled();
  }
  // The rate is given in thousandths: 50 pictures a second with a receiver, one without.
  expect(frames.map(({ frameRateN }) => frameRateN)).toEqual([50_000, 1000]);
  // stop() takes effect at once, so the tick at 9000 sends nothing though a repeat is long
  // overdue.
  const stopping = pacer.stop();
  clock.nowMs = 9000;
  pacer.tick();
  await stopping;
  expect(frames.length).toBe(2);
});
