// The CSS of an element's style.
import type { CSSProperties } from 'react';
import { colourOf } from '#common/document/format/paints.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Assets } from '../elements/registry.ts';
import { borderWidths, gradientRingWidths, innerSides, sidesCss } from './borderRing.ts';
import { type ColourCss, colourValueCss, tokenCss } from './colourCss.ts';
import { filterCss, polygonCss, transformCss } from './effects.ts';
import { fillCss } from './fillCss.ts';
import { isGradient } from './gradients.ts';
import { letterPaint } from './letters.ts';
import { textCss } from './textCss.ts';

export interface StyleOptions {
  colour?: ColourCss;
  /** The box holds text. */
  text?: boolean;
  /** What moves again and again may do so. */
  loops?: boolean;
  /** Of the filter that draws a glow in several colours. */
  glowId?: string;
  /** What lies behind can be seen through it. */
  blursBackdrop?: boolean;
}

/** Properties are written one by one, so that a style can follow another on the same node and nothing of it stays. */
export function elementStyleCss(
  style: StyleSpec,
  assets: Assets = [],
  {
    colour = colourValueCss,
    text = false,
    loops = false,
    glowId = '',
    blursBackdrop = true,
  }: StyleOptions = {},
): CSSProperties {
  const css: CSSProperties & { [name: `--${string}`]: string } = {};
  function set<K extends keyof CSSProperties>(key: K, value: CSSProperties[K] | false | null) {
    if (value || value === 0) Object.assign(css, { [key]: value });
  }

  const ink = colourOf(style, 'text');
  set('color', ink && colour(ink));
  // What shows in them lies over them.
  if (text && letterPaint(style, assets, { colour, loops })) css.WebkitTextFillColor = 'transparent';
  const fill = style.fill && fillCss(style.fill, assets, colour);
  const asLayer = hasFillLayer(style, loops);
  if (fill && !asLayer) Object.assign(css, fill);
  if (!fill) set('backgroundColor', style.backgroundRaw ?? (style.background && tokenCss(style.background)));

  Object.assign(css, textCss(style));
  set('borderRadius', corners(style));

  const ring = gradientRingWidths(style);
  const border = ring ? null : borderWidths(style);
  const borderColour = border && colourOf(style, 'border');
  if (border && borderColour) {
    set('borderStyle', 'solid');
    set('borderWidth', sidesCss(border));
    set('borderColor', colour(borderColour));
  }
  if (ring || style.padding) set('padding', sidesCss(innerSides(style)));

  set('clipPath', polygonCss(style.clipPath?.points));
  if (style.textStroke) {
    set('WebkitTextStroke', `${style.textStroke.width}px ${colour(style.textStroke.color)}`);
    set('paintOrder', 'stroke fill');
  }
  set('boxShadow', boxShadows(style.boxShadow, colour));
  set('textShadow', textShadowCss(style.textShadow, colour));
  const filters = [filterCss(style.filters, colour), glowCss(style, colour, glowId)];
  set('filter', filters.filter(Boolean).join(' '));
  // Backgrounds are blurred in pixels of the screen, on a larger stage too.
  const isBlurred = Boolean(style.backdropBlur) && blursBackdrop;
  set('backdropFilter', isBlurred && `blur(calc(${style.backdropBlur}px / var(--ovl-blur-k, 1)))`);
  set('mixBlendMode', style.blendMode !== 'normal' && style.blendMode);
  if (asLayer) set('isolation', 'isolate');
  if (typeof style.opacity === 'number') set('opacity', Number(css.opacity ?? 1) * style.opacity);

  const { transform, origin } = transformCss(style);
  set('transform', transform);
  if (transform || style.transformOrigin) set('transformOrigin', origin);
  // Entrances turn and blur the element on top of this.
  if (transform) css['--own-transform'] = transform;
  if (css.filter) css['--own-filter'] = css.filter;
  return css;
}

/** A fill that moves does so in a layer of its own, behind the content. */
export function hasFillLayer({ fill }: StyleSpec, loops: boolean): boolean {
  return loops && isGradient(fill) && fill.animate !== undefined;
}

function corners({ radius, radiusCorners }: StyleSpec): string | number | undefined {
  if (!radiusCorners) return radius;
  return (['tl', 'tr', 'br', 'bl'] as const)
    .map((corner) => `${radiusCorners[corner] ?? radius ?? 0}px`)
    .join(' ');
}

function boxShadows(shadows: StyleSpec['boxShadow'], colour: ColourCss): string | undefined {
  return shadows
    ?.map(({ inset, x, y, blur, spread, color }) =>
      [inset && 'inset', `${x}px ${y}px ${blur}px ${spread}px`, colour(color)].filter(Boolean).join(' '),
    )
    .join(', ');
}

function textShadowCss(shadow: StyleSpec['textShadow'], colour: ColourCss): string | undefined {
  return shadow && `${shadow.x}px ${shadow.y}px ${shadow.blur}px ${colour(shadow.color)}`;
}

function glowCss({ glow, glowGradient }: StyleSpec, colour: ColourCss, glowId: string): string {
  if (!glow) return '';
  if (glowId && isGradient(glowGradient)) return `url(#${glowId})`;
  return `drop-shadow(0 0 ${Math.max(0, glow.blur)}px ${colour(glow.color)})`;
}
