/*
 * Shows a card that leads through one mission, step by step, and a closing card when all steps are
 * done. On each render the current draft and its published state are put to followMission, which
 * moves the run on; the step's index then picks the card. Each new index is noted in the mission
 * progress together with the graphic's id, so that a later visit to the same graphic can resume.
 * The run is followed even while another guide has the slot, and only the card is held back.
 */
import { useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import {
  focusOverlayOnOpen,
  hasControlPage,
  openControlPage,
} from '../../../core/windows/controlNavigation.ts';
import { useNewStudioFlag } from '../../../core/windows/newStudio.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { zoomCanvas } from '../../graphic/canvasTools.ts';
import { designs, versionOnAir } from '../../graphic/designs.ts';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { useGuidanceSlot } from '../../state/guidance.ts';
import { useStore } from '../../state/store.ts';
import { beginMission, followMission, type MissionRun, skipStep } from './missionRun.ts';
import { findMission, type Mission } from './missions.ts';
import { useMissionProgress } from './progress.ts';
import { useCardPlace } from './useCardPlace.ts';
import '../guideTexts.ts';
import '../guides.css';

/** Leads through a mission while the operator works on its graphic. It never takes the keyboard, nor a press beside it. */
export function MissionGuide({ id }: { id: string }) {
  const mission = findMission(id);
  // Leaving is remembered only as long as this component is mounted; the noted progress stays as
  // it is.
  const [isLeft, leave] = useState(false);
  // Once the guide is left, or when the id names no mission, the slot is no longer asked for.
  const isShown = useGuidanceSlot('mission', !isLeft && mission !== undefined);
  // useReadOnly has to stand first: behind another operand it would be skipped in some renders,
  // and React needs the same hooks in each of them.
  if (useReadOnly() || !mission || isLeft) return null;
  return <Guide mission={mission} isShown={isShown} onLeave={() => leave(true)} />;
}

interface GuideProps {
  mission: Mission;
  /** Otherwise another guide is talking. */
  isShown: boolean;
  onLeave: () => void;
}

function Guide({ mission, isShown, onLeave }: GuideProps) {
  const { run, skip } = useMissionRun(mission);
  // Undefined once the index equals the number of steps; that is what brings the closing card
  // below.
  const step = mission.steps[run.index];
  const isAboutScreen = step?.isAboutScreen ?? false;
  // Depends on the flag and not on the step, so two such steps in a row fit the canvas once, and a
  // zoom chosen in between is kept.
  useEffect(() => {
    if (isAboutScreen) zoomCanvas('fit');
  }, [isAboutScreen]);
  if (!isShown) return null;
  // Placed in the body so that no clipping or stacking of the editor's own boxes holds for the
  // card.
  return createPortal(
    step ? (
      <StepCard mission={mission} index={run.index} onSkip={skip} onLeave={onLeave} />
    ) : (
      <DoneCard mission={mission} onLeave={onLeave} />
    ),
    document.body,
  );
}

function useMissionRun(mission: Mission) {
  const builder = useBuilder();
  const { of, note } = useMissionProgress();
  const draft = useGraphic((now) => now);
  const isPublished = useStore(designs, (all) => versionOnAir(draft.id)(all) !== undefined);
  // Worked out on the first render only. The stored step counts only if it was noted for this very
  // graphic; in another one the mission begins at 0, and beginMission passes whatever is done
  // there already.
  const [run, setRun] = useState<MissionRun>(() => {
    const { started, step, docId } = of(mission.id);
    return beginMission(mission, { draft, isPublished }, started && docId === draft.id ? step : 0);
  });
  // State is set while rendering, so React renders again before anything is painted. This comes to
  // rest because followMission returns the very same run when draft and published state are those
  // it saw last. The rest of the hook uses `next`, never the outdated `run`.
  const next = followMission(mission, run, { draft, isPublished });
  if (next !== run) setRun(next);
  const { index } = next;
  useEffect(() => {
    const isDone = index === mission.steps.length;
    // A finished mission stays so while somebody does it once more.
    if (!isDone && of(mission.id).completed) return;
    // Also runs on mount, which marks the mission as begun in this graphic. At the end `step`
    // equals the number of steps and `isDone` is true.
    note(mission.id, { step: index, isDone, docId: builder.draft.id });
  }, [index]);
  // Skipping starts from the newest run, so two quick presses skip two steps.
  return { run: next, skip: () => setRun((now) => skipStep(mission, now)) };
}

interface StepProps {
  mission: Mission;
  index: number;
  onSkip: () => void;
  onLeave: () => void;
}

function StepCard({ mission, index, onSkip, onLeave }: StepProps) {
  const t = useTranslate();
  const [hasPanels] = useNewStudioFlag();
  const step = mission.steps[index];
  // Without the panels a step's `classic` form is taken if it has one; otherwise the step itself
  // serves both.
  const shown = (!hasPanels && step?.classic) || step;
  // Called before the early return, with no anchors when there is no step, to keep the order of
  // hooks.
  const { place, ring, setCard } = useCardPlace(shown?.anchors ?? []);
  if (!shown) return null;
  return (
    <>
      {ring && <div className="gd-ring" style={ring} aria-hidden />}
      <section ref={setCard} className="ui-layer gd-card" style={place} aria-label={t(mission.titleKey)}>
        <header>
          <b>{t(mission.titleKey)}</b>
          <span>{t('control.tour.progress', { n: index + 1, total: mission.steps.length })}</span>
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.builder.mission.exit')}
            onClick={onLeave}
          />
        </header>
        <p role="status">{t(shown.instructionKey)}</p>
        <Button kind="quiet" size="s" onClick={onSkip}>
          {t('control.builder.mission.skip')}
        </Button>
      </section>
    </>
  );
}

const CONFETTI = 12;

function DoneCard({ mission, onLeave }: { mission: Mission; onLeave: () => void }) {
  const t = useTranslate();
  const key = graphicKey(useGraphic(({ id }) => id));
  // No anchors: the closing card points at nothing, so it draws no ring.
  const { place, setCard } = useCardPlace([]);
  const canSwitchOn = hasControlPage('overlays');
  // The graphic's key is handed over before the page is opened, since it is meant for that
  // opening.
  const toOverlays = () => {
    onLeave();
    focusOverlayOnOpen(key);
    openControlPage('overlays');
  };
  // There is one primary button at a time: the way to the overlays where that page exists, else
  // the one that closes.
  return (
    <section ref={setCard} className="ui-layer gd-card done" style={place} aria-label={t(mission.titleKey)}>
      <div className="gd-confetti" aria-hidden>
        {Array.from({ length: CONFETTI }, (_, piece) => (
          <i key={piece} />
        ))}
      </div>
      <header>
        <Icon name="circle-check" />
        <b role="status">{t('control.builder.mission.celebrate.title')}</b>
      </header>
      <p>{t('control.builder.mission.celebrate.body', { name: t(mission.titleKey) })}</p>
      <footer>
        <Button kind={canSwitchOn ? 'quiet' : 'primary'} size="s" onClick={onLeave}>
          {t('control.builder.mission.done')}
        </Button>
        {canSwitchOn && (
          <Button kind="primary" size="s" onClick={toOverlays}>
            {t('control.builder.mission.toOverlays')}
          </Button>
        )}
      </footer>
    </section>
  );
}
