// A page whose time goes on only as it is told to, so that a busy machine shows the same motion as a quick one.
import type { Page } from 'playwright-core';

declare global {
  var drawFrame: typeof requestAnimationFrame;
  var heldAnimations: Set<Animation> | undefined;
}

/** At 0 new animations would never begin. */
const NEARLY_STILL = 0.001;
const SAME_MS = 50;
const CATCH_UP_MS = 300;

export async function stillClock(page: Page) {
  // What the clock puts in its place never comes by itself.
  await page.addInitScript(() => {
    globalThis.drawFrame = requestAnimationFrame.bind(globalThis);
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
    async goOn(): Promise<void> {
      await page.evaluate(() => {
        for (const animation of globalThis.heldAnimations ?? []) {
          if (animation.playState === 'paused') animation.play();
        }
      });
      await page.clock.resume();
      await catchUp();
    },
  };
}

/** Those of the browser don't follow the page's clock. Runs in the page. */
function moveAnimations(ms: number): void {
  const held = globalThis.heldAnimations;
  for (const animation of document.getAnimations()) {
    if (held?.has(animation)) {
      if (animation.playState !== 'paused') continue;
      const next = Number(animation.currentTime) + ms;
      const end = Number(animation.effect?.getComputedTiming().endTime ?? 0);
      if (next >= end) animation.finish();
      else animation.currentTime = next;
    } else if (animation.playState === 'running') {
      held?.add(animation);
      animation.pause();
      animation.currentTime = 0;
    }
  }
}
