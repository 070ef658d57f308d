/*
 * Turns a tour step into the texts, anchors and moves that the spotlight card needs. The moves
 * come from the shared tour, so pressing one changes its state and a new step comes back in as the
 * prop.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useNewStudioFlag } from '../../core/windows/newStudio.ts';
import { type TourStep, tourAnchorsOf } from './chapters.ts';
import { Spotlight } from './Spotlight.tsx';
import { studioKeyRemap } from './studioTour.ts';
import { useTour } from './useTour.ts';

/** One step of the tour through the control window. */
export function TourSpotlight({ step }: { step: TourStep }) {
  const t = useTranslate();
  const [isStudioOn] = useNewStudioFlag();
  // `exit` takes an options object, so the card gets a wrapper that passes nothing. Called that
  // way while a tour runs, it counts the chapter as skipped.
  const { index, total, next, back, exit, runAction } = useTour();
  const words = (key: string) => t(studioKeyRemap(key, isStudioOn));
  const { action, href, linkKey } = step;
  return (
    <Spotlight
      label={t('control.tour.hub.title')}
      anchors={tourAnchorsOf(step)}
      title={words(step.titleKey)}
      body={words(step.bodyKey)}
      index={index}
      total={total}
      moves={{ next, back, exit: () => exit() }}
    >
      {href && linkKey && (
        <a className="tour-card-link tour-link" href={href} target="_blank" rel="noreferrer">
          {words(linkKey)}
        </a>
      )}
      {action && linkKey && (
        <button type="button" className="tour-card-action tour-link" onClick={() => runAction(action)}>
          {words(linkKey)}
        </button>
      )}
    </Spotlight>
  );
}
