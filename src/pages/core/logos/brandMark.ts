import { findTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { pageAssetUrl, resolveMediaPath } from '../server/serverAddress.ts';
import { readableInk } from '../theme/colour.ts';
import { resolveThemeColours, type ThemeColours } from '../theme/resolveThemeColours.ts';

export interface BrandMarkSource {
  src: string;
  /** The product's own mark, where no league has put its logo. */
  isQorMark: boolean;
}

/** `onLight`: the mark stands on a light ground. */
export function brandMarkSource(leagueLogo: string | null | undefined, onLight: boolean): BrandMarkSource {
  if (leagueLogo) return { src: resolveMediaPath(leagueLogo), isQorMark: false };
  return { src: pageAssetUrl(onLight ? 'brand/qor-dark.svg' : 'brand/qor.svg'), isQorMark: true };
}

/** The league's logo for such a ground. */
export function leagueLogoSource(
  { leagueLogo, leagueLogoOnLight }: ThemeState['brand'],
  onLight: boolean,
): BrandMarkSource {
  return brandMarkSource((onLight && leagueLogoOnLight) || leagueLogo, onLight);
}

/** Empty for a theme that isn't built in. */
export function themeDisplayName(themeId: string): string {
  return findTheme(themeId)?.name ?? '';
}

/** `colors`: the operator's own, which win over the theme's. */
export function hasLightPanels(themeId: string, colors: ThemeColours = {}): boolean {
  return readableInk(resolveThemeColours(colors, themeId).panel) !== '#ffffff';
}

/** The panels of these are navy, as many a logo is: it stands on a light plate of its own, but for the tower's head. */
export const hasLogoPlates = (themeId: string): boolean => themeId === 'drovan';
