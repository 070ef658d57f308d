import { type ReactNode, useEffect, useState } from 'react';
import { readStorage, useStoredState } from '../../core/storage/useStoredState.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { setNewStudioFlag } from '../../core/windows/newStudio.ts';
import { EditorTour } from '../guides/tour/EditorTour.tsx';
import { saveOpenWork } from '../state/openWork.ts';
import { BarStartContext } from '../studio/BarStartContext.ts';
import { MissionPrompt } from './MissionPrompt.tsx';
import { chooseMode, classicModes, resumeMode, useClassicMode } from './modes.ts';
import './classicTexts.ts';
import './classic.css';

const TOUR_KEY = 'qor.editor.classicTour';
const readSeen = (stored: string | null) => stored === 'seen';
const writeSeen = (isSeen: boolean) => (isSeen ? 'seen' : '');

/** The editors for those who prefer them without the home: three views, and the way back above them. */
export function ClassicFrame({ children }: { children: ReactNode }) {
  const t = useTranslate();
  const mode = useClassicMode();
  const [isLeaving, setLeaving] = useState(false);
  const [isTourSeen, setTourSeen] = useStoredState(TOUR_KEY, readSeen, writeSeen);
  const [isTourOpen, openTour] = useState(() => !readSeen(readStorage(TOUR_KEY)));
  useEffect(resumeMode, []);
  const leave = async () => {
    setLeaving(true);
    await saveOpenWork().catch(() => false);
    setNewStudioFlag(true);
  };
  const closeTour = () => {
    openTour(false);
    setTourSeen(true);
  };
  return (
    <div className="cl-frame">
      <section className="cl-bar" aria-label={t('control.studio.classic.label')} data-region>
        <span>{t('control.studio.classic.note')}</span>
        <Button kind="primary" size="s" disabled={isLeaving} onClick={() => void leave()}>
          {t('control.studio.classic.back')}
        </Button>
      </section>
      <BarStartContext
        value={
          <div data-tour="te-modes">
            <Segments
              size="s"
              label={t('control.te.mode.switcherAria')}
              value={mode}
              choices={classicModes.map((value) => ({ value, label: t(`control.te.mode.${value}`) }))}
              onChange={(next) => void chooseMode(next)}
            />
          </div>
        }
      >
        {children}
      </BarStartContext>
      {mode === 'theme' && <MissionPrompt isTourSeen={isTourSeen && !isTourOpen} />}
      {isTourOpen && <EditorTour place="classic" onClose={closeTour} />}
    </div>
  );
}
