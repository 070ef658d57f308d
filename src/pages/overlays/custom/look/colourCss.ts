import type { ColourValue } from '#common/document/format/style.ts';
import { colourVariable } from '#common/domain/themes/colours.ts';
import { clamp } from '#common/lib/clamp.ts';
import { canMixColours } from '../../../core/theme/colour.ts';

/** Turns a colour of a document into one for CSS. */
export type ColourCss = (value: ColourValue) => string;

/** `bound`: what the live value gives; null while that is no colour. */
export function colourValueCss(value: ColourValue, bound?: string | null): string {
  const { mix, alpha } = value;
  let css = baseCss(value, bound);
  if (mix && Number.isFinite(mix.amount)) css = mixed(css, mix.amount, shadeCss(value, mix.with));
  return typeof alpha === 'number' && alpha < 1 ? mixed(css, alpha, 'transparent') : css;
}

/** For places that live colours can't reach: those show as the accent. */
export function plainColourCss(value: ColourValue): string {
  return colourValueCss(value, 'bind' in value ? tokenCss('accent') : null);
}

/** A colour of the theme. */
export function tokenCss(token: string): string {
  const variable = colourVariable(token);
  return variable ? `var(${variable})` : 'transparent';
}

function baseCss(value: ColourValue, bound: string | null | undefined): string {
  if ('token' in value) return tokenCss(value.token);
  if ('raw' in value) return value.raw;
  return bound ?? tokenCss(value.ink ? 'text' : 'accent');
}

/** Shades of panels are written for dark ones; a light theme says what takes the place of black and white. */
function shadeCss(value: ColourValue, other: string): string {
  if (!('token' in value) || value.token !== 'panel') return other;
  if (other === '#000000') return 'var(--panel-low, #000000)';
  return other === '#ffffff' ? 'var(--panel-high, #ffffff)' : other;
}

/** Older browsers in OBS show the colour that has the greater share. */
function mixed(colour: string, amount: number, other: string): string {
  if (!canMixColours) return amount < 0.5 ? other : colour;
  return `color-mix(in srgb, ${colour} ${Math.round(clamp(amount, 0, 1) * 1000) / 10}%, ${other})`;
}
