// What the operator's choices change about the theme on air. Each gives the fields that are sent to the service.
import { defaultFontId } from './fonts.ts';
import { recommendedTheme } from './lookup.ts';
import { type BrandPatch, mergeBrand } from './mergeBrand.ts';
import { clampLogoScale } from './scales.ts';
import type { ThemeState } from './state.ts';
import { withoutLook } from './themePatch.ts';

export type ThemeChange = Partial<ThemeState>;

/** A look of the operator's own: a built-in theme and what was changed about it. */
export interface ApplicableTheme extends Omit<ThemeChange, 'themeId' | 'customThemeId' | 'brand'> {
  readonly id: string;
  /** Id of the built-in theme. */
  readonly base?: string;
  readonly brand?: BrandPatch;
}

export function changeTheme(themeId: string): ThemeChange {
  return { themeId, customThemeId: '', motionFeel: 'broadcast' };
}

/** What the service clears by itself when the theme changes. */
export function withoutOldLook(state: ThemeState): ThemeChange {
  return {
    ...withoutLook(state),
    ...(state.sessionStripFollowsStrip && { sessionStripFollowsStrip: false }),
    ...(state.slotStates && { slotStates: {} }),
  };
}

/** An empty or absent colour gives back the theme's own. */
export function changeColours(
  colors: ThemeState['colors'],
  patch: Readonly<Record<string, string | undefined>>,
): ThemeState['colors'] {
  const next = { ...colors };
  for (const [key, colour] of Object.entries(patch)) {
    if (colour) next[key] = colour;
    else delete next[key];
  }
  return next;
}

export function customThemeChange(state: ThemeState, look: ApplicableTheme): ThemeChange {
  const { logoScale, teamTable, pageStyles, pageOverrides, slotStates } = look;
  const followsStrip = look.sessionStripFollowsStrip === true;
  return {
    themeId: look.base || recommendedTheme,
    colors: look.colors ?? {},
    fontId: look.fontId || defaultFontId,
    fontOverride: look.fontOverride ?? true,
    brand: mergeBrand(state.brand, look.brand),
    customThemeId: look.id,
    sceneOverrides: look.sceneOverrides ?? {},
    sceneStyles: look.sceneStyles ?? {},
    sceneVariants: look.sceneVariants ?? {},
    motionFeel: look.motionFeel ?? 'broadcast',
    textStyles: look.textStyles ?? [],
    ...((look.numberFontId || state.numberFontId) && { numberFontId: look.numberFontId ?? '' }),
    ...(logoScale !== undefined && { logoScale: clampLogoScale(logoScale) }),
    ...(teamTable && { teamTable }),
    ...(pageStyles && { pageStyles }),
    ...(pageOverrides && { pageOverrides }),
    ...((slotStates || state.slotStates) && { slotStates: slotStates ?? {} }),
    ...((followsStrip || state.sessionStripFollowsStrip !== undefined) && {
      sessionStripFollowsStrip: followsStrip,
    }),
  };
}
