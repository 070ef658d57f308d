import { studioTheme } from '#common/domain/scene/studioPlaces.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

/** An operator's own theme is another look, whatever it was made from. */
export const isStudioLook = ({ themeId, customThemeId }: Pick<ThemeState, 'themeId' | 'customThemeId'>) =>
  themeId === studioTheme && !customThemeId;
