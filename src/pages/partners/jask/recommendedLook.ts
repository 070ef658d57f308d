import type { ThemeId } from '#common/domain/themes/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

/** The look that the studio is made for. */
export const studioTheme: ThemeId = 'kelp';

/** An operator's own theme is another look, whatever it was made from. */
export const isStudioLook = ({ themeId, customThemeId }: Pick<ThemeState, 'themeId' | 'customThemeId'>) =>
  themeId === studioTheme && !customThemeId;
