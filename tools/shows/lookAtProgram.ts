// What viewers would mind on the program page, where graphics stand beside each other at their own places.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { intersects } from '#common/lib/rects.ts';
import { drawnBoxes } from '../checks/drawnBoxes.ts';
import type { Looked } from '../checks/drawnTexts.ts';
import { isBare, type SeenText, seenTexts } from '../checks/seenTexts.ts';
import { crawls, faultIn, type Seen } from '../combinations/faultIn.ts';
import { layoutFaults } from '../combinations/layoutFaults.ts';
import { type Painted, readPainted, sharedPart, shareOver } from '../overlaps/painted.ts';
import { englishFor } from './englishWords.ts';
import { graphicsOn } from './graphicsOn.ts';

const stage = { x: 0, y: 0, w: 1920, h: 1080 };
const WHOLE_PAGE = 'html';
const lookedIn = (within: string): Looked => ({ pictures: within, drawnBy: 'data-overlay', isFramed: true });
const LOOK_MS = 400;
const STILL_LOOKS = 3;
/** At least as often the page draws itself. */
const FRAME_MS = 50;
/** On a busy machine the first picture takes long. */
const DRAWN_MS = 120_000;
/** Some never rest. */
const MOST_LOOKS = 25;
/** What is on its way in one look, as pages that turn or titles before a board, is no fault. */
const LOOK_AGAIN_MS = [400, 3000];
/** Paler letters are ornaments. */
const PALE = 0.35;
/** Shadows, outlines and soft corners touch, px. */
const TOUCH = 8;

/** What is looked at. */
interface View {
  readonly page: Page;
  /** The viewers'. */
  readonly language: string | null;
  /** Selector of the picture. */
  readonly within: string;
}

export async function lookAtProgram(page: Page, language: string | null = 'en'): Promise<readonly Seen[]> {
  const isDrawn = await page.waitForFunction(hasWords, null, { timeout: DRAWN_MS }).then(
    () => true,
    () => false,
  );
  // Every show has at least its tower.
  if (!isDrawn) return [{ overlay: 'leaderboard', what: 'empty', text: '', detail: 'nothing is drawn' }];
  await settled(page);
  return lookAt({ page, language, within: WHOLE_PAGE });
}

export async function lookAt({ page, language, within }: View): Promise<readonly Seen[]> {
  const layers = await paintedLayers(page, within);
  const hidden = new Set<string>(behind(layers).map(({ key }) => key));
  const texts = await surely(page, async () =>
    (await textFaults(page, language, lookedIn(within))).filter(({ overlay }) => !hidden.has(overlay)),
  );
  const lying = overlapsIn(layers).length > 0 ? await surely(page, () => overlaps(page, within)) : [];
  return [...texts, ...lying, ...(await surely(page, () => needlesslyHidden(page, within)))];
}

/** Runs in the page. */
function hasWords(): boolean {
  return [...document.querySelectorAll('.layout-root')].some(
    (one) => one.checkVisibility() && one.textContent.trim() !== '',
  );
}

export async function surely(
  page: Page,
  see: (page: Page) => Promise<readonly Seen[]>,
): Promise<readonly Seen[]> {
  let found = await see(page);
  for (const ms of LOOK_AGAIN_MS) {
    if (found.length === 0) break;
    await passes(page, ms);
    const again = new Set((await see(page)).map(keyOf));
    found = found.filter((one) => again.has(keyOf(one)));
  }
  return found;
}

const keyOf = ({ overlay, what, text }: Seen) => `${overlay} ${what} ${text}`;

export async function textFaults(
  page: Page,
  language: string | null,
  looked = lookedIn(WHOLE_PAGE),
): Promise<readonly Seen[]> {
  const [all = []] = await seenTexts(page, [page.mainFrame()], [stage], looked);
  const texts = all.filter(({ isAway }) => !isAway);
  const boxes = await drawnBoxes(page.mainFrame(), looked);
  const laidOut = layoutFaults(texts, boxes, (id) => crawls.has(id as OverlayKey)).map(
    ({ id, ...fault }) => ({ ...fault, overlay: id as OverlayKey }),
  );
  const isEnglish = englishFor(language);
  const foreign = texts
    .filter(({ text }) => isEnglish(text))
    .map(({ id, text }): Seen => ({ overlay: id as OverlayKey, what: 'English', text, detail: '' }));
  return [...texts.flatMap((text) => faultIn(text) ?? bareIn(text) ?? []), ...laidOut, ...foreign];
}

function bareIn(seen: SeenText): Seen | null {
  const { id, text, race, opacity } = seen;
  if (opacity <= PALE || !isBare(seen)) return null;
  return { overlay: id as OverlayKey, what: 'bare', text, detail: `${Math.round(100 * race)} % race` };
}

/** Once its texts stand where they stood. */
export async function settled(page: Page): Promise<void> {
  let before = '';
  for (let looks = 0, still = 0; still < STILL_LOOKS && looks < MOST_LOOKS; looks++) {
    await passes(page, LOOK_MS);
    const now = await page.evaluate(() =>
      [...document.querySelectorAll('[data-overlay]')]
        .map((one) => `${one.textContent?.length} ${one.getAttribute('data-covered')}`)
        // Cards that come one after the other have their words from the start.
        .concat(String(document.getAnimations().length))
        .join(),
    );
    still = now === before ? still + 1 : 0;
    before = now;
  }
}

/** A busy machine draws nothing for a while: the page has to get on as far as it does on others. */
async function passes(page: Page, ms: number): Promise<void> {
  await Promise.all([
    sleep(ms),
    page.evaluate(async (frames) => {
      for (let drawn = 0; drawn < frames; drawn++)
        await new Promise((resolve) => requestAnimationFrame(resolve));
    }, ms / FRAME_MS),
  ]);
}

interface Layer {
  readonly key: string;
  readonly dots: Painted;
}

/** Of 1. */
const WHOLE = 0.99;
const isWhole = ({ dots }: Layer) => shareOver(dots, stage) > WHOLE;

/** Nobody sees what stands behind a graphic that fills the picture. */
const behind = (layers: readonly Layer[]) => layers.slice(0, Math.max(0, layers.findLastIndex(isWhole)));

export const overlaps = async (page: Page, within = WHOLE_PAGE) =>
  overlapsIn(await paintedLayers(page, within));

/** Two graphics that are painted at one place. */
function overlapsIn(layers: readonly Layer[]): readonly Seen[] {
  const shown = layers.slice(layers.findLastIndex(isWhole) + 1);
  return shown.flatMap(({ key, dots }, index) =>
    shown.slice(index + 1).flatMap((other): readonly Seen[] => {
      const shared = sharedPart(dots, other.dots);
      if (!shared || Math.min(shared.place.w, shared.place.h) < TOUCH) return [];
      const { x, y, w, h } = shared.place;
      const detail = `${[w, h].map(Math.round).join(' × ')} at ${[x, y].map(Math.round).join(',')}`;
      return [{ overlay: key as OverlayKey, what: 'under', text: other.key, detail }];
    }),
  );
}

/** Graphics that make room for one that isn't there: viewers have a hole. */
async function needlesslyHidden(page: Page, within: string): Promise<readonly Seen[]> {
  const graphics = await graphicsOn(page, within);
  return graphics.flatMap(({ key, coveredBy }): readonly Seen[] => {
    // Where it stands just now says little: the next page of a board can be wider.
    const isThere = graphics.some((other) => other.key === coveredBy);
    return !coveredBy || isThere
      ? []
      : [{ overlay: key as OverlayKey, what: 'hidden for', text: coveredBy, detail: 'which is not there' }];
  });
}

/** What each graphic paints, the lowest first. Pictures take long: those that stand alone are left out. */
async function paintedLayers(page: Page, within: string): Promise<readonly Layer[]> {
  const graphics = (await graphicsOn(page, within)).filter(({ isSeen }) => isSeen);
  const meeting = graphics.filter((one) =>
    graphics.some((other) => other !== one && intersects(one.area, other.area)),
  );
  const camera = await page.context().newCDPSession(page);
  await camera.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });
  const painted: Layer[] = [];
  for (const { key } of meeting) {
    const alone = await page.addStyleTag({
      content: `.layout-root:not([data-overlay="${key}"]) { opacity: 0 !important; transition: none !important }`,
    });
    const { data } = await camera.send('Page.captureScreenshot', { format: 'png', optimizeForSpeed: true });
    await alone.evaluate((sheet) => (sheet as HTMLElement).remove());
    painted.push({ key, dots: await readPainted(Buffer.from(data, 'base64'), stage, []) });
  }
  await camera.detach();
  return painted;
}
