/*
 * Fills the place of a form's settings with the glow rows where the overlay's theme is of the
 * pylon family, and with a plain note under any other theme. The check is made here because
 * `OverlayGlowRows` draws nothing outside that family, which would leave the place empty.
 */
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { OverlayGlowRows } from './OverlayGlowRows.tsx';
import type { OverlayFormProps } from './rows.ts';
import '../../core/texts/forms/formTexts.ts';

/** In the place of settings that a graphic has in other looks only. */
export function NoThemeSettingsNote({ overlayKey }: OverlayFormProps) {
  const t = useTranslate();
  const hasGlow = isPylonFamilyTheme(useOverlayThemeId(overlayKey));
  if (hasGlow) return <OverlayGlowRows overlayKey={overlayKey} />;
  return <p className="form-note">{t('control.scfg.noThemeSettings')}</p>;
}
