// Layers that belong together keep their arrangement on a canvas of another shape, and the side that they stand at.
import { type CanvasSize, safeMargin } from '#common/document/format/canvas.ts';
import type { ElementGroup } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { clamp } from '#common/lib/clamp.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { boundsOf } from '../doc/place/keptIn.ts';

/** Where something stands along one side of the canvas. "stretch": from one end to the other. */
type Anchor = 'start' | 'center' | 'end' | 'stretch';

export interface PlacedGroup {
  readonly members: readonly GraphicElement[];
  readonly bounds: Rect;
  /** Never more than 1. */
  readonly scale: number;
  readonly x: number;
  readonly y: number;
  readonly isAtBottom: boolean;
  readonly placed: Rect;
}

/** Between layers that still count as one arrangement, px. */
const NEAR = 16;
/** The same for what stands below another one, as a name below its car, or in line with it, as a sign before its words. */
const BELOW = 54;
const BESIDE = 32;
/** Between groups that would overlap, px. */
const GAP = 16;
/** Edges that are meant to be the same, px. */
const SAME_EDGE = 2;
/** Of the canvas: from here on a group reaches from one end to the other. */
const WHOLE = 0.9;
/** Of the canvas: so far from the middle still counts as the middle. */
const MIDDLE = 0.03;

/**
 * Layers that overlap or touch, and those that the operator has grouped. On a narrower canvas a floor from edge to edge
 * belongs only to what lies on it: narrow things above it would get narrower, too.
 */
export function nearGroups(
  elements: readonly GraphicElement[],
  from: CanvasSize,
  to: CanvasSize,
  groups: readonly ElementGroup[] = [],
): readonly (readonly GraphicElement[])[] {
  const parents = elements.map((_, index) => index);
  const rootOf = (index: number): number => {
    const parent = parents[index] ?? index;
    return parent === index ? index : rootOf(parent);
  };
  const join = (a: number, b: number) => {
    parents[rootOf(b)] = rootOf(a);
  };
  const standsOn = (thing: Rect, floor: Rect) =>
    to.w < from.w && floor.x <= 0 && floor.x + floor.w >= from.w && thing.w < from.w * WHOLE;
  elements.forEach((element, a) => {
    const { x, y, w, h } = element.frame;
    const around = { x: x - NEAR, y: y - NEAR, w: w + 2 * NEAR, h: h + 2 * NEAR };
    const column = { x, y: y - BELOW, w, h: h + 2 * BELOW };
    const line = { x: x - BESIDE, y, w: w + 2 * BESIDE, h };
    elements.forEach(({ frame }, b) => {
      if (a >= b) return;
      const isApart = standsOn(element.frame, frame) || standsOn(frame, element.frame);
      const areas = isApart ? [element.frame] : [around, column, line];
      if (areas.some((area) => intersects(area, frame))) join(a, b);
    });
  });
  for (const { elementIds, repeaterId } of groups) {
    if (repeaterId !== undefined) continue;
    const [first, ...others] = elementIds
      .map((id) => elements.findIndex((element) => element.id === id))
      .filter((index) => index >= 0);
    for (const other of others) join(first ?? other, other);
  }
  const found = new Map<number, GraphicElement[]>();
  elements.forEach((element, index) => {
    const root = rootOf(index);
    found.set(root, [...(found.get(root) ?? []), element]);
  });
  return [...found.values()];
}

/** A group gets smaller when it doesn't fit between the margins, and never larger. */
export function placeGroup(
  members: readonly GraphicElement[],
  from: CanvasSize,
  to: CanvasSize,
  bounds: Rect = boundsOf(members) ?? { x: 0, y: 0, w: 0, h: 0 },
): PlacedGroup {
  const { x, y, w, h } = bounds;
  const across = anchorOf(x, w, from.w);
  const down = anchorOf(y, h, from.h);
  const margin = safeMargin(to);
  const fitting = (anchor: Anchor, size: number, room: number) =>
    anchor === 'stretch' ? 1 : Math.min(1, (room - 2 * margin) / Math.max(1, size));
  const scale = Math.max(0.01, Math.min(fitting(across, w, to.w), fitting(down, h, to.h)));
  const byX = across === 'stretch' ? to.w / from.w : scale;
  const byY = down === 'stretch' ? to.h / from.h : scale;
  const size = { w: Math.min(to.w, w * byX), h: Math.min(to.h, h * byY) };
  return {
    members,
    bounds,
    scale,
    x: byX,
    y: byY,
    isAtBottom: down === 'end',
    placed: {
      x: along(across, { at: x, size: w, room: from.w }, { size: size.w, room: to.w }),
      y: along(down, { at: y, size: h, room: from.h }, { size: size.h, room: to.h }),
      ...size,
    },
  };
}

function anchorOf(at: number, size: number, room: number): Anchor {
  if (size >= room * WHOLE) return 'stretch';
  const [before, after] = [at, room - at - size];
  if (Math.abs(before - after) <= room * MIDDLE * 2) return 'center';
  return before < after ? 'start' : 'end';
}

/**
 * It stays as far from its edge as it was, but never nearer to the other one: then it stands in the middle. What stood on
 * the edge or reached over it still does.
 */
function along(
  anchor: Anchor,
  was: { readonly at: number; readonly size: number; readonly room: number },
  { size, room }: { readonly size: number; readonly room: number },
): number {
  if (anchor === 'stretch') return clamp((was.at * room) / was.room, 0, room - size);
  if (anchor === 'center') return (room - size) / 2;
  const distance = anchor === 'start' ? was.at : was.room - was.at - was.size;
  const kept = Math.min(distance, Math.max(0, (room - size) / 2));
  return anchor === 'start' ? kept : room - size - kept;
}

/** What had an edge or its middle in common with something of a wider group still has it. */
function inColumns(groups: readonly PlacedGroup[], canvas: CanvasSize): readonly PlacedGroup[] {
  const margin = safeMargin(canvas);
  const settled = new Map<PlacedGroup, PlacedGroup>();
  for (const group of groups.toSorted((a, b) => b.bounds.w - a.bounds.w)) {
    const { bounds, placed } = group;
    const wider = [...settled.values()].flatMap(membersIn);
    // Its left edge, its right one where it stands at that side, its middle.
    const x =
      [0, 1, 0.5].flatMap((share) => {
        const at = bounds.x + bounds.w * share;
        const isLike = ({ was }: Moved) =>
          Math.abs(was.x + was.w * share - at) <= SAME_EDGE && (share < 1 || bounds.x >= was.x + was.w / 2);
        const like = wider.find(isLike);
        return like ? like.now.x + like.now.w * share - placed.w * share : [];
      })[0] ?? placed.x;
    const hasRoom = x >= margin && x + placed.w <= canvas.w - margin;
    settled.set(group, hasRoom ? { ...group, placed: { ...placed, x } } : group);
  }
  return groups.map((group) => settled.get(group) ?? group);
}

/** Where they were, and are. */
function membersIn({ members, bounds, placed, x, y }: PlacedGroup): readonly Moved[] {
  return members.map(({ frame }) => ({
    was: frame,
    now: {
      x: placed.x + (frame.x - bounds.x) * x,
      y: placed.y + (frame.y - bounds.y) * y,
      w: frame.w * x,
      h: frame.h * y,
    },
  }));
}

type Moved = Readonly<Record<'was' | 'now', Rect>>;

/** Groups that have come to lie on each other part, up or down; the largest stay. */
function parted(groups: readonly PlacedGroup[], canvas: CanvasSize): readonly PlacedGroup[] {
  const settled = new Map<PlacedGroup, Rect>();
  const area = ({ placed }: PlacedGroup) => placed.w * placed.h;
  for (const group of [...groups].sort((a, b) => area(b) - area(a))) {
    let placed = group.placed;
    const others = [...settled.values()];
    for (let moves = 0; moves <= others.length; moves += 1) {
      const other = others.find((one) => intersects(one, placed));
      if (!other) break;
      const y = group.isAtBottom ? other.y - GAP - placed.h : other.y + other.h + GAP;
      placed = { ...placed, y: clamp(y, 0, Math.max(0, canvas.h - placed.h)) };
    }
    settled.set(group, placed);
  }
  return groups.map((group) => ({ ...group, placed: settled.get(group) ?? group.placed }));
}

/**
 * All groups on the new canvas. Those that have no room there without lying on each other, or without changing places,
 * move and shrink as one: a heading stays above what it is about.
 */
export function placeGroups(
  groups: readonly (readonly GraphicElement[])[],
  from: CanvasSize,
  to: CanvasSize,
): readonly PlacedGroup[] {
  const alone = groups.map((members) => placeGroup(members, from, to));
  const placed = parted(inColumns(alone, to), to);
  const mixed = pairsOf(placed).find(([one, other]) => isMixedUp(one, other) || isTorn(one, other, placed));
  if (!mixed) return placed;
  const rest = placed.filter((group) => !mixed.includes(group)).map(({ members }) => members);
  return placeGroups([mixed.flatMap(({ members }) => members), ...rest], from, to);
}

const pairsOf = <T>(all: readonly T[]) =>
  all.flatMap((one, index) => all.slice(index + 1).map((other) => [one, other] as const));

/** They lie on each other, or something of one that stood above the other is now below it. */
function isMixedUp(one: PlacedGroup, other: PlacedGroup): boolean {
  if (intersects(one.placed, other.placed)) return true;
  return membersIn(one).some((a) => membersIn(other).some((b) => isTurned(a, b) || isTurned(b, a)));
}

const isTurned = (a: Moved, b: Moved) => isAbove(a.was, b.was) && isAbove(b.now, a.now);

const isAbove = (a: Rect, b: Rect) => a.y + a.h <= b.y;

/** One stood right above the other, and now something lies between them. */
function isTorn(one: PlacedGroup, other: PlacedGroup, all: readonly PlacedGroup[]): boolean {
  const [upper, lower] = isAbove(one.bounds, other.bounds) ? [one, other] : [other, one];
  const isBetween = (of: 'bounds' | 'placed') => (group: PlacedGroup) =>
    isAbove(upper[of], group[of]) &&
    isAbove(group[of], lower[of]) &&
    isInColumn(group[of], upper[of]) &&
    isInColumn(group[of], lower[of]);
  return (
    isAbove(upper.bounds, lower.bounds) &&
    isInColumn(upper.bounds, lower.bounds) &&
    all.some((group) => isBetween('placed')(group) && !isBetween('bounds')(group))
  );
}

/** They share a part of their width. */
const isInColumn = (a: Rect, b: Rect) => a.x < b.x + b.w && b.x < a.x + a.w;
