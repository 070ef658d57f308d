import type { ColourValue } from '#common/document/format/style.ts';
import { colourVariable } from '#common/domain/themes/colours.ts';
import { clamp } from '#common/lib/clamp.ts';
import { canMixColours } from '../../../core/theme/colour.ts';
import { calculatedColour } from '../../../core/theme/colourChannels.ts';

/** Turns a colour of a document into one for CSS. */
export type ColourCss = (value: ColourValue) => string;

/** `bound`: what the live value gives; null while that is no colour. */
export function colourValueCss(value: ColourValue, bound?: string | null): string {
  const colour = baseCss(value, bound);
  const mix = value.mix && Number.isFinite(value.mix.amount) ? value.mix : null;
  const alpha = typeof value.alpha === 'number' ? clamp(value.alpha, 0, 1) : 1;
  if (!canMixColours && (mix || alpha < 1)) {
    const share = mix ? clamp(mix.amount, 0, 1) : 1;
    return calculatedColour(colour, share, mix ? shadeCss(value, mix.with) : colour, alpha) ?? colour;
  }
  const css = mix ? mixed(colour, mix.amount, shadeCss(value, mix.with)) : colour;
  return alpha < 1 ? mixed(css, alpha, 'transparent') : css;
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

function mixed(colour: string, amount: number, other: string): string {
  return `color-mix(in srgb, ${colour} ${Math.round(clamp(amount, 0, 1) * 1000) / 10}%, ${other})`;
}
