/*
 * Draws up to two rows for one overlay, a glow strength in percent and a switch for glow by race
 * state. Both values lie in the `ovalPylon` section of the scene config, in records keyed by
 * overlay. A change sends only this overlay's entry to `setOvalPylon`.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './kitTexts.ts';

interface Props {
  overlayKey: string;
  /**
   * Both flags count as true when left out, so a caller names only the row it wants to drop.
   */
  showIntensity?: boolean;
  showRaceState?: boolean;
}

/** How the overlay glows in the looks of the pylon's family; other looks have no such rows. */
export function OverlayGlowRows({ overlayKey, showIntensity = true, showRaceState = true }: Props) {
  const t = useTranslate();
  const hasGlow = isPylonFamilyTheme(useOverlayThemeId(overlayKey));
  // Undefined until a strength is set for this overlay; the row then shows the section's fallback.
  const percent = useSceneValue((config) => config.ovalPylon.overlayGlow[overlayKey]);
  // Also undefined at first, which the switch shows as off.
  const byState = useSceneValue((config) => config.ovalPylon.raceStateGlow[overlayKey]);
  const { setters } = useSceneControls();
  // Stands below the hooks, since React needs the same hooks to run in each render, also after a
  // change of theme.
  if (!hasGlow) return null;
  // The bounds come from the section's own field definition, so the row has none of its own to
  // keep in step.
  const { min, max, fallback } = ovalPylon.fields.overlayGlow.of;
  return (
    <>
      {showIntensity && (
        <div className="ui-line">
          <span title={t('control.pylon.overlayGlowNote')}>{t('control.pylon.overlayGlow')}</span>
          <NumberField
            label={t('control.pylon.overlayGlow')}
            value={percent ?? fallback}
            min={min}
            max={max}
            step={10}
            unit="%"
            onCommit={(value) => setters.setOvalPylon({ overlayGlow: { [overlayKey]: value } })}
          />
        </div>
      )}
      {showRaceState && (
        <div className="ui-line">
          <span title={t('control.pylon.raceStateGlowNote')}>{t('control.pylon.raceStateGlow')}</span>
          <Toggle
            label={t('control.pylon.raceStateGlow')}
            on={byState ?? false}
            onChange={(on) => setters.setOvalPylon({ raceStateGlow: { [overlayKey]: on } })}
          />
        </div>
      )}
    </>
  );
}
