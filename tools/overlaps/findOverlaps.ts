// Each overlay is drawn alone first. Those that are painted over the same place are then put on air together, so that the
// program's own rules decide who gives way.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { Rect } from '#common/lib/rects.ts';
import { formsOf } from './forms.ts';
import { type Pictures, type Seen, stage } from './openPictures.ts';
import { type Painted, paintRects, sharedPart, shareOver } from './painted.ts';
import { canMeet } from './together.ts';

export interface Overlap {
  readonly below: OverlayKey;
  readonly above: OverlayKey;
  readonly settings: ScenePatch;
  readonly place: Rect;
  /** What can't be read for it. */
  readonly hidden: readonly string[];
  /**
   * PNG of the whole stage with both overlays on it, its ground still transparent.
   */
  readonly picture: Buffer;
}

/**
 * One for each form of an overlay that painted anything. Forms that stay empty have no entry and
 * so never make a pair.
 */
interface Alone {
  readonly overlay: OverlayKey;
  readonly settings: ScenePatch;
  readonly painted: Painted;
}

/**
 * What is to be drawn together, and what the rough grid expects of it. `place` and `px` come from
 * drawing each alone; the photographs decide later.
 */
interface Pair {
  readonly overlays: readonly [below: OverlayKey, above: OverlayKey];
  readonly settings: ScenePatch;
  readonly place: Rect;
  readonly px: number;
}

/** Enough to tell what may lie over each other, px. */
const ROUGHLY = 4;
/**
 * A dot of the rough grid stands for 4 × 4 = 16 px, so four shared dots are the least that makes a
 * pair.
 */
const LEAST_PX = 64;
/** Overlays that are drawn at a time. */
const AT_A_TIME = 80;
/** Around what is compared. */
const AIR = 8;
/** Shadows of letters and soft corners touch. */
const TOUCH_PX = 3;
/** Of a line of letters. */
const HIDDEN = 0.12;

/**
 * Expects the overlays in order from below, since the position in the list decides which of two is
 * `below`. Everything runs one after the other on one page: the index given to `see` counts within
 * the last draw, so a batch has to be compared before the next is drawn.
 */
export async function findOverlaps(
  pictures: Pictures,
  theme: ThemeState,
  overlays: readonly OverlayKey[],
  situation: string,
  isWanted: (below: OverlayKey, above: OverlayKey) => boolean,
): Promise<readonly Overlap[]> {
  const alone = await drawAlone(pictures, theme, overlays, situation);
  // Looking only at what follows in the list gives each pair once and never an overlay with
  // itself: a, b, c make a-b, a-c and b-c.
  const pairs = overlays.flatMap((below, index) =>
    overlays
      .slice(index + 1)
      .filter((above) => canMeet(below, above, theme.themeId) && isWanted(below, above))
      .flatMap((above) => pairsOf(alone, below, above)),
  );
  const found: Overlap[] = [];
  // Each picture holds two overlays, so 40 pictures make the 80 that are drawn at a time.
  for (const batch of batches(pairs, AT_A_TIME / 2)) {
    const shown = await pictures.draw(theme, batch, situation);
    for (const [index, pair] of batch.entries()) {
      // Fewer than two seen means that one gave way or did not show, so there is nothing to
      // compare.
      if ((shown[index]?.length ?? 0) < 2) continue;
      const overlap = await compare(pictures, index, pair);
      if (overlap) found.push(overlap);
    }
  }
  return found;
}

async function drawAlone(
  pictures: Pictures,
  theme: ThemeState,
  overlays: readonly OverlayKey[],
  situation: string,
): Promise<readonly Alone[]> {
  const all = overlays.flatMap((overlay) =>
    formsOf(overlay).map((settings) => ({ overlay, overlays: [overlay], settings })),
  );
  const alone: Alone[] = [];
  for (const batch of batches(all, AT_A_TIME)) {
    await pictures.draw(theme, batch, situation);
    // Answers in the order of the batch just drawn, which is why it is read before the next draw.
    const grounds = await pictures.grounds();
    for (const [index, { overlay, settings }] of batch.entries()) {
      const rects = grounds[index] ?? [];
      if (rects.length > 0) alone.push({ overlay, settings, painted: paintRects(stage, ROUGHLY, rects) });
    }
  }
  return alone;
}

/** In the forms that share most and least of the picture: who gives way asks for places, too. */
function pairsOf(alone: readonly Alone[], below: OverlayKey, above: OverlayKey): readonly Pair[] {
  const of = (key: OverlayKey) => alone.filter(({ overlay }) => overlay === key);
  // Every form of one against every form of the other: four of the leaderboard and two of
  // `stayed-out` are eight tries, all on dots already in memory, without drawing again.
  const pairs = of(below).flatMap((one) =>
    of(above).flatMap((other): readonly Pair[] => {
      const shared = sharedPart(one.painted, other.painted);
      if (!shared || shared.px < LEAST_PX) return [];
      // Merged by section only: if both forms set the same section, that of the upper one replaces
      // the other whole.
      const settings = { ...one.settings, ...other.settings };
      return [{ overlays: [below, above], settings, ...shared }];
    }),
  );
  // With a single pair `others` is empty and `least` undefined, so it is not drawn twice. Without
  // any, both are undefined and the filter leaves an empty list.
  const [most, ...others] = pairs.toSorted((a, b) => b.px - a.px);
  const least = others.at(-1);
  return [most, least].filter((pair) => pair !== undefined);
}

async function compare(pictures: Pictures, index: number, pair: Pair): Promise<Overlap | null> {
  const [below, above] = pair.overlays;
  const area = around(pair.place);
  // One after the other, not at once: `see` leaves a single overlay showing on the page while it
  // takes its photograph, and a second call would change the picture under the first.
  const lower = await pictures.see(index, below, area);
  const upper = await pictures.see(index, above, area);
  const shared = sharedPart(lower, upper);
  // The narrower side counts: a shared strip of 300 × 2 px is let go, one of 300 × 3 px is
  // reported.
  if (!shared || Math.min(shared.place.w, shared.place.h) < TOUCH_PX) return null;
  const { place } = shared;
  const hidden = hiddenIn(lower, upper);
  return {
    below,
    above,
    settings: pair.settings,
    place,
    hidden,
    picture: await pictures.photographAll(index),
  };
}

/**
 * Cut off at the edges of the stage: x 2 and w 100 become x 0 and w 110, as the left side has only
 * 2 px of air to give.
 */
function around({ x, y, w, h }: Rect): Rect {
  const [left, top] = [Math.max(0, x - AIR), Math.max(0, y - AIR)];
  return {
    x: left,
    y: top,
    w: Math.min(stage.w, x + w + AIR) - left,
    h: Math.min(stage.h, y + h + AIR) - top,
  };
}

/**
 * A line counts as hidden when the upper overlay paints more than 12 % of its box, as far as that
 * lies in the compared area. For a box of 200 × 20 px that is more than 480 of 4000 dots.
 */
const hiddenIn = (lower: Seen, upper: Seen) =>
  lower.letters.flatMap((line) => (shareOver(upper, line) > HIDDEN ? line.text : []));

/**
 * The last batch may be shorter: 100 by 40 gives 40, 40 and 20. An empty list gives none, so
 * nothing is drawn for it.
 */
function* batches<T>(all: readonly T[], size: number): Generator<readonly T[]> {
  for (let at = 0; at < all.length; at += size) yield all.slice(at, at + size);
}
