/*
 * Draws the inspector's layout panel: the frame fields, an aspect-lock check while exactly one
 * element is selected, and a note when the selection is in a row. The lock is a setting of the
 * canvas, read from canvasShows and set through showOnCanvas, so ticking it sends no edit to the
 * builder.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { canvasShows, showOnCanvas } from '../graphic/canvasShows.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useStore } from '../state/store.ts';
import { FrameFields } from '../style/FrameFields.tsx';
import './inspectorTexts.ts';

/** Where the elements stand, and how large a single one is. */
export function LayoutSection() {
  const t = useTranslate();
  const { elements, inRow } = useSelected();
  const keepsAspect = useStore(canvasShows, (shows) => shows.keepsAspect);
  return (
    <PanelSection title={t('control.builder.inspector.layout')}>
      <FrameFields />
      {elements.length === 1 && (
        <Check checked={keepsAspect} onChange={(on) => showOnCanvas({ keepsAspect: on })}>
          {t('control.builder.inspector.aspectLock')}
        </Check>
      )}
      {inRow && <p className="ui-section-hint">{t('control.builder.rowEdit.frameNote')}</p>}
    </PanelSection>
  );
}
