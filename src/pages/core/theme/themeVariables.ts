// The CSS variables that carry the operator's own choices. A variable that is null is removed, so the theme's own value
// shows again.
import { isColourValue, themeColourTokens } from '#common/domain/themes/colours.ts';
import { fontStack, hasOnlyCapitals, isMonospaced } from '#common/domain/themes/fonts.ts';
import type { BrandPatch } from '#common/domain/themes/mergeBrand.ts';
import { clampLogoScale } from '#common/domain/themes/scales.ts';
import type { ThemeBrand, ThemeState } from '#common/domain/themes/state.ts';
import { resolveMediaPath } from '../server/serverAddress.ts';
import {
  colourToHex,
  contrastColour,
  contrastRatio,
  parseCssColour,
  readableInk,
  TEXT_CONTRAST,
} from './colour.ts';
import { withChannels } from './colourChannels.ts';
import { capitalOf, figuresIn, letterOf } from './letterWidths.ts';
import { resolveThemeColours, turnsPanels } from './resolveThemeColours.ts';

export type CssVariables = Readonly<Record<string, string | null>>;

/** The attribute of elements that bring a look of their own: the one on air leaves them and all in them alone. */
export const themeScopeAttribute = 'data-theme-scope';
/** What rules of the look on air are bound to. The exception adds no weight. */
export const onAirSelector = `.lay-themed[data-theme]:where(:not([${themeScopeAttribute}], [${themeScopeAttribute}] *))`;

/** Those that stand around all graphics: a graphic's own theme may set them anew. */
export function surroundingVariables(theme: ThemeState): CssVariables {
  return {
    '--qor-font': fontStack(theme.fontId),
    '--qor-font-numbers': theme.numberFontId ? fontStack(theme.numberFontId) : null,
    '--qor-logo-scale': String(clampLogoScale(theme.logoScale)),
    ...brandVariables(theme.themeId || 'qor', theme.brand),
  };
}

/** Without a font of their own numbers are written as all texts, where these have a chosen one. Null: the theme's. */
function figuresOf({ numberFontId, fontOverride, fontId }: ThemeState) {
  if (numberFontId) return figuresIn(numberFontId, 'numbers');
  return fontOverride ? figuresIn(fontId, 'texts') : null;
}

/** Those that each graphic gets itself, over its theme's own. */
export function graphicVariables(theme: ThemeState): CssVariables {
  const font = theme.fontOverride ? fontStack(theme.fontId) : null;
  const letter = theme.fontOverride ? letterOf(theme.fontId) : null;
  const figures = figuresOf(theme);
  const isCapitals = theme.fontOverride && hasOnlyCapitals(theme.fontId);
  return {
    ...colourVariables(theme.colors, theme.themeId),
    ...sessionStripVariable(theme),
    '--qor-font': font,
    '--letter': letter,
    '--chosen-caps': theme.fontOverride ? capitalOf(theme.fontId) : null,
    // What a theme sets for letters that are smaller than others, or stand high in their line, holds for its own font.
    '--drop': font && '0px',
    '--name-size': font && 'var(--any-name-size)',
    '--t-head': font && 'var(--any-head)',
    '--t-note': font && 'var(--any-note)',
    // A typewriter's words are as wide in small letters.
    '--say-wide': theme.fontOverride && isMonospaced(theme.fontId) ? '1.2' : null,
    '--name-case': isCapitals ? 'uppercase' : null,
    // Names keep the chosen font, however long they are: a column of them would stand in two.
    '--f-narrow': font,
    '--narrow-letter': letter,
    '--f-num': figures?.font ?? null,
    '--num-size': figures?.size ?? null,
    '--num-letter': figures?.letter ?? null,
  };
}

/** `themeId`: whose colours were changed. */
export function colourVariables(colors: ThemeState['colors'] = {}, themeId?: string): CssVariables {
  const variables: Record<string, string | null> = {};
  for (const { key, cssVars } of themeColourTokens) {
    for (const name of cssVars) variables[name] = colourOrNull(colors[key]);
  }
  const accent = colourOrNull(colors.accent);
  const panel = colourOrNull(colors.panel);
  const live = colourOrNull(colors.live);
  const all = resolveThemeColours({ accent: accent ?? '', panel: panel ?? '', live: live ?? '' }, themeId);
  const signs = signInks(all.panel, all.live);
  const isTurned = panel !== null && turnsPanels({ panel }, themeId);
  const trough = readableInk(all.panel) === '#ffffff' ? 'rgb(255 255 255 / 24%)' : 'rgb(16 21 28 / 14%)';
  return {
    ...withChannels({
      ...variables,
      '--line': variables['--line'] ?? (isTurned ? 'var(--ink)' : null),
      ...panelShades(panel),
      // Others stay those of each graphic's theme: not all have the one on air.
      '--green-ink': (panel ?? live) && signs['--green-ink'],
      '--red-ink': panel && signs['--red-ink'],
      '--best-ink': panel && signs['--best-ink'],
      '--accent-ink': accent && readableInk(accent),
      '--accent-text': (accent ?? panel) && accentTexts(all)['--accent-text'],
      '--accent-on-black': accent && accentTexts(all)['--accent-on-black'],
    }),
    // What a counting line has still to run.
    '--trough': isTurned ? trough : null,
    '--paper-accent': accent && ((contrastRatio(accent, '#ffffff') ?? 1) < 3 ? '#10151c' : accent),
    // In place of grounds that a theme paints in colours of its own: texts are chosen for the operator's.
    '--own-ground': panel && `linear-gradient(${panel}, ${panel})`,
    '--own-plate': panel && (panelShades(panel)['--panel-low'] ?? null),
    // And of letters that it paints in its own.
    '--own-ink': panel && 'var(--ink)',
    // White letters get no white light behind them.
    '--point-shine': accent && readableInk(accent) === '#ffffff' ? 'transparent' : null,
  };
}

/**
 * What graphics mix their panels with, to set one part below or above another: black and white, but on light panels
 * black would look like dirt, and white like nothing.
 */
export function panelShades(panel: string | null): CssVariables {
  const isLight = panel !== null && readableInk(panel) !== '#ffffff';
  return {
    '--panel-low': panel && (isLight ? darkened(panel) : '#000000'),
    '--panel-high': panel && (isLight ? '#10151c' : '#ffffff'),
    // Lines behind letters: on light panels they would strike them out.
    '--seam': panel && (isLight ? 'transparent' : 'rgb(0 0 0 / 35%)'),
  };
}

/** What each of race control's colours is for letters on panels: the nearest shade that can be read there. */
export function signInks(panel: string, live: string) {
  return {
    '--green-ink': readableOn(panel, live),
    '--red-ink': readableOn(panel, '#ff4d5e'),
    '--best-ink': readableOn(panel, '#c58bff'),
  };
}

/** The accent for letters: on panels and what is set below them, and on plates that are black in every palette. */
export function accentTexts({ accent, panel }: { accent: string; panel: string }) {
  const isLight = readableInk(panel) !== '#ffffff';
  return {
    '--accent-text': readableOn(isLight ? darkened(panel) : panel, accent),
    '--accent-on-black': readableOn(BLACK_PLATE, accent),
  };
}

/** The lightest of them. */
const BLACK_PLATE = '#0c1016';

/** The colour, or the nearest shade of it that can be read there. */
function readableOn(ground: string, colour: string): string {
  const isReadable = (contrastRatio(colour, ground) ?? TEXT_CONTRAST) >= TEXT_CONTRAST;
  return isReadable ? colour : (contrastColour(colour, ground, TEXT_CONTRAST) ?? colour);
}

/** With a fifth of "#10151c". */
function darkened(panel: string): string {
  const [r, g, b] = parseCssColour(panel)?.rgb ?? [0, 0, 0];
  return colourToHex([r * 0.8 + 16 * 0.2, g * 0.8 + 21 * 0.2, b * 0.8 + 28 * 0.2]);
}

function sessionStripVariable(theme: Pick<ThemeState, 'colors' | 'sessionStripFollowsStrip'>): CssVariables {
  return { '--session-strip': sessionStripColour(theme) };
}

/** The colour of the session strip, where it is to follow the other strips. */
export function sessionStripColour(
  theme: Pick<ThemeState, 'colors' | 'sessionStripFollowsStrip'>,
): string | null {
  return theme.sessionStripFollowsStrip === true ? colourOrNull(theme.colors?.strip) : null;
}

export function brandVariables(themeId: string, brand: ThemeBrand): CssVariables {
  const { gain, loss } = placeColours(brand);
  return {
    '--team-hl': brand.teamColor || null,
    '--brand-accent': brand.teamColor || null,
    '--league-logo': cssUrl(leagueLogoLocation(themeId, brand.leagueLogo)),
    '--team-logo': cssUrl(brand.teamLogo ? resolveMediaPath(brand.teamLogo) : null),
    '--place-gain': gain,
    '--place-loss': loss,
  };
}

/** The operator's colours of places won and lost. */
export function placeColours(brand: Pick<BrandPatch, 'placeGainColor' | 'placeLossColor'> | undefined): {
  gain: string | null;
  loss: string | null;
} {
  return { gain: colourOrNull(brand?.placeGainColor), loss: colourOrNull(brand?.placeLossColor) };
}

/** The plain board of "qor" has no place for a league's logo. */
function leagueLogoLocation(themeId: string, logo: string | undefined): string | null {
  return logo && themeId !== 'qor' ? resolveMediaPath(logo) : null;
}

function cssUrl(address: string | null): string | null {
  return address && `url("${address.replace(/["\\\n]/g, encodeURIComponent)}")`;
}

function colourOrNull(value: string | null | undefined): string | null {
  const colour = value?.trim();
  return isColourValue(colour) ? colour : null;
}
