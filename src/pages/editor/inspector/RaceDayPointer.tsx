/*
 * Shows a section that holds no settings of its own: its button opens the studio's options panel
 * at the raceDay part and asks for the focus to move there, so that the user can go on from that
 * place.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { openStudioPanel } from '../state/panels.ts';
import './inspectorTexts.ts';

/** What may be changed live stands with the options of the graphic. */
export function RaceDayPointer() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.raceDay.title')} hint={t('control.raceDay.pointer')}>
      <Button
        size="s"
        icon="arrow-right"
        onClick={() => openStudioPanel('options', 'raceDay', { focus: true })}
      >
        {t('control.raceDay.pointerOpen')}
      </Button>
    </PanelSection>
  );
}
