/*
 * Walks the operator through the steps that tourSteps lists for one place, handing each to
 * Spotlight with its anchors and texts. The index kept here is the only progress, so a tour that
 * is mounted anew begins at its first step. Nothing is drawn until the guidance slot is granted.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Spotlight } from '../../../control/tour/Spotlight.tsx';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useGuidanceSlot } from '../../state/guidance.ts';
import { type TourPlace, tourSteps } from './tourSteps.ts';
import '../guideTexts.ts';

interface Props {
  place: TourPlace;
  /** Hears what is shown next, by its id. */
  onStep?: (id: string) => void;
  onClose: () => void;
}

/** Shows one thing after another where the operator is. */
export function EditorTour({ place, onStep, onClose }: Props) {
  const t = useTranslate();
  const [index, setIndex] = useState(0);
  const isShown = useGuidanceSlot('tour', true);
  const steps = tourSteps[place];
  const step = steps[index];
  const id = step?.id;
  // As an effect event it calls the latest onStep, so the effect can depend on the id alone and a
  // new callback doesn't tell the same step again.
  const tell = useEffectEvent((next: string) => onStep?.(next));
  useEffect(() => {
    if (id) tell(id);
  }, [id]);
  if (!isShown || !step) return null;
  const key = `control.te.tour.${step.id}`;
  return (
    <Spotlight
      key={step.id}
      label={t('control.te.tour.help')}
      anchors={step.anchors}
      title={t(`${key}.title`)}
      body={t(`${key}.body`)}
      index={index}
      total={steps.length}
      moves={{
        // On the last of five steps index is 4, not below 4, so "next" closes the tour.
        next: () => (index < steps.length - 1 ? setIndex(index + 1) : onClose()),
        back: () => setIndex(Math.max(0, index - 1)),
        exit: onClose,
      }}
    />
  );
}

export const GraphicTour = ({ onClose }: Pick<Props, 'onClose'>) => (
  <EditorTour place="graphic" onClose={onClose} />
);
export const LookTour = ({ onClose }: Pick<Props, 'onClose'>) => (
  <EditorTour place="look" onClose={onClose} />
);
