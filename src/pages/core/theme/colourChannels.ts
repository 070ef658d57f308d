// The browsers of older OBS versions can't mix colours in CSS, but they can calculate: there each colour of the theme
// stands in channels, too: "--panel-r", "--panel-g", "--panel-b" and "--panel-a".
import { canMixColours, parseCssColour } from './colour.ts';
import type { CssVariables } from './themeVariables.ts';

const suffixes = ['r', 'g', 'b', 'a'] as const;

/** The colours, with their channels where those are needed. */
export function withChannels(colours: CssVariables, needed = !canMixColours): CssVariables {
  if (!needed) return colours;
  const channels = Object.entries(colours).flatMap(([name, colour]) => {
    const values = colour === null ? null : channelsOf(colour);
    return suffixes.map((suffix, index) => [`${name}-${suffix}`, values?.[index] ?? null]);
  });
  return { ...colours, ...Object.fromEntries(channels) };
}

/**
 * What `color-mix` would give for `share` of the colour and the rest of the other one, then made transparent. A colour is
 * a variable of the theme or one that can be read; null for all else.
 */
export function calculatedColour(colour: string, share: number, other: string, alpha: number): string | null {
  const own = channelsOf(colour);
  const others = share < 1 ? channelsOf(other) : own;
  if (!own || !others) return null;
  const [r, g, b, a] = own.map((channel, index) => `${channel} * ${share} + ${others[index]} * ${1 - share}`);
  return `rgb(calc(${r}) calc(${g}) calc(${b}) / calc((${a}) * ${alpha}))`;
}

function channelsOf(colour: string): string[] | null {
  const variable = /^var\((--[\w-]+)/.exec(colour)?.[1];
  if (variable) return suffixes.map((suffix) => `var(${variable}-${suffix})`);
  const known = parseCssColour(colour);
  return known && [...known.rgb, known.a].map(String);
}
