import { use, useSyncExternalStore } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { currentThemeState, followTheme } from './pageTheme.ts';
import { ThemeStateContext } from './ThemeStateContext.ts';

/** What decides in which fonts texts are drawn here. It is another word whenever that changes. */
export function useFontChoice(): string {
  const around = use(ThemeStateContext);
  const onAir = useSyncExternalStore(followTheme, () => choiceOf(currentThemeState()));
  return around ? choiceOf(around) : onAir;
}

const choiceOf = ({ themeId, fontId, fontOverride, numberFontId }: ThemeState) =>
  [themeId, fontId, fontOverride, numberFontId].join();
