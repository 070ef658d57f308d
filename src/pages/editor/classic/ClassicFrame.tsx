/*
 * Wraps the classic editors in a bar with the way back, a switcher of modes and the tour. The mode
 * isn't kept here: it is read from the shared stores through `useClassicMode`, and a choice goes
 * through `chooseMode`, which moves those stores. The switcher reaches the studio's own bar by way
 * of `BarStartContext`, so `children` have to be rendered inside it.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { setNewStudioFlag } from '../../core/windows/newStudio.ts';
import { EditorTour } from '../guides/tour/EditorTour.tsx';
import { saveOpenWork } from '../state/openWork.ts';
import { useStore } from '../state/store.ts';
import { offeredDialogs, windowDialog } from '../state/windowDialog.ts';
import { BarStartContext } from '../studio/BarStartContext.ts';
import { MissionPrompt } from './MissionPrompt.tsx';
import { chooseMode, classicModes, lastMode, resumeMode, useClassicMode } from './modes.ts';
import './classicTexts.ts';
import './classic.css';

/** The editors for those who prefer them without the home: three views, and the way back above them. */
export function ClassicFrame({ children }: { children: ReactNode }) {
  const t = useTranslate();
  const mode = useClassicMode();
  // Nothing sets this back to false, so the button can't start a second leaving.
  const [isLeaving, setLeaving] = useState(false);
  const [isTourOpen, openTour] = useTour();
  const canSeeTables = useStore(offeredDialogs, (kinds) => kinds.includes('myData'));
  // Runs after mounting and not on later renders, so a change of mode doesn't send anybody back to
  // the stored one.
  useEffect(resumeMode, []);
  const leave = async () => {
    setLeaving(true);
    // Saving comes before the flag. A rejected save becomes false, and the result isn't read, so
    // the flag is set either way.
    await saveOpenWork().catch(() => false);
    setNewStudioFlag(true);
  };
  return (
    <div className="cl-frame">
      <section className="cl-bar" aria-label={t('control.studio.classic.label')} data-region>
        <span>{t('control.studio.classic.note')}</span>
        <Button kind="quiet" size="s" onClick={() => openTour(true)}>
          {t('control.studio.classic.tour')}
        </Button>
        <Button kind="primary" size="s" disabled={isLeaving} onClick={() => void leave()}>
          {t('control.studio.classic.back')}
        </Button>
      </section>
      <BarStartContext
        value={
          <>
            <div data-tour="te-modes">
              <Segments
                size="s"
                label={t('control.te.mode.switcherAria')}
                value={mode}
                choices={classicModes.map((value) => ({ value, label: t(`control.te.mode.${value}`) }))}
                onChange={(next) => void chooseMode(next)}
              />
            </div>
            {canSeeTables && (
              <Button kind="quiet" icon="database" onClick={() => windowDialog.set({ kind: 'myData' })}>
                {t('control.studio.classic.data')}
              </Button>
            )}
          </>
        }
      >
        {children}
      </BarStartContext>
      {mode === 'theme' && !isTourOpen && <MissionPrompt />}
      {isTourOpen && (
        <EditorTour
          place="classic"
          onStep={(step) => {
            // What the whole look has in common stands beside it.
            if (step === 'look') void chooseMode('theme', false);
          }}
          onClose={() => {
            openTour(false);
            // The tour moved to the whole look without storing it, so `lastMode` still gives the
            // mode from before. With 'builder' stored, the step 'look' shows 'theme' and closing
            // leads back to 'builder'.
            void chooseMode(lastMode(), false);
          }}
        />
      )}
    </div>
  );
}

/**
 * Nothing stored is read as not seen, which opens the tour.
 */
const read = (stored: string | null) => stored === 'seen';
const write = (isSeen: boolean) => (isSeen ? 'seen' : '');

/** It begins by itself the first time. */
function useTour() {
  const [isSeen, setSeen] = useStoredState('qor.editor.classicTour', read, write);
  useEffect(() => setSeen(true), [setSeen]);
  // `useState` takes its first value from the first render alone. So the effect above can mark the
  // tour as seen at once without closing it: it opens with true, `isSeen` turns true, and the tour
  // stays until `onClose`.
  return useState(!isSeen);
}
