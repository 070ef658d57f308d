// The CSS of an element's style.
import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Assets } from '../elements/registry.ts';
import { borderWidths, gradientRingWidths, innerSides, sidesCss } from './borderRing.ts';
import { type ColourCss, colourValueCss, tokenCss } from './colourCss.ts';
import { filterCss, polygonCss, transformCss } from './effects.ts';
import { fillCss } from './fillCss.ts';
import { gradientMotionStyle, isGradient } from './gradients.ts';
import { letterBackground, lettersShowBackground, overFill } from './letters.ts';
import { textCss } from './textCss.ts';

export interface StyleOptions {
  colour?: ColourCss;
  /** The box holds text. */
  text?: boolean;
  /** What moves again and again may do so. */
  loops?: boolean;
  /** Of the filter that draws a glow in several colours. */
  glowId?: string;
}

/** Properties are written one by one, so that a style can follow another on the same node and nothing of it stays. */
export function elementStyleCss(
  style: StyleSpec,
  assets: Assets = [],
  { colour = colourValueCss, text = false, loops = false, glowId = '' }: StyleOptions = {},
): CSSProperties {
  const css: CSSProperties & { [name: `--${string}`]: string } = {};
  function set<K extends keyof CSSProperties>(key: K, value: CSSProperties[K] | false | null) {
    if (value || value === 0) Object.assign(css, { [key]: value });
  }

  set('color', textColour(style, colour));
  const fill = style.fill && fillCss(style.fill, assets, colour);
  const asLayer = hasFillLayer(style, { text, loops });
  const letters = text ? letterBackground(style, assets, { colour, loops }) : undefined;
  if (fill && !asLayer) Object.assign(css, fill, letters && loops && fillMotion(style, colour));
  if (!fill) set('backgroundColor', style.backgroundRaw ?? (style.background && tokenCss(style.background)));

  Object.assign(css, textCss(style));
  set('borderRadius', corners(style));

  const ring = gradientRingWidths(style);
  const border = ring ? null : borderWidths(style);
  const borderColour = border && borderColourCss(style, colour);
  if (border && borderColour) {
    set('borderStyle', 'solid');
    set('borderWidth', sidesCss(border));
    set('borderColor', borderColour);
  }
  if (ring || style.padding) set('padding', sidesCss(innerSides(style)));

  set('clipPath', polygonCss(style.clipPath?.points));
  if (style.textStroke) {
    set('WebkitTextStroke', `${style.textStroke.width}px ${colour(style.textStroke.color)}`);
    set('paintOrder', 'stroke fill');
  }
  if (letters) Object.assign(css, overFill(letters, css));
  set('boxShadow', boxShadows(style.boxShadow, colour));
  // A shadow of letters that show their background would lie over them.
  const letterShadow = textShadowCss(style.textShadow, colour);
  if (!letters) set('textShadow', letterShadow);
  const filters = [
    filterCss(style.filters, colour),
    letters && letterShadow && `drop-shadow(${letterShadow})`,
    glowCss(style, colour, glowId),
  ];
  set('filter', filters.filter(Boolean).join(' '));
  // Backgrounds are blurred in pixels of the screen, on a larger stage too.
  const blur = style.backdropBlur ? `blur(calc(${style.backdropBlur}px / var(--ovl-blur-k, 1)))` : null;
  set('backdropFilter', blur);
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

/** Of a fill behind letters that show a gradient. A picture in them would move along. */
function fillMotion({ fill, textImage }: StyleSpec, colour: ColourCss): CSSProperties | undefined {
  return isGradient(fill) && !textImage ? gradientMotionStyle(fill, colour) : undefined;
}

/** A fill that moves does so in a layer of its own, behind the content. */
export function hasFillLayer(
  style: StyleSpec,
  { text, loops }: Pick<StyleOptions, 'text' | 'loops'>,
): boolean {
  if (text && lettersShowBackground(style)) return false;
  return loops === true && isGradient(style.fill) && style.fill.animate !== undefined;
}

export function textColour(
  { colorStyle, colorRaw, color }: StyleSpec,
  colour: ColourCss,
): string | undefined {
  return colorStyle ? colour(colorStyle) : (colorRaw ?? (color && tokenCss(color)));
}

export function borderColourCss(style: StyleSpec, colour: ColourCss): string | undefined {
  const { borderColorStyle, borderColorRaw, borderColor } = style;
  return borderColorStyle
    ? colour(borderColorStyle)
    : (borderColorRaw ?? (borderColor && tokenCss(borderColor)));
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
