import { defaultThemeState } from './defaultThemeState.ts';
import { findTheme } from './lookup.ts';
import type { ThemeState } from './state.ts';

type ThemePatch = Readonly<Record<string, unknown>>;

/** Another theme starts clean: what the operator had changed about the old one goes, unless the patch brings its own. */
export function completeThemePatch(patch: ThemePatch, previous: ThemeState): ThemePatch {
  const { themeId, ...others } = patch;
  if (themeId === undefined) return patch;
  // A page from another version may ask for a theme that isn't there.
  if (typeof themeId !== 'string' || !findTheme(themeId)) return others;
  return {
    sceneOverrides: {},
    sceneStyles: {},
    sceneVariants: {},
    ...(previous.pageOverrides && { pageOverrides: {} }),
    ...(previous.pageStyles && { pageStyles: {} }),
    ...(previous.slotStates && { slotStates: {} }),
    ...(previous.textStyles && { textStyles: [] }),
    ...withoutLook(previous),
    ...(previous.sessionStripFollowsStrip !== undefined && { sessionStripFollowsStrip: false }),
    ...patch,
  };
}

/** A look of the operator's own takes the colours and fonts along that it has brought. */
export function withoutLook(state: ThemeState): Partial<ThemeState> {
  if (!state.customThemeId) return {};
  const { fontId, fontOverride } = defaultThemeState;
  return { colors: {}, fontId, fontOverride, ...(state.numberFontId && { numberFontId: '' }) };
}

/** The theme as it is once the service has taken the patch. */
export function applyThemePatch(state: ThemeState, patch: Partial<ThemeState>): ThemeState {
  return { ...state, ...completeThemePatch(patch, state) };
}
