// Layers that belong together keep their arrangement on a canvas of another shape, and the side that they stand at.
import type { CanvasSize } from '#common/document/format/canvas.ts';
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
/** Between groups that would overlap, px. */
const GAP = 16;
/** Of the shorter side: so far from the edges a group stays when it has to shrink. */
const MARGIN = 0.04;
/** Of the canvas: from here on a group reaches from one end to the other. */
const WHOLE = 0.9;
/** Of the canvas: so far from the middle still counts as the middle. */
const MIDDLE = 0.03;

/** Layers that overlap or touch, and those that the operator has grouped. */
export function nearGroups(
  elements: readonly GraphicElement[],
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
  elements.forEach(({ frame: { x, y, w, h } }, a) => {
    const around = { x: x - NEAR, y: y - NEAR, w: w + 2 * NEAR, h: h + 2 * NEAR };
    elements.forEach(({ frame }, b) => {
      if (a < b && intersects(around, frame)) join(a, b);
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
  const margin = Math.round(Math.min(to.w, to.h) * MARGIN);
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
      x: along(across, { at: x, size: w, room: from.w }, { size: size.w, room: to.w }, margin),
      y: along(down, { at: y, size: h, room: from.h }, { size: size.h, room: to.h }, margin),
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

/** It stays as far from its edge as it was; what stood on the edge or reached over it still does. */
function along(
  anchor: Anchor,
  was: { readonly at: number; readonly size: number; readonly room: number },
  { size, room }: { readonly size: number; readonly room: number },
  margin: number,
): number {
  if (anchor === 'stretch') return clamp((was.at * room) / was.room, 0, room - size);
  if (anchor === 'center') return (room - size) / 2;
  const distance = anchor === 'start' ? was.at : was.room - was.at - was.size;
  const kept = Math.min(distance, Math.max(0, room - size - margin));
  return anchor === 'start' ? kept : room - size - kept;
}

/** Groups that have come to lie on each other part, up or down; the largest stay. Also how many still overlap. */
export function partGroups(groups: readonly PlacedGroup[], canvas: CanvasSize): [PlacedGroup[], number] {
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
  const parted = groups.map((group) => ({ ...group, placed: settled.get(group) ?? group.placed }));
  const overlaps = parted.filter((one) =>
    parted.some((other) => other !== one && intersects(one.placed, other.placed)),
  );
  return [parted, overlaps.length];
}
