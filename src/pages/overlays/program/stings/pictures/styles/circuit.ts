import type { StingStyleContext } from '../../contracts.ts';
import { easeInSharp, easeOutExpo } from '../easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  heavy,
  overscan,
  paintBox,
  paintTakeoverBackdrop,
  stingBackdropGradient,
  whole,
} from '../paintKit.ts';
import { paintTakeoverTitle, takeoverLogoSrc } from '../takeoverTitle.ts';

const WIDTH = 1920;
const HEIGHT = 1080;
const ownPath =
  'M540 900H1380C1560 900 1670 850 1692 745L1734 540C1752 425 1680 395 1628 345S1608 210 1484 192L1180 156C1074 145 1050 234 954 236S804 143 690 152L436 176C272 192 186 284 214 406S340 556 268 658S312 900 540 900Z';

const svgNs = 'http://www.w3.org/2000/svg';

/** The lap is drawn; then the road grows until it is the ground. */
export function paintCircuit(context: StingStyleContext): void {
  const { root, t, accent, venuePath, venueLabel, hasPlate, run } = context;
  const { enter, exit, coverA, coverB } = t;
  const draw = Math.round(enter * 0.58);
  const flood = enter - draw;

  const dim = paintBox(root, { ...whole, zIndex: '19', background: '#05070b' });
  fadeIn(context, dim, 0, draw, { to: 0.72, ease: easeOutExpo });
  fadeOut(context, dim, coverB, Math.round(exit * 0.7), { from: 0.72, ease: easeInSharp });

  const { layer: lines, add, unit, length, start } = drawing(root, venuePath, '20');
  const dash = { 'stroke-dasharray': `${length} ${length}` };
  const glow = add({ ...dash, stroke: `${accent}44`, 'stroke-width': 27 * unit });
  const trace = add({ ...dash, stroke: accent, 'stroke-width': 9 * unit });
  for (const line of [glow, trace])
    run(line, [{ strokeDashoffset: length }, { strokeDashoffset: 0 }], 0, draw, [0.35, 0, 0.2, 1]);
  fadeOut(context, glow, draw, 60);
  const width = (units: number) => ({ strokeWidth: `${units * unit}px` });
  run(trace, [width(9), width(1500)], draw, flood, easeOutExpo);
  run(trace, [width(1500), width(0)], coverB, exit, easeInSharp);

  const spark = Math.max(24, length * 0.045);
  const comet = add({
    stroke: '#ffffff',
    'stroke-width': 14 * unit,
    'stroke-dasharray': `${spark} ${length * 2}`,
  });
  const run1 = [{ strokeDashoffset: spark }, { strokeDashoffset: spark - length }];
  run(comet, run1, 0, draw, [0.35, 0, 0.2, 1]);
  fadeOut(context, comet, draw, 130);
  const dot = document.createElementNS(svgNs, 'circle');
  for (const [name, value] of Object.entries({ cx: start.x, cy: start.y, r: 13 * unit, fill: '#ffffff' }))
    dot.setAttribute(name, String(value));
  dot.style.transformOrigin = `${start.x}px ${start.y}px`;
  lines.append(dot);
  const pop = [
    { transform: 'scale(0.2)' },
    { transform: 'scale(1.6)', offset: 0.4 },
    { transform: 'scale(1)' },
  ];
  run(dot, pop, 0, 260);
  fadeOut(context, dot, draw, 140);

  const plate = paintBox(root, { ...whole, zIndex: '21', background: stingBackdropGradient });
  paintTakeoverBackdrop(context, plate);
  fadeIn(context, plate, draw + Math.round(flood * 0.2), Math.floor(flood * 0.8));
  fadeOut(context, plate, coverB, Math.round(exit * 0.7), { ease: easeInSharp });
  const outline = drawing(root, venuePath, '22');
  outline.add({ stroke: accent, 'stroke-width': 4 * unit });
  fadeIn(context, outline.layer, draw + Math.round(flood * 0.5), Math.round(flood * 0.6), { to: 0.8 });
  fadeOut(context, outline.layer, coverB, Math.round(exit * 0.5), { from: 0.8 });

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
  fadeOut(context, place, coverB, 140);
}

interface Drawing {
  readonly layer: SVGSVGElement;
  /** The road once more, with these attributes. */
  add(attributes: Readonly<Record<string, string | number>>): SVGPathElement;
  /** What a pixel of the frame is in the drawing. */
  readonly unit: number;
  readonly length: number;
  readonly start: { readonly x: number; readonly y: number };
}

function drawing(root: Element, venuePath: string | undefined, zIndex: string): Drawing {
  const layer = document.createElementNS(svgNs, 'svg');
  Object.assign(layer.style, { position: 'absolute', ...overscan(6), width: '112%', height: '112%', zIndex });
  root.append(layer);
  const path = (d: string) => {
    const line = document.createElementNS(svgNs, 'path');
    line.setAttribute('d', d);
    return line;
  };
  const venue = path(venuePath ?? '');
  layer.append(venue);
  const view = venuePath ? fitPathViewBox(venue) : null;
  const d = view && venuePath ? venuePath : ownPath;
  venue.setAttribute('d', d);
  const length = venue.getTotalLength();
  const start = venue.getPointAtLength(0);
  venue.remove();
  layer.setAttribute('viewBox', view?.box ?? `0 0 ${WIDTH} ${HEIGHT}`);
  layer.setAttribute('preserveAspectRatio', view ? 'xMidYMid meet' : 'none');
  return {
    layer,
    unit: view?.unit ?? 1,
    length,
    start,
    add(attributes) {
      const line = path(d);
      const drawn = { fill: 'none', 'stroke-linecap': 'round', 'stroke-linejoin': 'round', ...attributes };
      for (const [name, value] of Object.entries(drawn)) line.setAttribute(name, String(value));
      layer.append(line);
      return line;
    },
  };
}

/** Null for a path without a size. */
function fitPathViewBox(path: SVGPathElement): { readonly box: string; readonly unit: number } | null {
  const { x, y, width, height } = path.getBBox();
  const margin = Math.max(width, height) * 0.2;
  if (!(margin > 0)) return null;
  const [w, h] = [width + 2 * margin, height + 2 * margin];
  return { box: [x - margin, y - margin, w, h].join(' '), unit: Math.max(w / WIDTH, h / HEIGHT) };
}
