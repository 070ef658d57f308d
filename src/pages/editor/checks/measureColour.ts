import type { ColourValue } from '#common/document/format/style.ts';
import { themeColourOf } from '#common/domain/themes/colours.ts';
import { parseCssColour, type Rgb } from '../../core/theme/colour.ts';
import { panelShades } from '../../core/theme/themeVariables.ts';

/** The colours of a look, by their names. */
export type LookColours = Readonly<Record<string, string>>;

export interface Measured {
  readonly rgb: Rgb;
  /** 0 to 1. */
  readonly a: number;
}

/** What the colour looks like on air; null for live colours and those that nobody can read. */
export function measureColour(value: ColourValue, colours: LookColours): Measured | null {
  if ('bind' in value) return null;
  const text = 'token' in value ? colours[themeColourOf(value.token)] : value.raw;
  const own = parseCssColour(text ?? '');
  if (!own) return null;
  const { mix, alpha = 1 } = value;
  const other = mix && parseCssColour(shadeOfPanel(value, mix.with, colours));
  const rgb = mix && other ? over(own.rgb, other.rgb, mix.amount) : own.rgb;
  return { rgb, a: own.a * alpha };
}

/** As the graphics on air read black and white in shades of panels. */
function shadeOfPanel(value: ColourValue, shade: string, { panel = '' }: LookColours): string {
  if (!('token' in value) || value.token !== 'panel') return shade;
  const { '--panel-low': low, '--panel-high': high } = panelShades(panel);
  return { '#000000': low, '#ffffff': high }[shade] ?? shade;
}

/** The first colour lies over the other one and covers that share of it. */
export function over(top: Rgb, under: Rgb, share: number): Rgb {
  const channel = (at: 0 | 1 | 2) => Math.round(top[at] * share + under[at] * (1 - share));
  return [channel(0), channel(1), channel(2)];
}
