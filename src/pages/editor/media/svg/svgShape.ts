/*
 * Brings the different SVG shapes into one form, so that callers deal with moves, lines, cubic
 * curves and closings only. Each shape is first written as path text, and that text is then parsed
 * and simplified by svgpath. A shape without size, with too few points or of an unknown kind
 * yields null at the first step, and unreadable or empty path data at the second.
 */
import svgPath from 'svgpath';
import { readLength } from './svgPaint.ts';

export type Outline = ReturnType<typeof svgPath>;

/** The outline of a shape in moves, lines and curves, all from the corner of the drawing. Null when it can't be read. */
export function shapeOutline(element: Element): Outline | null {
  const data = pathData(element);
  return data === null ? null : outlineOf(data);
}

function pathData(element: Element): string | null {
  // A missing or unreadable number counts as 0, so a circle without "r" reaches ellipse with
  // radius 0 and ends as null.
  const at = (name: string) => readLength(element.getAttribute(name)) ?? 0;
  switch (element.localName) {
    case 'path':
      return element.getAttribute('d');
    case 'rect':
      return rectangle(element, at);
    case 'circle':
      return ellipse(at('cx'), at('cy'), at('r'), at('r'));
    case 'ellipse':
      return ellipse(at('cx'), at('cy'), at('rx'), at('ry'));
    case 'line':
      return `M${at('x1')} ${at('y1')}L${at('x2')} ${at('y2')}`;
    case 'polyline':
      return polyline(element);
    case 'polygon': {
      const line = polyline(element);
      return line && `${line}Z`;
    }
    default:
      return null;
  }
}

function rectangle(element: Element, at: (name: string) => number): string | null {
  const [x, y, w, h] = [at('x'), at('y'), at('width'), at('height')];
  if (w <= 0 || h <= 0) return null;
  const radius = (name: string) => readLength(element.getAttribute(name));
  // A radius given for one axis serves for both, and each is capped at half its own side. With
  // width 10, height 20 and only rx="8", rx becomes 5 and ry stays 8.
  const rx = Math.min(Math.max(0, radius('rx') ?? radius('ry') ?? 0), w / 2);
  const ry = Math.min(Math.max(0, radius('ry') ?? radius('rx') ?? 0), h / 2);
  if (rx === 0 || ry === 0) return `M${x} ${y}H${x + w}V${y + h}H${x}Z`;
  const corner = (toX: number, toY: number) => `A${rx} ${ry} 0 0 1 ${toX} ${toY}`;
  // Starts to the right of the top left corner and runs clockwise, each side stopping one radius
  // short of the corner that its arc then rounds.
  return [
    `M${x + rx} ${y}H${x + w - rx}${corner(x + w, y + ry)}V${y + h - ry}${corner(x + w - rx, y + h)}`,
    `H${x + rx}${corner(x, y + h - ry)}V${y + ry}${corner(x + rx, y)}Z`,
  ].join('');
}

function ellipse(cx: number, cy: number, rx: number, ry: number): string | null {
  if (rx <= 0 || ry <= 0) return null;
  // Two halves are needed, from the left end to the right and back: a single arc that ends where
  // it began draws nothing.
  const half = (x: number) => `A${rx} ${ry} 0 0 1 ${x} ${cy}`;
  return `M${cx - rx} ${cy}${half(cx + rx)}${half(cx - rx)}Z`;
}

function polyline(element: Element): string | null {
  // Matching numbers instead of splitting at separators also reads lists written tightly: "10-5"
  // gives 10 and -5.
  const numbers = element.getAttribute('points')?.match(/[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?/gi) ?? [];
  // A last number without a partner is dropped. What remains must hold two points; pairs after the
  // first one following "M" count as lines.
  const even = numbers.slice(0, numbers.length - (numbers.length % 2));
  return even.length < 4 ? null : `M${even.join(' ')}`;
}

/** Null for broken data: browsers draw it up to the fault. */
function outlineOf(data: string): Outline | null {
  // "R" belongs to the library alone: no browser draws it.
  if (/r/i.test(data)) return null;
  const path = svgPath(data);
  if (path.err || path.segments.length === 0) return null;
  // The order matters. Absolute coordinates come first because the callbacks compare and reuse end
  // points; standing arcs must go while they are still arcs; short curves are written out before
  // the last step, so that those which become "Q" are converted too.
  const outline = path
    .abs()
    .iterate(withoutStandingArcs)
    .unshort()
    .unarc()
    .iterate((segment, _, x, y) => linesAndCurves(segment, x, y));
  return outline.segments.flat().every((part) => typeof part === 'string' || Number.isFinite(part))
    ? outline
    : null;
}

type Segment = Outline['segments'][number];

/** An arc that ends where it began draws nothing. */
function withoutStandingArcs(segment: Segment, _: number, x: number, y: number): Segment[] | undefined {
  // Entries 6 and 7 of an arc are its end point. An empty list removes the segment, undefined
  // leaves it as it is.
  return segment[0] === 'A' && segment[6] === x && segment[7] === y ? [] : undefined;
}

function linesAndCurves(segment: Segment, x: number, y: number): Segment[] | undefined {
  if (segment[0] === 'H') return [['L', segment[1], y]];
  if (segment[0] === 'V') return [['L', x, segment[1]]];
  if (segment[0] !== 'Q') return undefined;
  const [, controlX, controlY, toX, toY] = segment;
  // A cubic curve matches a quadratic one when each control point lies two thirds of the way from
  // its end to the old control. From (0, 0) over (3, 6) to (6, 0), the new controls are (2, 4) and
  // (4, 4).
  const towards = (from: number, control: number) => from + (2 / 3) * (control - from);
  return [
    [
      'C',
      ...([towards(x, controlX), towards(y, controlY)] as const),
      ...([towards(toX, controlX), towards(toY, controlY)] as const),
      ...([toX, toY] as const),
    ],
  ];
}
