// Has overlays drawn over each other as they are on air, and photographs them one by one.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser } from 'playwright-core';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { Rect } from '#common/lib/rects.ts';
import type { Letters } from '../../src/pages/core/frame/painted.ts';
import type { Field } from '../../src/pages/editor/checks/combinations/hardRace.ts';
import type { AirPicture } from '../../src/pages/editor/checks/overlaps/OverlapsPage.tsx';
import { type Painted, readPainted } from './painted.ts';

/**
 * What one overlay paints within an area, with its lines of letters kept apart so that hidden text
 * can be named.
 */
export interface Seen extends Painted {
  readonly letters: readonly Letters[];
}

const STAGE = { width: 1920, height: 1080 };
export const stage: Rect = { x: 0, y: 0, w: STAGE.width, h: STAGE.height };
/** On a busy machine pages take long. */
const PAGE_MS = 120_000;
const LOOK_MS = 200;
/** As often as that nothing may have moved. */
const STILL_LOOKS = 3;
/** Some never rest. */
const MOST_MS = 6000;

export async function openPictures(browser: Browser, url: string) {
  // The viewport is as large as the stage, so a place on the page and a place in the picture are
  // the same numbers. Less motion lets overlays come to rest sooner.
  const page = await browser.newPage({ viewport: STAGE, reducedMotion: 'reduce' });
  page.setDefaultTimeout(PAGE_MS);
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${url}#/overlaps`);
  await page.waitForFunction(() => globalThis.overlaps?.isReady());
  const camera = await page.context().newCDPSession(page);
  // Without this the page would have an opaque white ground, and the alpha by which `readPainted`
  // tells paint from air would be full everywhere.
  await camera.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });

  /** Answers which overlays of each picture are seen. */
  async function draw(
    theme: ThemeState,
    pictures: readonly AirPicture[],
    situation: string,
    field?: Field,
  ): Promise<readonly (readonly string[])[]> {
    await page.evaluate(([look, all, race, drivers]) => globalThis.overlaps?.draw(look, all, race, drivers), [
      theme,
      pictures,
      situation,
      field,
    ] as const);
    let before: string | null = null;
    let drawnAt = Number.POSITIVE_INFINITY;
    // Waits until the state was the same three times in a row. The first look has nothing to
    // compare with, so that takes four looks, at least 800 ms. The limit of 6 s counts from the
    // first state that is not null: until then `drawnAt` is infinite and the difference stays
    // below any limit.
    for (let still = 0; still < STILL_LOOKS && Date.now() - drawnAt < MOST_MS; ) {
      await sleep(LOOK_MS);
      const now = await page.evaluate(() =>
        document.fonts.ready.then(() => globalThis.overlaps?.state() ?? null),
      );
      if (now !== null) drawnAt = Math.min(drawnAt, Date.now());
      // One change, or a state of null, starts the count again.
      still = now !== null && now === before ? still + 1 : 0;
      before = now;
    }
    return page.evaluate(() => globalThis.overlaps?.shown() ?? []);
  }

  async function photograph({ x, y, w, h }: Rect): Promise<Buffer> {
    const { data } = await camera.send('Page.captureScreenshot', {
      format: 'png',
      optimizeForSpeed: true,
      clip: { x, y, width: w, height: h, scale: 1 },
    });
    return Buffer.from(data, 'base64');
  }

  /** Where each picture is painted, roughly. */
  const grounds = () => page.evaluate(() => globalThis.overlaps?.grounds() ?? []);

  /** What one overlay paints there. */
  async function see(picture: number, overlay: OverlayKey, area: Rect): Promise<Seen> {
    // Leaves only this overlay showing and must be finished before the photograph. The page stays
    // that way, so calls for one page have to follow each other.
    const letters = await page.evaluate(([at, key]) => globalThis.overlaps?.only(at, key) ?? [], [
      picture,
      overlay,
    ] as const);
    return { ...(await readPainted(await photograph(area), area, letters)), letters };
  }

  /** All that is on air together. */
  async function photographAll(picture: number): Promise<Buffer> {
    // Without a key the whole picture shows again, which undoes what `see` left. `void` keeps the
    // answer from being sent back.
    await page.evaluate((at) => void globalThis.overlaps?.only(at), picture);
    return photograph(stage);
  }

  // All of these work on what the last `draw` put on the page; picture numbers from an earlier one
  // no longer hold.
  return { page, draw, grounds, see, photographAll };
}

export type Pictures = Awaited<ReturnType<typeof openPictures>>;
