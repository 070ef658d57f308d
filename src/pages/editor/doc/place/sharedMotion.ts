import type { GraphicElement } from '#common/document/format/elements.ts';
import { patched } from '#common/lib/patched.ts';
import type { Rect } from '#common/lib/rects.ts';
import { movesAlike, sideOf } from '../motionSide.ts';
import { contains } from './freeSpot.ts';

type Motion = Pick<GraphicElement, 'enter' | 'exit'>;

/** How all of them come and go, as the last one to come does; undefined where they differ or are there at once. */
export function sharedMotion(elements: readonly GraphicElement[]): Motion | undefined {
  const delayOf = ({ enter }: Motion) => enter?.delayMs ?? 0;
  const latest = elements.toSorted((a, b) => delayOf(b) - delayOf(a));
  const [last] = latest;
  if (!last?.enter || last.enter.kind === 'none') return undefined;
  // What waits for its place on a panel that is wiped in says nothing of what stands elsewhere.
  const isFree = (one: GraphicElement) => !groundOf(one.frame, elements.slice(0, elements.indexOf(one)));
  const { enter = last.enter, exit } = (last.enter.kind === 'wipe' && latest.find(isFree)) || last;
  return elements.every((one) => one.enter && movesAlike(one.enter, enter)) ? { enter, exit } : undefined;
}

/** What fills more of its ground along the wipe is uncovered together with it. */
const WHOLE = 0.8;
/** Gone before the ground is wiped away from under it, ms. */
const LEAVES_MS = 100;

/**
 * A wipe uncovers a large panel bit by bit: what stands on it waits until its place is there. Else a piece of it would
 * hang in the open picture.
 */
export function motionOnGround(
  motion: Motion | undefined,
  place: Rect,
  around: readonly GraphicElement[],
): Motion | undefined {
  const { enter, exit } = motion ?? {};
  const ground = groundOf(place, around);
  if (enter?.kind !== 'wipe' || !ground?.enter) return motion;
  const { frame } = ground;
  const side = sideOf(enter);
  const [start, length, whole] =
    side === 'top' || side === 'bottom'
      ? [place.y - frame.y, place.h, frame.h]
      : [place.x - frame.x, place.w, frame.w];
  if (length > WHOLE * whole) return motion;
  const before = side === 'right' || side === 'bottom' ? whole - start - length : start;
  const { delayMs = 0, durationMs } = ground.enter;
  const waits = Math.round((delayMs + (durationMs * (before + length)) / whole) / 10) * 10;
  return {
    enter: { ...enter, delayMs: waits },
    exit: exit?.kind === 'wipe' ? { kind: 'fade', durationMs: LEAVES_MS } : exit,
  };
}

const groundOf = (place: Rect, below: readonly GraphicElement[]) =>
  below.findLast(({ type, off, frame }) => type === 'panel' && !off && contains(frame, place));

/** What has a motion of its own keeps it. */
export const withMotion = (element: GraphicElement, motion: Motion | undefined): GraphicElement =>
  motion && !element.enter && !element.exit ? patched(element, motion) : element;
