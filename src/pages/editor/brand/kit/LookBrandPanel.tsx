/*
 * Stacks the sections of the brand panel, with the team table folded away at the end. The button
 * for all graphics is handed to the colour section as its child, so it appears inside that
 * section, below the palettes.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Fold } from '../../../core/ui/Fold.tsx';
import { TeamTableGroup } from '../teams/TeamTableGroup.tsx';
import { BrandAllGraphics } from './BrandAllGraphics.tsx';
import { BrandColours } from './BrandColours.tsx';
import { KitFontPicker } from './KitFontPicker.tsx';
import { KitIdentity } from './KitIdentity.tsx';
import { MotionFeelPicker } from './MotionFeelPicker.tsx';
import './kitTexts.ts';

/** All that makes a broadcast known at first sight. */
export function LookBrandPanel() {
  const t = useTranslate();
  return (
    <>
      <KitIdentity />
      <BrandColours>
        <BrandAllGraphics />
      </BrandColours>
      <KitFontPicker />
      <MotionFeelPicker />
      <Fold title={t('control.studio.brand.teams')}>
        <TeamTableGroup />
      </Fold>
    </>
  );
}
