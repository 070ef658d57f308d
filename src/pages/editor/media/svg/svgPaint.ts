// How a drawing says what its shapes look like. What an element doesn't say, its parent does.
import { fillRules, lineCaps, lineJoins, type VectorPath } from '#common/document/format/elements.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';
import { colourValue, parseSvgColour } from './svgColour.ts';

/**
 * A complete set of values, with no field left open, so a child can fall back on its parent for
 * anything it doesn't state. The three colours stay as written text here; parseSvgColour is what
 * turns such text into a hex value and an alpha.
 */
export interface Paint {
  readonly color: string;
  readonly fill: string;
  readonly stroke: string;
  readonly strokeWidth: number;
  readonly fillOpacity: number;
  readonly strokeOpacity: number;
  /** Of the element and all around it together. */
  readonly opacity: number;
  readonly fillRule: (typeof fillRules)[number];
  readonly join: (typeof lineJoins)[number];
  readonly cap: (typeof lineCaps)[number];
  readonly dash: readonly number[];
}

/**
 * The start of the chain: inheritPaint always needs a parent, and the outermost element has none.
 * With these values a shape that says nothing about itself is filled black and has no outline.
 */
export const rootPaint: Paint = {
  color: '#000000',
  fill: '#000000',
  stroke: 'none',
  strokeWidth: 1,
  fillOpacity: 1,
  strokeOpacity: 1,
  opacity: 1,
  fillRule: 'nonzero',
  join: 'miter',
  cap: 'butt',
  dash: [],
};

/** What the element itself says, in its attributes or in its style; the style counts more. */
export function ownPaint(element: Element): (name: string) => string | undefined {
  // For a name given twice the later one stays, because a Map overwrites: "fill:red;fill:blue"
  // gives blue.
  const style = new Map(
    (element.getAttribute('style') ?? '').split(';').map((part) => {
      // The rest is joined again with ":", so a value that has a colon of its own arrives whole.
      const [name = '', ...value] = part.split(':');
      return [name.trim().toLowerCase(), value.join(':').trim()];
    }),
  );
  return (name) => {
    // An "inherit" in the style hides the attribute of the same name, since `??` passes over only
    // a missing entry. It then becomes undefined, which sends the caller to the parent's value.
    const value = (style.get(name) ?? element.getAttribute(name) ?? '').trim();
    return value === '' || value === 'inherit' ? undefined : value;
  };
}

export function inheritPaint(parent: Paint, element: Element): Paint {
  const own = ownPaint(element);
  // A word outside the list counts as not said, so the parent's value stays. The comparison is
  // exact, upper and lower case included.
  const word = <W extends string>(name: string, words: readonly W[], otherwise: W) =>
    words.find((one) => one === own(name)) ?? otherwise;
  // Opacity is multiplied while the rest is replaced: 0.5 inside a parent of 0.5 gives 0.25, but a
  // fill-opacity of 0.5 stays 0.5 whatever the parent has.
  return {
    color: own('color') ?? parent.color,
    fill: own('fill') ?? parent.fill,
    stroke: own('stroke') ?? parent.stroke,
    strokeWidth: readLength(own('stroke-width')) ?? parent.strokeWidth,
    fillOpacity: readShare(own('fill-opacity')) ?? parent.fillOpacity,
    strokeOpacity: readShare(own('stroke-opacity')) ?? parent.strokeOpacity,
    opacity: parent.opacity * (readShare(own('opacity')) ?? 1),
    fillRule: word('fill-rule', fillRules, parent.fillRule),
    join: word('stroke-linejoin', lineJoins, parent.join),
    cap: word('stroke-linecap', lineCaps, parent.cap),
    dash: readDash(own('stroke-dasharray')) ?? parent.dash,
  };
}

/** A plain number of pixels. */
export function readLength(text: string | null | undefined): number | undefined {
  // "12px" and "1.2e1" both give 12; "5em" and "50%" don't match and end as undefined. The empty
  // list stands in for a failed match so that the destructuring doesn't throw.
  const [, number] = /^([+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?)(?:px)?$/i.exec(text?.trim() ?? '') ?? [];
  // A number too big to hold, such as "1e999", becomes Infinity and is refused here.
  return number !== undefined && Number.isFinite(Number(number)) ? Number(number) : undefined;
}

/** Between 0 and 1, or in per cent. */
function readShare(text: string | null | undefined): number | undefined {
  const isPercent = text?.trim().endsWith('%');
  // The sign is cut off first because readLength refuses it: "50%" is read as 50 and ends as 0.5,
  // while "150%" is clamped to 1.
  const number = readLength(isPercent ? text?.trim().slice(0, -1) : text);
  return number === undefined ? undefined : clamp(isPercent ? number / 100 : number, 0, 1);
}

/** Undefined for what can't be read. */
export function readDash(text: string | undefined): readonly number[] | undefined {
  // An empty list, not undefined: it has to override the dashes of the parent, where undefined
  // would let them through.
  if (text === 'none') return [];
  const lengths = text?.split(/[\s,]+/).map(readLength);
  // One unreadable or negative length rejects the whole list: "5, 3" gives [5, 3], "5, -3" gives
  // undefined.
  return lengths?.every((length) => length !== undefined && length >= 0) ? (lengths as number[]) : undefined;
}

type Fill = NonNullable<VectorPath['fill']>;

/** Null when it has too few colours. Where it begins and ends within the shape isn't kept, only its direction. */
export function gradientFill(gradient: Element, current: string, opacity: number): Fill | null {
  // Only direct children count, and those beyond the upper limit are dropped from the end before
  // they are read.
  const stops = [...gradient.children]
    .filter(({ localName }) => localName === 'stop')
    .slice(0, styleLimits.gradientStops[1])
    .map((stop) => readStop(stop, current, opacity));
  if (stops.length < styleLimits.gradientStops[0]) return null;
  // Positions may not run backwards, so each stop is lifted to the highest one before it: 0.5,
  // 0.2, 0.8 becomes 0.5, 0.5, 0.8.
  let last = 0;
  const inOrder = stops.map((stop) => {
    last = Math.max(last, stop.at);
    return { ...stop, at: last };
  });
  if (gradient.localName === 'radialGradient') return { kind: 'radial', stops: inOrder };
  return { kind: 'linear', angle: angleOf(gradient), stops: inOrder };
}

function readStop(stop: Element, current: string, opacity: number) {
  const own = ownPaint(stop);
  const colour = parseSvgColour(own('stop-color') ?? '#000000', current);
  // A colour that is "none" or unreadable becomes fully transparent instead of being left out, so
  // the stop keeps its position and still counts towards the minimum.
  const seen = colour === null || colour === 'none' ? { hex: '#000000', alpha: 0 } : colour;
  return {
    at: readShare(stop.getAttribute('offset')) ?? 0,
    color: colourValue(seen, (readShare(own('stop-opacity')) ?? 1) * opacity),
  };
}

/** Degrees clockwise, 0 pointing up. */
function angleOf(gradient: Element): number {
  // Coordinates may be shares or per cent: "50%" gives 0.5. A missing or unreadable one takes the
  // default; unlike in readShare, values outside 0 to 1 are kept.
  const read = (name: string, otherwise: number) => {
    const text = gradient.getAttribute(name)?.trim();
    const isPercent = text?.endsWith('%');
    const number = readLength(isPercent ? text?.slice(0, -1) : text);
    return number === undefined ? otherwise : number / (isPercent ? 100 : 1);
  };
  // With no coordinates at all the defaults run from left to right: x is 1, y is 0, and the angle
  // comes out as 90.
  const x = read('x2', 1) - read('x1', 0);
  const y = read('y2', 0) - read('y1', 0);
  // Start and end coincide, so there is no direction to measure; the gradient then points down.
  if (x === 0 && y === 0) return 180;
  // The y axis of the drawing grows downwards, hence -y. Pointing left gives -90, which adding 360
  // turns into 270. The last remainder catches rounding: 359.7 rounds to 360 and must become 0.
  return Math.round(((Math.atan2(x, -y) * 180) / Math.PI + 360) % 360) % 360;
}
