/*
 * Draws a titled panel around the angle controls and hands them the shared style edit, through
 * which they read and change the style; it keeps no state itself.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { AngleControls } from '../style/AngleControls.tsx';
import { useStyleEdit } from '../style/styleEdit.ts';
import './appearanceTexts.ts';

/** How the element is turned, slanted and mirrored. */
export function AngleSection() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.builder.style.angles')}>
      <AngleControls edit={useStyleEdit()} />
    </PanelSection>
  );
}
