import type { StingStyleContext } from '../../contracts.ts';
import { type Ease, easeOutExpo } from '../easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  heavy,
  overscan,
  paintBox,
  paintImage,
  type SvgAttributes,
  stripSymbols,
  svg,
} from '../paintKit.ts';
import { takeoverLogoSrc } from '../takeoverTitle.ts';

/** The drawing is a little larger than the picture. */
const ROOM = 1600;
const leave: Ease = [0.3, 0.6, 0.4, 1];
let masks = 0;

/** The picture shows through the letters of one huge word, and through nothing else. */
export function paintLettermask(context: StingStyleContext): void {
  const { root, t, accent, dir, atFlag, tr, run } = context;
  const { enter, exit, coverB } = t;
  const holdMs = Math.round(enter * 0.34);
  const shrinkMs = enter - holdMs;
  const text = longestWord(stripSymbols(context.label, context.fallbackLabel));

  masks += 1;
  const id = `tk-lm-${masks}`;
  const ground = { x: -60, y: -60, width: 2040, height: 1200 };
  const hole = maskWordText(text, { fill: '#000000' });
  const mask = svg('mask', { id, maskUnits: 'userSpaceOnUse', ...ground });
  mask.append(svg('rect', { ...ground, fill: '#ffffff' }), hole);
  const plate = svg('rect', { ...ground, fill: '#0a0d13', mask: `url(#${id})` });
  const glow = maskWordText(text, { fill: 'none', stroke: `${accent}55`, 'stroke-width': 16 });
  const outline = maskWordText(text, { fill: 'none', stroke: '#ffffff', 'stroke-width': 4 });
  // Each moves as one picture: inside a drawing the words would be painted anew in every frame.
  const cover = paintDrawing(root, [mask, plate]);
  const lines = paintDrawing(root, [glow, outline]);
  fitWords([hole, glow, outline]);

  const size = (scale: number) => ({ transform: `scale(${scale})` });
  for (const word of [cover, lines]) run(word, [size(4.2), size(1)], 0, shrinkMs, [0.2, 0.85, 0.3, 1]);
  const growMs = Math.round(exit * 0.8);
  run(cover, [size(1), { ...size(1.2), offset: 0.5 }, size(4.6)], coverB, growMs, leave);
  run(lines, [size(1), size(4.6)], coverB, growMs, leave);
  fadeOut(context, lines, coverB, growMs, { ease: leave });
  for (const drawing of [cover, lines]) fadeIn(context, drawing, 0, 140);
  fadeOut(context, cover, coverB + Math.round(exit * 0.75), Math.round(exit * 0.25));

  const texture = paintBox(root, {
    ...overscan(4),
    zIndex: '21',
    background: 'repeating-linear-gradient(115deg, rgb(255 255 255 / 3%) 0 2px, transparent 2px 30px)',
  });
  fadeIn(context, texture, Math.max(0, enter - 120), 200);
  fadeOut(context, texture, coverB, 160);

  const top = paintBox(root, { ...centred, top: '27.5%', zIndex: '40' });
  const kicker = paintBox(
    top,
    {
      ...heavy,
      position: 'relative',
      color: '#ffffff',
      fontSize: '40px',
      fontWeight: '800',
      letterSpacing: '18px',
    },
    atFlag ? '' : tr(dir === 'replay' ? 'overlay.takeover.kicker.replay' : 'overlay.takeover.kicker.live'),
  );
  fadeIn(context, kicker, Math.round(enter * 0.75), 180, { ease: easeOutExpo });
  fadeOut(context, top, coverB, 130);
  const logoSrc = takeoverLogoSrc(context);
  if (!logoSrc || context.hasPlate) return;
  const foot = paintBox(root, { ...centred, top: '72%', zIndex: '40' });
  const logo = paintImage(foot, logoSrc, { height: '34px' });
  fadeIn(context, logo, Math.round(enter * 0.7), 180, { to: 0.94 });
  fadeOut(context, foot, coverB, 130);
}

function paintDrawing(root: Element, content: readonly Element[]): SVGSVGElement {
  const layer = svg('svg', { viewBox: '0 0 1920 1080', preserveAspectRatio: 'none' });
  const place = { position: 'absolute', ...overscan(6), zIndex: '20' };
  Object.assign(layer.style, place);
  layer.append(...content);
  root.append(layer);
  return layer;
}

function longestWord(text: string): string {
  return text.split(' ').reduce((longest, word) => (word.length > longest.length ? word : longest), '');
}

function maskWordText(text: string, attributes: SvgAttributes): SVGTextElement {
  const word = svg('text', {
    x: 960,
    y: 540,
    'text-anchor': 'middle',
    'dominant-baseline': 'central',
    ...attributes,
  });
  Object.assign(word.style, { ...heavy, fontSize: '330px', letterSpacing: '-6px' });
  word.textContent = text;
  return word;
}

/** A long word gets smaller, so that all of it is on screen. */
function fitWords(words: readonly SVGTextElement[]): void {
  const width = words.at(-1)?.getComputedTextLength() ?? 0;
  if (width > ROOM) for (const word of words) word.style.fontSize = `${Math.floor((330 * ROOM) / width)}px`;
}
