/*
 * Sets the opacity of the selection in percent, while the style keeps it as a fraction from 0 to
 * 1.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Slider } from '../../../core/ui/Slider.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';

export function OpacityPanel() {
  const t = useTranslate();
  const { style, patch } = useStyleEdit();
  // A missing opacity shows as 100, and 100 is stored as undefined; 0 stays 0, thanks to `??`.
  // Rounding hides float noise: 0.55 * 100 gives 55.00000000000001.
  return (
    <Slider
      label={t('control.studio.toolbar.opacity')}
      min={0}
      max={100}
      step={5}
      value={Math.round((style.opacity ?? 1) * 100)}
      unit="%"
      onChange={(percent) => patch({ opacity: percent === 100 ? undefined : percent / 100 }, 'opacity')}
    />
  );
}
