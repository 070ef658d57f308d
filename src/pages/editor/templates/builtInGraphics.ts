// What the program draws itself in the look around, offered as graphics to begin from.
import { useMemo } from 'react';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import { builtinDesign, builtinDesignKeys } from '../doc/builtinDesign.ts';
import type { BuiltInGraphic } from './browse.ts';

/**
 * The list is built anew when the theme or the language function changes, and otherwise stays the
 * same array between renders.
 */
export function useBuiltInGraphics(): readonly BuiltInGraphic[] {
  const t = useTranslate();
  const theme = useSessionThemeId();
  return useMemo(
    () =>
      builtinDesignKeys.flatMap((overlayKey) => {
        // Not every key need have a design in this theme; one without is dropped from the list.
        const design = builtinDesign(theme, overlayKey);
        // An overlay without a display name shows its key, so the label is never missing.
        const label = overlayDisplayName(overlayKey, undefined, t) ?? overlayKey;
        return design ? [{ overlayKey, theme, label, design }] : [];
      }),
    [theme, t],
  );
}
