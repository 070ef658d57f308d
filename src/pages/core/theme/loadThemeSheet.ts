// What makes a theme look like itself: its colours and font from the registry, its shapes from its own sheet. All of it
// is bound to `.lay-themed[data-theme]`, so several themes can stand on one page, and weighs less than the operator's
// own colours.
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeRecord } from '#common/domain/themes/registry.ts';
import { listeners } from '#common/lib/listeners.ts';
import { fetchCode } from '../page/fetchCode.ts';
import { readableInk } from './colour.ts';
import { withChannels } from './colourChannels.ts';
import { capitalsWidth, letterWidth } from './letterWidths.ts';
import { loadFont } from './loadFont.ts';
import { resolveThemeColours } from './resolveThemeColours.ts';
import { accentTexts, panelShades, signInks } from './themeVariables.ts';

const sheets = import.meta.glob('./sheets/*.css');
const loading = new Map<string, Promise<void>>();
const arrivals = listeners<void>();

/** Hears of each look that has come into place: what was measured before may be wider now. */
export const onThemeSheet = arrivals.subscribe;

/**
 * Loads the look of a built-in theme, once a page; resolves when it is in place. Every theme builds on the sheet of the
 * first one, and one that shares a family on its family's.
 */
export async function loadThemeSheet(themeId: string): Promise<void> {
  const theme = findTheme(themeId);
  const ids = new Set([recommendedTheme, theme?.family ?? recommendedTheme, theme?.id ?? recommendedTheme]);
  await Promise.all([...ids].map(loadOne));
}

function loadOne(id: string): Promise<void> {
  let known = loading.get(id);
  if (!known) {
    const theme = findTheme(id);
    const sheet = sheets[`./sheets/${id}.css`];
    if (theme) writeColours(theme);
    known = Promise.all([
      theme && loadFont(theme.font),
      theme?.figures && loadFont(theme.figures),
      sheet && fetchCode(sheet),
    ]).then(() => arrivals.emit());
    loading.set(id, known);
  }
  return known;
}

function writeColours(theme: ThemeRecord): void {
  const styleId = `qor-theme-${theme.id}`;
  if (typeof document === 'undefined' || document.getElementById(styleId)) return;
  const style = document.createElement('style');
  style.id = styleId;
  style.textContent = themeColourRule(theme);
  document.head.append(style);
}

/** The first theme's colours are also those of graphics whose theme is unknown. */
export function themeColourRule(theme: ThemeRecord): string {
  const colours = resolveThemeColours({}, theme.id);
  const variables = withChannels({
    ...Object.fromEntries(
      themeColourTokens.flatMap(({ key, cssVars }) => cssVars.map((name) => [name, colours[key]])),
    ),
    '--accent-ink': readableInk(colours.accent),
    ...accentTexts(colours),
    ...panelShades(colours.panel),
    ...signInks(colours.panel, colours.live),
  });
  const figures = theme.figures ?? theme.font;
  const declarations = [
    ...Object.entries(variables).map(([name, value]) => `${name}:${value}`),
    `--qor-font:${fontStack(theme.font)}`,
    `--letter:${letterWidth(theme.font)}`,
    ...['--f-num', '--own-figures', '--f-narrow'].map((name) => `${name}:${fontStack(figures)}`),
    ...['--num-letter', '--own-letter', '--narrow-letter'].map((name) => `${name}:${letterWidth(figures)}`),
    ...(theme.capitals
      ? [`--caps:var(--chosen-caps,${capitalsWidth(theme.font, figures)})`, '--name-case:uppercase']
      : []),
  ];
  return `${themeSelector(theme)}{${declarations.join(';')}}`;
}

function themeSelector({ id, family }: ThemeRecord): string {
  if (id === recommendedTheme) return ':where(.lay-themed[data-theme])';
  return family ? `:where([data-theme-id="${id}"]).lay-themed` : `:where([data-theme="${id}"]).lay-themed`;
}
