// What is dragged holds to the picture's and its neighbours' edges and middles, and to the gaps between them. All in
// pixels of the graphic, for upright boxes.
import type { Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import type { Grip } from '../../../core/edit/editGeometry.ts';

/** "h": from left to right. */
export type Axis = 'h' | 'v';

/** A gap that is as wide as another one. `at`: where it is drawn, across the axis. */
export interface GapMark {
  readonly axis: Axis;
  readonly from: number;
  readonly to: number;
  readonly at: number;
  readonly gap: number;
}

/** What was held to: places of upright and of level lines, and gaps. */
export interface SnapGuides {
  readonly v: readonly number[];
  readonly h: readonly number[];
  readonly gaps: readonly GapMark[];
}

export interface SnapTargets {
  /** The neighbours, as they are drawn. */
  readonly others: readonly Rect[];
  readonly box: Size;
  /** So near, something is held to. */
  readonly threshold: number;
  /** More lines than those of the box and the neighbours. */
  readonly lines?: Lines;
  /** They go before all others, also nearer ones: a photo that stops short of the picture's edge leaves a strip. */
  readonly edges?: Lines;
}

/** Places of upright and of level lines. */
export interface Lines {
  readonly v: readonly number[];
  readonly h: readonly number[];
}

interface Span {
  readonly from: number;
  readonly to: number;
}

export const noGuides: SnapGuides = { v: [], h: [], gaps: [] };

/** Narrower or lower, nothing can be taken hold of again. Lines are 1 px high. */
const MIN_SIZE = 1;

export function spanOf(rect: Rect, axis: Axis): Span {
  return axis === 'h' ? { from: rect.x, to: rect.x + rect.w } : { from: rect.y, to: rect.y + rect.h };
}

const middleOf = ({ from, to }: Span) => (from + to) / 2;

/** The frame at its place after a move, in whole pixels. */
export function snapMove(frame: Rect, targets: SnapTargets): { frame: Rect; guides: SnapGuides } {
  const across = snapAxis(frame, 'h', targets);
  const down = snapAxis(frame, 'v', targets);
  return {
    frame: { ...frame, x: across.from, y: down.from },
    guides: { v: across.lines, h: down.lines, gaps: [...across.gaps, ...down.gaps] },
  };
}

function snapAxis(frame: Rect, axis: Axis, targets: SnapTargets) {
  const span = spanOf(frame, axis);
  const edges = edgesOf(targets, axis);
  const edge = smallest([span.from, span.to].map((place) => nearest(place, edges, targets)));
  if (edge) return { from: span.from + edge.delta, lines: [edge.line], gaps: [] };
  const lines = linesOf(targets, axis);
  const line = smallest([span.from, middleOf(span), span.to].map((place) => nearest(place, lines, targets)));
  const spacing = equalSpacing(frame, axis, targets);
  if (spacing && (!line || Math.abs(spacing.delta) < Math.abs(line.delta)))
    return { from: span.from + spacing.delta, lines: [], gaps: spacing.marks };
  if (line) return { from: span.from + line.delta, lines: [line.line], gaps: [] };
  return { from: Math.round(span.from), lines: [], gaps: [] };
}

/** The edges and the middle of the box and of each neighbour. */
function linesOf({ others, box, lines }: SnapTargets, axis: Axis): readonly number[] {
  const spans = [{ x: 0, y: 0, ...box }, ...others].map((rect) => spanOf(rect, axis));
  const more = axis === 'h' ? lines?.v : lines?.h;
  return [...spans.flatMap((span) => [span.from, middleOf(span), span.to]), ...(more ?? [])];
}

const edgesOf = ({ edges }: SnapTargets, axis: Axis): readonly number[] =>
  (axis === 'h' ? edges?.v : edges?.h) ?? [];

/** To the line that holds an edge which is pulled there. */
export const pullOf = (place: number, axis: Axis, targets: SnapTargets): Pull | null =>
  nearest(place, edgesOf(targets, axis), targets) ?? nearest(place, linesOf(targets, axis), targets);

export interface Pull {
  readonly delta: number;
  readonly line: number;
}

function nearest(
  place: number,
  lines: readonly number[],
  { threshold }: Pick<SnapTargets, 'threshold'>,
): Pull | null {
  const pulls = lines.map((line) => ({ delta: line - place, line }));
  return smallest(pulls.filter(({ delta }) => Math.abs(delta) <= threshold));
}

/** The shortest way; of equal ones the first. */
function smallest<P extends { readonly delta: number }>(pulls: readonly (P | null)[]): P | null {
  return pulls.reduce<P | null>(
    (best, pull) => (pull && (!best || Math.abs(pull.delta) < Math.abs(best.delta)) ? pull : best),
    null,
  );
}

/** To where the gaps on both sides are equal, or where one repeats the gap that comes before it. */
export function equalSpacing(
  frame: Rect,
  axis: Axis,
  { others, threshold }: Pick<SnapTargets, 'others' | 'threshold'>,
): { delta: number; marks: readonly GapMark[] } | null {
  const cross: Axis = axis === 'h' ? 'v' : 'h';
  const own = spanOf(frame, axis);
  const band = spanOf(frame, cross);
  const size = own.to - own.from;
  const beside = others
    .map((rect) => ({ ...spanOf(rect, axis), band: spanOf(rect, cross) }))
    .filter((other) => other.band.from < band.to && band.from < other.band.to);
  const before = beside.filter(({ to }) => to <= middleOf(own)).sort((a, b) => b.to - a.to);
  const after = beside.filter(({ from }) => from >= middleOf(own)).sort((a, b) => a.from - b.from);
  const [previous, next] = [before[0], after[0]];

  type Neighbour = (typeof beside)[number];
  const mark = (from: Neighbour, to: Neighbour): GapMark => ({
    axis,
    from: from.to,
    to: to.from,
    at: Math.round(
      middleOf({ from: Math.max(from.band.from, to.band.from), to: Math.min(from.band.to, to.band.to) }),
    ),
    gap: Math.round(to.from - from.to),
  });
  const placed = (from: number): Neighbour => ({ from, to: from + size, band });
  const candidates: { from: number; marks: (self: Neighbour) => GapMark[] }[] = [];
  if (previous && next && next.from - previous.to > size) {
    const from = previous.to + (next.from - previous.to - size) / 2;
    candidates.push({ from, marks: (self) => [mark(previous, self), mark(self, next)] });
  }
  const second = previous && before.find(({ to }) => to <= previous.from);
  if (previous && second && previous.from > second.to) {
    const from = previous.to + previous.from - second.to;
    candidates.push({ from, marks: (self) => [mark(second, previous), mark(previous, self)] });
  }
  const third = next && after.find(({ from }) => from >= next.to);
  if (next && third && third.from > next.to) {
    const from = next.from - (third.from - next.to) - size;
    candidates.push({ from, marks: (self) => [mark(self, next), mark(next, third)] });
  }
  const best = smallest(
    candidates
      .map((candidate) => ({ ...candidate, delta: candidate.from - own.from }))
      .filter(({ delta }) => Math.abs(delta) <= threshold),
  );
  if (!best) return null;
  const from = Math.round(best.from);
  return { delta: from - own.from, marks: best.marks(placed(from)) };
}

/** The edges that the grip moves, held to lines. */
export function snapResize(
  grip: Grip,
  frame: Rect,
  targets: SnapTargets,
): { frame: Rect; guides: SnapGuides } {
  const held = (axis: Axis, side: Side) => {
    const { from, to } = spanOf(frame, axis);
    if (!side) return { from, to, lines: [] };
    const edge = side < 0 ? from : to;
    const pull = pullOf(edge, axis, targets);
    const room = axis === 'h' ? targets.box.w : targets.box.h;
    const at = clamp(pull?.line ?? Math.round(edge), Math.min(0, from), Math.max(room, to));
    const lines = pull ? [pull.line] : [];
    return side < 0
      ? { from: Math.min(at, to - MIN_SIZE), to, lines }
      : { from, to: Math.max(at, from + MIN_SIZE), lines };
  };
  const across = held('h', sideOf(grip, 'w', 'e'));
  const down = held('v', sideOf(grip, 'n', 's'));
  return {
    frame: { x: across.from, y: down.from, w: across.to - across.from, h: down.to - down.from },
    guides: { v: across.lines, h: down.lines, gaps: [] },
  };
}

/** Which edge a grip moves along an axis: -1 the left or upper one, 1 the other, 0 none. */
export type Side = -1 | 0 | 1;

export function sideOf(grip: Grip, near: 'w' | 'n', far: 'e' | 's'): Side {
  if (grip.includes(near)) return -1;
  return grip.includes(far) ? 1 : 0;
}

export interface ResizeLimits {
  readonly box: Size;
  readonly minW?: number;
  readonly minH?: number;
  /** Width over height, to be kept. */
  readonly aspect?: number;
}

/** The frame after a drag of the grip, in whole pixels. The opposite edge stays; what reaches out of the box may. */
export function resizeByGrip(grip: Grip, dx: number, dy: number, base: Rect, limits: ResizeLimits): Rect {
  const { box, minW = MIN_SIZE, minH = MIN_SIZE, aspect } = limits;
  const [sideX, sideY] = [sideOf(grip, 'w', 'e'), sideOf(grip, 'n', 's')];
  const roomX = roomFor(sideX, base.x, base.w, box.w);
  const roomY = roomFor(sideY, base.y, base.h, box.h);
  let w = clamp(base.w + sideX * dx, Math.min(minW, roomX), roomX);
  let h = clamp(base.h + sideY * dy, Math.min(minH, roomY), roomY);
  if (aspect) {
    const wanted = sideX ? base.w + sideX * dx : (base.h + sideY * dy) * aspect;
    w = Math.min(Math.max(wanted, minW, minH * aspect), roomX, roomY * aspect);
    h = w / aspect;
  }
  const across = grown(sideX, base.x, base.w, w);
  const down = grown(sideY, base.y, base.h, h);
  return { x: across.from, y: down.from, w: across.to - across.from, h: down.to - down.from };
}

/** How long it can become, from the edge that stays or, where none moves, from the middle. */
function roomFor(side: Side, from: number, size: number, room: number): number {
  const to = from + size;
  if (side < 0) return Math.max(size, to);
  if (side > 0) return Math.max(size, room - from);
  return Math.max(size, 2 * Math.min(from + size / 2, room - from - size / 2));
}

function grown(side: Side, from: number, size: number, next: number): Span {
  const to = from + size;
  const start = side < 0 ? to - next : side > 0 ? from : from + (size - next) / 2;
  return { from: Math.round(start), to: Math.max(Math.round(start) + MIN_SIZE, Math.round(start + next)) };
}
