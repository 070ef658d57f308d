// What the full-screen stings are painted with: boxes, grounds, grain, and the usual ways in and out.
import type { StingStyleContext } from '../contracts.ts';
import { type Ease, linear } from './easing.ts';

type Styles = Partial<CSSStyleDeclaration>;

/** Over the whole picture, and a little more where it moves. */
export const whole = { inset: '0' };
export const overscan = (percent: number) => {
  // Whole pixels: patterns that begin between two take twenty times as long to paint.
  const [x, y] = [Math.round(19.2 * percent), Math.round(10.8 * percent)];
  return { inset: `${-y}px ${-x}px`, width: `${1920 + 2 * x}px`, height: `${1080 + 2 * y}px` };
};

export const stingBackdropGradient = 'linear-gradient(180deg, #141a22, #080b10)';
export const heavy: Styles = {
  fontFamily: '"Saira Variable", "Arial Narrow", sans-serif',
  fontStretch: '75%',
  fontWeight: '900',
  textTransform: 'uppercase',
  whiteSpace: 'nowrap',
};
export const mono: Styles = {
  fontFamily: 'Consolas, "Cascadia Mono", "Liberation Mono", monospace',
  fontWeight: '800',
  whiteSpace: 'nowrap',
};
export const centred: Styles = { left: '0', right: '0', textAlign: 'center' };

/** Behind words that stand over others. */
export const veil = 'rgb(8 11 16 / 78%)';

export function paintBox(parent: Element, styles: Styles, text = ''): HTMLDivElement {
  const box = document.createElement('div');
  Object.assign(box.style, { position: 'absolute', ...styles });
  box.textContent = text;
  parent.append(box);
  return box;
}

export function paintImage(parent: Element, src: string, styles: Styles): HTMLImageElement {
  const image = document.createElement('img');
  image.src = src;
  image.alt = '';
  // A logo that can't be had leaves no broken picture behind.
  image.onerror = () => image.remove();
  Object.assign(image.style, { objectFit: 'contain', ...styles });
  parent.append(image);
  return image;
}

export type SvgAttributes = Readonly<Record<string, string | number>>;

export function svg<K extends keyof SVGElementTagNameMap>(
  name: K,
  attributes: SvgAttributes,
): SVGElementTagNameMap[K] {
  const element = document.createElementNS('http://www.w3.org/2000/svg', name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value));
  return element;
}

export const knockedOut: Styles = { filter: 'brightness(0) invert(1)' };

/** Words that are too long for their place get smaller. */
export function fitText(element: HTMLElement, room: number): void {
  const width = element.scrollWidth;
  if (width <= room) return;
  const size = Number.parseFloat(element.style.fontSize);
  element.style.fontSize = `${Math.floor((size * room) / width)}px`;
}

export function fadeIn(
  { run }: StingStyleContext,
  element: Element,
  atMs: number,
  ms: number,
  { to = 1, ease = linear }: { to?: number; ease?: Ease } = {},
): void {
  run(element, [{ opacity: 0 }, { opacity: to }], atMs, ms, ease);
}

export function fadeOut(
  { run }: StingStyleContext,
  element: Element,
  atMs: number,
  ms: number,
  { from = 1, ease = linear }: { from?: number; ease?: Ease } = {},
): void {
  run(element, [{ opacity: from }, { opacity: 0 }], atMs, ms, ease);
}

/** The vignette, drifting hatch and bright upper edge of a ground. */
export function paintTakeoverBackdrop({ run, t }: StingStyleContext, layer: Element): void {
  paintBox(layer, {
    ...whole,
    background: 'radial-gradient(120% 100% at 50% 42%, transparent 52%, rgb(0 0 0 / 42%))',
  });
  const hatch = paintBox(layer, {
    ...overscan(22),
    opacity: '0.55',
    background: 'repeating-linear-gradient(115deg, rgb(255 255 255 / 5%) 0 2px, transparent 2px 30px)',
  });
  const drift = [{ transform: 'translateX(-1.5%)' }, { transform: 'translateX(1.5%)' }];
  run(hatch, drift, 0, Math.max(600, t.coverB + t.exit));
  paintBox(layer, { inset: '0 0 auto', height: '1px', background: 'rgb(255 255 255 / 22%)' });
}

const GRAIN_PX = 96;
let noise: string | undefined;

/** Grey grain; empty where nothing can be drawn. */
export function noiseTextureUrl(): string {
  noise ??= drawNoise();
  return noise;
}

function drawNoise(): string {
  const canvas = document.createElement('canvas');
  canvas.width = GRAIN_PX;
  canvas.height = GRAIN_PX;
  const drawing = canvas.getContext('2d');
  if (!drawing) return '';
  const grain = drawing.createImageData(GRAIN_PX, GRAIN_PX);
  for (let at = 0; at < grain.data.length; at += 4) {
    grain.data.fill(Math.floor(Math.random() * 256), at, at + 3);
    grain.data[at + 3] = 255;
  }
  drawing.putImageData(grain, 0, 0);
  return canvas.toDataURL();
}

/** As on the screen of a recorder. */
export function paintMonoLabel(root: Element, place: Styles, text: string): HTMLDivElement {
  return paintBox(
    root,
    {
      zIndex: '36',
      color: '#dfe6ee',
      fontSize: '26px',
      letterSpacing: '3px',
      textShadow: '0 0 12px rgb(120 170 255 / 60%)',
      ...mono,
      ...place,
    },
    text,
  );
}

/** Letters, digits and blanks alone: what dots and masks can show. */
export function stripSymbols(text: string, fallback: string): string {
  const strip = (value: string) => value.replace(/[^\p{L}\p{M}\p{N} ]/gu, '').trim();
  return strip(text) || strip(fallback) || fallback;
}
