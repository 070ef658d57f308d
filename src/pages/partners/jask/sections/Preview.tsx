/*
 * Shows the programme monitor in a wide card with up to two keys below it. Each key appears only
 * where its means exist: `fill` from the studio context for one, `showWindow` from the bridge for
 * the other. The fill state lives in the context, so the key only asks for the opposite of what it
 * reads there.
 */
import { useEffect } from 'react';
import { ProgramMonitor } from '../../../control/monitor/ProgramMonitor.tsx';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { markPreviewSeen } from '../previewSeen.ts';
import { StudioCard } from '../StudioCard.tsx';
import { useStudio } from '../StudioContext.ts';
import './sectionTexts.ts';
import './sections.css';

/** The programme, as large as the page allows. */
export function Preview() {
  const t = useTranslate();
  const { fill } = useStudio();
  const { showWindow } = getBridge();
  // The empty list ties this to mounting, so opening the section is what marks the preview as
  // seen.
  useEffect(markPreviewSeen, []);
  return (
    <StudioCard textKey="control.jask.preview.program" wide>
      <div className="jask-screen">
        <ProgramMonitor />
      </div>
      <div className="jask-screen-keys">
        {fill && (
          <Button
            icon={fill.isOn ? 'arrows-minimize' : 'arrows-maximize'}
            on={fill.isOn}
            title={t('control.jask.preview.fillTitle')}
            onClick={() => fill.set(!fill.isOn)}
          >
            {t(fill.isOn ? 'control.jask.preview.showMenu' : 'control.jask.preview.fill')}
          </Button>
        )}
        {showWindow && (
          <Button icon="external-link" onClick={() => void showWindow('preview')}>
            {t('control.jask.popout')}
          </Button>
        )}
      </div>
    </StudioCard>
  );
}
