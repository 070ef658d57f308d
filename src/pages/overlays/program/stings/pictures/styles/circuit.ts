/*
 * Paints a lap of track and books every movement on the shared timeline through `run`, `fadeIn`
 * and `fadeOut`; nothing here starts an animation itself. The path is measured first, because each
 * layer needs its view box and each stroke its `unit`. The entrance is split into drawing the lap
 * and flooding the picture, and the exit runs the flood backwards. Depth follows `zIndex`: dimmed
 * page, lines and road, ground, outline, then the venue's name.
 */
import type { StingStyleContext } from '../../contracts.ts';
import { type Curve, easeInSharp, easeOutExpo, partOfCurve } from '../easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  heavy,
  overscan,
  paintBox,
  paintTakeoverBackdrop,
  type SvgAttributes,
  stingBackdropGradient,
  svg,
  whole,
} from '../paintKit.ts';
import { paintTakeoverTitle, takeoverLogoSrc } from '../takeoverTitle.ts';

const WIDTH = 1920;
const HEIGHT = 1080;
/**
 * Drawn in the frame's own 1920 by 1080, which is why `measureLap` gives it a unit of 1.
 */
const ownPath =
  'M540 900H1380C1560 900 1670 850 1692 745L1734 540C1752 425 1680 395 1628 345S1608 210 1484 192L1180 156C1074 145 1050 234 954 236S804 143 690 152L436 176C272 192 186 284 214 406S340 556 268 658S312 900 540 900Z';

/** The lap is drawn in so many parts: more than there are frames. */
const PARTS = 22;
const drawCurve: Curve = [0.35, 0, 0.2, 1];
/** The road as it grows, in units; beyond the last one it fills the picture. */
const roadWidths = [30, 120, 300, 560, 900];
/**
 * The full way of the growth: a width of 300 stands for 0.2 of it, 900 for 0.6.
 */
const FLOOD_WIDTH = 1500;

/** The lap is drawn; then the road grows until it is the ground. Growing lines would be painted anew in every frame, so
 * each stage of them is a picture of its own that only appears and goes. */
export function paintCircuit(context: StingStyleContext): void {
  const { root, t, accent, venuePath, venueLabel, hasPlate, run } = context;
  const { enter, exit, coverA, coverB } = t;
  // An `enter` of 500 gives 290 ms of drawing and 210 ms of flood.
  const draw = Math.round(enter * 0.58);
  const flood = enter - draw;
  // A fade of 1 ms is a switch. The timeline holds the first value from 0 on, so the element stays
  // hidden until `atMs`.
  const appear = (element: Element, atMs: number) => fadeIn(context, element, atMs, 1);
  const vanish = (element: Element, atMs: number) => fadeOut(context, element, atMs, 1);

  const dim = paintBox(root, { ...whole, zIndex: '19', background: '#05070b' });
  // The way out must start from the same 0.72, or the picture would jump at `coverB`.
  fadeIn(context, dim, 0, draw, { to: 0.72, ease: easeOutExpo });
  fadeOut(context, dim, coverB, Math.round(exit * 0.7), { from: 0.72, ease: easeInSharp });

  const lap = measureLap(root, venuePath);
  const { unit, start } = lap;
  const lines = paintLayer(root, lap, '20');
  lap.parts.forEach((part, index) => {
    // Reads the curve backwards: at what time the lap has come to this share. Part 11 of 22 starts
    // at half the lap, which this curve reaches after about 0.33 of the time, or 96 of 290 ms.
    const passesAt = (share: number) => draw * partOfCurve(drawCurve, share, 1).startsAt;
    const [from, to] = [passesAt(index / PARTS), passesAt((index + 1) / PARTS)];
    const trace = svg('g', {});
    // `44` is added as the alpha of a six-digit hex accent. Round ends would overlap at the joints
    // and show there as brighter spots.
    const glow = { stroke: `${accent}44`, 'stroke-width': 27 * unit, 'stroke-linecap': 'butt' };
    trace.append(line(part, glow), line(part, { stroke: accent, 'stroke-width': 9 * unit }));
    const comet = line(part, { stroke: '#ffffff', 'stroke-width': 14 * unit });
    lines.append(trace, comet);
    appear(trace, from);
    vanish(trace, coverA);
    appear(comet, from);
    // Each white piece goes when the next one appears, so a single head seems to run; the last one
    // fades out instead.
    if (index < PARTS - 1) vanish(comet, to);
    else fadeOut(context, comet, draw, 130);
  });
  const dot = svg('circle', { cx: start.x, cy: start.y, r: 13 * unit, fill: '#ffffff' });
  // SVG scales about the drawing's origin by default, which would move the dot off the start.
  dot.style.transformOrigin = `${start.x}px ${start.y}px`;
  lines.append(dot);
  const pop = [
    { transform: 'scale(0.2)' },
    { transform: 'scale(1.6)', offset: 0.4 },
    { transform: 'scale(1)' },
  ];
  run(dot, pop, 0, 260);
  fadeOut(context, dot, draw, 140);

  // Wider roads come later and lie over the narrower ones, which can therefore stay. On the way
  // out the share is turned round, so the widest goes first and the 30 last.
  const grow = (element: Element, width: number) => {
    const share = width / FLOOD_WIDTH;
    appear(element, draw + flood * partOfCurve(easeOutExpo, share, 1).startsAt);
    vanish(element, coverB + exit * partOfCurve(easeInSharp, 1 - share, 1).startsAt);
  };
  for (const width of roadWidths) {
    const road = paintLayer(root, lap, '20');
    road.append(line(lap.d, { stroke: accent, 'stroke-width': width * unit }));
    grow(road, width);
  }
  // Counted as 1200, or 0.8 of the way: after the widest road on the way in, before it on the way
  // out.
  grow(paintBox(root, { ...whole, zIndex: '20', background: accent }), 1200);

  const plate = paintBox(root, { ...whole, zIndex: '21', background: stingBackdropGradient });
  paintTakeoverBackdrop(context, plate);
  // With a flood of 210 this starts at 42 and takes 168, so the ground is opaque just as `enter`
  // ends.
  fadeIn(context, plate, draw + Math.round(flood * 0.2), Math.floor(flood * 0.8));
  fadeOut(context, plate, coverB, Math.round(exit * 0.7), { ease: easeInSharp });
  const outline = paintLayer(root, lap, '22');
  outline.append(line(lap.d, { stroke: accent, 'stroke-width': 4 * unit }));
  fadeIn(context, outline, draw + Math.round(flood * 0.5), Math.round(flood * 0.6), { to: 0.8 });
  fadeOut(context, outline, coverB, Math.round(exit * 0.5), { from: 0.8 });

  paintTakeoverTitle(context, takeoverLogoSrc(context));
  if (!venuePath || !venueLabel || hasPlate) return;
  const place = paintBox(root, { ...centred, top: '63%', zIndex: '33' });
  const name = paintBox(
    place,
    {
      ...heavy,
      position: 'relative',
      color: '#ffffff',
      fontSize: '30px',
      fontWeight: '700',
      letterSpacing: '10px',
    },
    venueLabel,
  );
  const rise = [
    { opacity: 0, transform: 'translateY(12px)' },
    { opacity: 1, transform: 'translateY(0)' },
  ];
  run(name, rise, coverA + 140, 220, easeOutExpo);
  // Fades the parent, so that a short cover doesn't cut into the name's own rise.
  fadeOut(context, place, coverB, 140);
}

interface Lap {
  readonly d: string;
  /** The same from the start on, piece by piece. */
  readonly parts: readonly string[];
  readonly start: { readonly x: number; readonly y: number };
  readonly viewBox: string;
  /** What a pixel of the frame is in the drawing. */
  readonly unit: number;
  readonly isVenue: boolean;
}

function measureLap(root: Element, venuePath: string | undefined): Lap {
  // The path has to hang in the page while it is measured, since `getBBox` needs it rendered; the
  // layer goes again once the parts are taken.
  const path = svg('path', { d: venuePath ?? '' });
  const layer = svg('svg', {});
  layer.append(path);
  root.append(layer);
  const view = venuePath ? fitPathViewBox(path) : null;
  // A venue path without a size is replaced by the built-in lap, and `isVenue` is then false.
  const d = view && venuePath ? venuePath : ownPath;
  path.setAttribute('d', d);
  const start = path.getPointAtLength(0);
  const parts = partsOf(path);
  layer.remove();
  const { box, unit } = view ?? { box: `0 0 ${WIDTH} ${HEIGHT}`, unit: 1 };
  return { d, parts, start, viewBox: box, unit, isVenue: view !== null };
}

const POINTS = 6;

function partsOf(path: SVGPathElement): readonly string[] {
  const step = path.getTotalLength() / (PARTS * POINTS);
  const points = Array.from({ length: PARTS * POINTS + 1 }, (_, index) => {
    const { x, y } = path.getPointAtLength(index * step);
    return `${x} ${y}`;
  });
  // Neighbours share a point, 0 to 6 and then 6 to 12, so no gap shows between the parts.
  const part = (index: number) => points.slice(index * POINTS, (index + 1) * POINTS + 1);
  return Array.from({ length: PARTS }, (_, index) => `M${part(index).join('L')}`);
}

function paintLayer(root: Element, { viewBox, isVenue }: Lap, zIndex: string): SVGSVGElement {
  // A venue keeps its proportions; the built-in lap is stretched over the layer, which overscan
  // makes 2150 by 1210.
  const layer = svg('svg', { viewBox, preserveAspectRatio: isVenue ? 'xMidYMid meet' : 'none' });
  Object.assign(layer.style, { position: 'absolute', ...overscan(6), zIndex });
  root.append(layer);
  return layer;
}

/**
 * `attributes` comes last so that a caller can replace the defaults, as the glow does with its
 * line ends.
 */
function line(d: string, attributes: SvgAttributes): SVGPathElement {
  return svg('path', {
    d,
    fill: 'none',
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
    ...attributes,
  });
}

/** Null for a path without a size. */
function fitPathViewBox(path: SVGPathElement): { readonly box: string; readonly unit: number } | null {
  const { x, y, width, height } = path.getBBox();
  const margin = Math.max(width, height) * 0.2;
  // A straight line still passes, as the longer side sets the margin; the negated test also
  // catches NaN.
  if (!(margin > 0)) return null;
  const [w, h] = [width + 2 * margin, height + 2 * margin];
  // A path of 100 by 50 gets a margin of 20 and a box of 140 by 90. The tighter side decides: 90 /
  // 1080 gives a unit of about 0.083.
  return { box: [x - margin, y - margin, w, h].join(' '), unit: Math.max(w / WIDTH, h / HEIGHT) };
}
