// A page whose time goes on only as it is told to, so that a busy machine shows the same motion as a quick one.
import type { Page } from 'playwright-core';

declare global {
  var drawFrame: typeof requestAnimationFrame;
  var realNow: () => number;
  var heldAnimations: Set<Animation> | undefined;
  /** What `page.clock` calls, too. */
  var __pwClock: { readonly controller: { runFor(ms: number): Promise<void> } };
}

/** At 0 new animations would never begin. */
const NEARLY_STILL = 0.001;
const SAME_MS = 50;
const CATCH_UP_MS = 300;

export async function stillClock(page: Page) {
  // What the clock puts in its place never comes by itself.
  await page.addInitScript(() => {
    globalThis.drawFrame = requestAnimationFrame.bind(globalThis);
    globalThis.realNow = performance.now.bind(performance);
  });
  await page.clock.install();
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  const setRate = (playbackRate: number) => browser.send('Animation.setPlaybackRate', { playbackRate });
  /** Animations that a script dates by the page's clock would else begin only when theirs gets there. */
  async function catchUp(): Promise<void> {
    const behind = () => page.evaluate(() => performance.now() - Number(document.timeline.currentTime));
    for (let ms = await behind(); Math.abs(ms) > SAME_MS; ms = await behind()) {
      await setRate(Math.max(0.1, 1 + ms / CATCH_UP_MS));
    }
    await setRate(1);
  }
  return {
    async stop(): Promise<void> {
      await setRate(NEARLY_STILL);
      await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000);
      await page.evaluate(() => {
        globalThis.heldAnimations = new Set();
      });
    },
    async runFor(ms: number): Promise<void> {
      await page.clock.runFor(ms);
      await page.evaluate(moveAnimations, ms);
    },
    /** Looks at each frame. All in the page: on a busy machine each question to it takes longer than the frame. */
    playFrames: (frames: number, ms: number, from: number) =>
      page.evaluate(playFrames, [frames, ms, from, `(${moveAnimations})`] as const),
    async goOn(): Promise<void> {
      await page.clock.resume();
      await catchUp();
    },
  };
}

/** Those of the browser don't follow the page's clock. Runs in the page. */
function moveAnimations(ms: number): void {
  const held = globalThis.heldAnimations;
  for (const animation of document.getAnimations()) {
    // Not paused: the program asks whether one is running.
    if (animation.playState !== 'running') continue;
    const next = held?.has(animation) ? Number(animation.currentTime) + ms : 0;
    const end = Number(animation.effect?.getComputedTiming().endTime ?? 0);
    held?.add(animation);
    if (next >= end && next > 0) animation.finish();
    else animation.currentTime = next;
  }
}

/** Not quicker than it is on air: the service answers in its own time. Runs in the page. */
async function playFrames([frames, ms, from, move]: readonly [
  number,
  number,
  number,
  string,
]): Promise<void> {
  // biome-ignore lint/security/noGlobalEval: a function of this file, which the page doesn't have
  const moveAll = globalThis.eval(move) as typeof moveAnimations;
  for (let frame = 1; frame <= frames; frame++) {
    const due = globalThis.realNow() + ms;
    await globalThis.__pwClock.controller.runFor(ms);
    moveAll(ms);
    await globalThis.look?.(from + frame * ms);
    while (globalThis.realNow() < due) await new Promise((done) => globalThis.drawFrame(done));
  }
}
