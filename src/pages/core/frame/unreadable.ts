// Overlays that nothing takes off and of which viewers read nothing all the same: the operator has laid another one over
// them, or an advert fills the picture.
import { type Rect, sharedArea } from '#common/lib/rects.ts';
import { sum } from '#common/lib/sum.ts';
import { measureOverlay } from '../edit/measureOverlayBox.ts';
import { lettersIn, paintedIn } from './painted.ts';

/** Of the place that an overlay's letters take; with more of it hidden nobody can say what it tells. */
const HIDDEN = 0.4;
/** Of its area. What less of it meets isn't looked at letter by letter: that costs time on air. */
const MET = 0.15;

/** They are over before anybody has read of them. */
const wipes: readonly string[] = ['stings', 'flag-stings'];

/**
 * Overlay key → the one over it. `overlays`: all that is seen, from below; also those that stand in others, and those that
 * make room and would be seen without it.
 */
export function unreadableUnder(overlays: readonly HTMLElement[]): Readonly<Record<string, string>> {
  const frames = overlays.filter(
    ({ classList, dataset }) => classList.contains('layout-root') && !wipes.includes(dataset.overlay ?? ''),
  );
  if (frames.length < 2) return {};
  const placed = frames.flatMap((frame) => {
    const box = measureOverlay(frame);
    return box
      ? [{ frame, key: frame.dataset.overlay ?? '', box, over: null as readonly Rect[] | null }]
      : [];
  });
  const under: Record<string, string> = {};
  for (const [index, { frame, key, box }] of placed.entries()) {
    const above = placed
      .slice(index + 1)
      .filter((other) => !isAway(other.frame) && sharedArea(other.box, box) > MET * box.w * box.h);
    if (above.length === 0) continue;
    const letters = lettersIn(frame);
    const parts: readonly Rect[] = letters.length > 0 ? letters : [box];
    for (const other of above) {
      other.over ??= [...paintedIn(other.frame, stage(), isSolid), ...lettersIn(other.frame)];
      const grounds = other.over;
      const hidden = parts.map((part) => Math.max(0, ...grounds.map((ground) => sharedArea(ground, part))));
      if (sum(hidden) > HIDDEN * sum(parts.map(({ w, h }) => w * h))) under[key] = other.key;
    }
  }
  return under;
}

const isAway = ({ dataset }: HTMLElement) => dataset.yields !== undefined;
const stage = (): Rect => ({ x: 0, y: 0, w: innerWidth, h: innerHeight });

/** Whether what lies below can't be read through it. */
function isSolid(element: Element): boolean {
  const { backgroundColor, backgroundImage } = getComputedStyle(element);
  if (alphaOf(backgroundColor) > SOLID) return true;
  if (/^(IMG|VIDEO|CANVAS|IFRAME)$/.test(element.tagName)) return !isRoundTheRace(element);
  if (backgroundImage === 'none') return false;
  return (backgroundImage.match(/(?:rgba?|color)\([^)]*\)/g) ?? []).every(
    (colour) => alphaOf(colour) > SOLID,
  );
}

const SOLID = 0.5;

/** "rgba(8, 9, 12, 0.4)"; mixed ones are "color(srgb 0.03 0.04 0.05 / 0.4)". */
function alphaOf(colour: string): number {
  const [, alpha = '1'] = /(?:^rgba\(.*,|\/)\s*([\d.]+)\)$/.exec(colour) ?? [];
  return Number(alpha);
}

/** A picture of that size in a graphic lets the race through, or there would be none to see. */
function isRoundTheRace(element: Element): boolean {
  const { width, height } = element.getBoundingClientRect();
  return width * height > (innerWidth * innerHeight) / 2;
}
