// What comes into a graphic finds its place there, all of it together.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import { intersects, type Rect, sharedRect } from '#common/lib/rects.ts';
import { overlayOf } from '../typeInfo.ts';
import { avoidStacking } from './avoidStacking.ts';
import { contains, findFreeSpot, placeAround } from './freeSpot.ts';
import { boundsOf, keptIn, movedBy } from './keptIn.ts';
import { onWholePicture, withRoomFor } from './roomFor.ts';
import { safePicture } from './screenPlace.ts';
import type { Source, Spot } from './spot.ts';
import { coversBox, hostPanelFor, innerPadding } from './textHosts.ts';
import { isText } from './textRoles.ts';

/** Together: at the place that was named, else in what is seen, where they hide nothing. */
export function withPlaced(
  before: GraphicDoc,
  elements: readonly GraphicElement[],
  spot: Spot,
  selectedId?: string,
): GraphicDoc {
  const bounds = boundsOf(elements);
  if (!bounds) return before;
  // Copies have a place of their own, wherever the pointer rests.
  const wanted = spot.at ?? (spot.from ? null : spot.pointer);
  const isBeside = wanted && !holds({ x: 0, y: 0, ...before.box }, wanted);
  const room = withRoomFor(before, bounds);
  const placed = isBeside ? null : placedIn(room, elements, bounds, spot, selectedId);
  if (placed) return placed;
  // Rather beside a small graphic, or outside of what is seen, than over what it says.
  const larger = onWholePicture(before);
  const around = { ...spot, view: null, pointer: spot.pointer ?? (spot.view && middleOf(spot.view)) };
  return (
    placedIn(larger, elements, bounds, around, selectedId) ??
    placedIn(room, elements, bounds, spot, selectedId, true) ??
    before
  );
}

const holds = (rect: Rect, point: Point) => contains(rect, { ...point, w: 0, h: 0 });
const middleOf = ({ x, y, w, h }: Rect): Point => ({ x: x + w / 2, y: y + h / 2 });

/** Null where they would hide something, unless they may. */
function placedIn(
  { doc, by }: ReturnType<typeof withRoomFor>,
  elements: readonly GraphicElement[],
  bounds: Rect,
  spot: Spot,
  selectedId?: string,
  mayHide = false,
): GraphicDoc | null {
  const moved = <P extends Point>(point?: P | null) =>
    point && { ...point, x: point.x + by.x, y: point.y + by.y };
  const [at, view, pointer] = [moved(spot.at), moved(spot.view), moved(spot.pointer)];
  const to = ({ x, y }: Point) => movedBy(elements, Math.round(x) - bounds.x, Math.round(y) - bounds.y);
  if (at) {
    const there = keptIn(doc.box, to({ x: at.x - bounds.w / 2, y: at.y - bounds.h / 2 }));
    return { ...doc, elements: [...doc.elements, ...avoidStacking(doc, there)] };
  }
  // A background is there to be covered.
  const frames = doc.elements.map(({ frame }) => frame).filter((frame) => !coversBox(frame, doc.box));
  const kept = spot.from === undefined ? null : inTheirPlace(doc, elements, frames, spot.from);
  if (kept) return { ...doc, elements: [...doc.elements, ...kept] };
  const seen = view ?? { x: 0, y: 0, ...doc.box };
  const middle = pointer && holds(seen, pointer) ? pointer : middleOf(seen);
  const onCard = elements.every(standsOnCards) && spotOnCard(doc, bounds, selectedId, middle);
  const isFreeAt = (place: Point) => !frames.some((frame) => intersects(frame, { ...bounds, ...place }));
  const around = (region: Rect | null) => placeAround(middle, bounds, { box: doc.box, frames, view: region });
  const safe = canvasOffAir(doc) ? null : sharedRect(seen, safePicture(doc));
  const inSafe = safe && around(safe);
  const isSafe = inSafe && isFreeAt(inSafe) && contains(safe, { ...bounds, ...inSafe });
  const place = onCard || (isSafe ? inSafe : around(view ?? null));
  const isFree = onCard || isFreeAt(place);
  return isFree || mayHide ? { ...doc, elements: [...doc.elements, ...to(place)] } : null;
}

/** Between what a graphic has and what comes beside it from another one, px. */
const BESIDE = 24;

/**
 * Copies stand where their originals do, a little aside; what comes from another graphic where it stood there, else
 * behind or below all others. Null: there is no room for it.
 */
function inTheirPlace(
  doc: GraphicDoc,
  elements: readonly GraphicElement[],
  frames: readonly Rect[],
  { id, corner }: Source,
): readonly GraphicElement[] | null {
  if (id === doc.id) {
    // A graphic that had to grow since then begins at the corner of the picture now, and its elements have moved with it.
    const by = doc.anchor ? { x: 0, y: 0 } : corner;
    return avoidStacking(doc, keptIn(doc.box, movedBy(elements, by.x, by.y)));
  }
  const { x = 0, y = 0 } = doc.anchor ?? {};
  const there = keptIn(doc.box, movedBy(elements, corner.x - x, corner.y - y));
  const bounds = boundsOf(there);
  if (!bounds || coversBox(bounds, doc.box)) return there;
  const right = Math.max(0, ...frames.map(({ x, w }) => x + w)) + BESIDE;
  const below = Math.max(0, ...frames.map(({ y, h }) => y + h)) + BESIDE;
  const free = [bounds, { ...bounds, x: right }, { ...bounds, y: below }].find(
    (place) =>
      contains({ x: 0, y: 0, ...doc.box }, place) && !frames.some((frame) => intersects(frame, place)),
  );
  return free ? movedBy(there, free.x - bounds.x, free.y - bounds.y) : null;
}

/** What brings no ground of its own. */
const standsOnCards = (element: GraphicElement) =>
  element.type !== 'panel' && element.type !== 'stack' && !isText(element) && !overlayOf(element);

/** Null where the card has no room for it. */
function spotOnCard(doc: GraphicDoc, size: Size, selectedId: string | undefined, seen: Point): Point | null {
  const card = hostPanelFor(doc, selectedId, seen)?.frame;
  if (!card || coversBox(card, doc.box)) return null;
  const inner = innerPadding(card);
  const region = {
    x: card.x + inner,
    y: card.y + inner,
    w: card.w - 2 * inner,
    h: card.h - 2 * inner,
  };
  // A board is filled from its top, a strip along its middle.
  const down = card.w > 3 * card.h ? (region.h - size.h) / 2 : 0;
  const wanted = { x: Math.round(region.x + (region.w - size.w) / 2), y: Math.round(region.y + down) };
  const obstacles = doc.elements.filter(({ off }) => !off).map(({ frame }) => frame);
  return findFreeSpot(wanted, size, {
    box: doc.box,
    region,
    obstacles: obstacles.filter((frame) => !contains(frame, card)),
  });
}
