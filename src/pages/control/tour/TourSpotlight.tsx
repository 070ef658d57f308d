import { type CSSProperties, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useNewStudioFlag } from '../../core/windows/newStudio.ts';
import type { TourStep } from './chapters.ts';
import { type Box, placeTourCard, type Size } from './placeTourCard.ts';
import { studioKeyRemap } from './studioTour.ts';
import { useTour } from './useTour.ts';
import { useTourTarget } from './useTourTarget.ts';

/** Of the light around the place. */
const MARGIN = 6;

/** One step of a tour: its place is lit up and can be used, the rest of the window waits. */
export function TourSpotlight({ step }: { step: TourStep }) {
  const t = useTranslate();
  const [isStudioOn] = useNewStudioFlag();
  const { index, total, next, back, exit, runAction } = useTour();
  const target = useTourTarget(step);
  const [card, setCard] = useState<HTMLDivElement | null>(null);
  const size = useSizeOf(card);
  useTourKeys(card);
  const words = (key: string) => t(studioKeyRemap(key, isStudioOn));
  const { action, href, linkKey } = step;
  const leave = () => exit();
  const view = { width: innerWidth, height: innerHeight };
  return createPortal(
    <div
      role="dialog"
      // The place itself belongs to what can be used.
      aria-modal={target === null}
      aria-label={t('control.tour.hub.title')}
      className="ui-layer tour-root"
    >
      <div
        className="tour-backdrop"
        style={target ? withHole(target) : undefined}
        onClick={leave}
        aria-hidden="true"
      />
      {target && <div className="tour-spot" style={lightOf(target)} />}
      <div
        ref={setCard}
        className={`tour-card ${target ? '' : 'tour-card--center'}`}
        style={target ? placeTourCard(target, size, view) : undefined}
        aria-live="polite"
        tabIndex={-1}
      >
        <header className="tour-card-head">
          <span>{t('control.tour.progress', { n: index + 1, total })}</span>
          <Button kind="quiet" size="s" icon="x" label={t('control.tour.close')} onClick={leave} />
        </header>
        <h2>{words(step.titleKey)}</h2>
        <p>{words(step.bodyKey)}</p>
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
        <footer className="wel-foot">
          <Button kind="quiet" onClick={leave}>
            {t('control.tour.skip')}
          </Button>
          <Button disabled={index === 0} onClick={back}>
            {t('control.tour.back')}
          </Button>
          <Button kind="primary" onClick={next}>
            {t(index === total - 1 ? 'control.tour.done' : 'control.tour.next')}
          </Button>
        </footer>
      </div>
    </div>,
    document.body,
  );
}

/** The tour's keys never reach the page; Enter on a control of the card presses that control. */
function useTourKeys(card: HTMLElement | null): void {
  const { next, back, exit } = useTour();
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const { activeElement } = document;
    // A menu or dialog that the lit place has opened keeps its keys.
    const layer = activeElement?.closest('.ui-layer');
    if (layer && !layer.contains(card)) return;
    const isOnControl = activeElement !== card && card?.contains(activeElement);
    if (event.key === 'Enter' && isOnControl) return;
    // So does a field that somebody types in.
    if (event.key !== 'Escape' && activeElement?.matches('input, textarea')) return;
    const act = { ArrowRight: next, Enter: next, ArrowLeft: back, Escape: () => exit() }[event.key];
    if (!act) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    act();
  });
  useEffect(() => {
    addEventListener('keydown', onKey, true);
    return () => removeEventListener('keydown', onKey, true);
  }, []);
  useEffect(() => {
    card?.focus({ preventScroll: true });
  }, [card]);
}

function useSizeOf(card: HTMLElement | null): Size {
  const [size, setSize] = useState<Size>({ width: Math.min(360, innerWidth - 24), height: 220 });
  useLayoutEffect(() => {
    if (!card) return;
    const measure = () => setSize({ width: card.offsetWidth, height: card.offsetHeight });
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(card);
    return () => observer.disconnect();
  }, [card]);
  return size;
}

function lightOf({ top, left, width, height }: Box): Box {
  return {
    top: top - MARGIN,
    left: left - MARGIN,
    width: width + 2 * MARGIN,
    height: height + 2 * MARGIN,
  };
}

/** What is cut out takes presses. */
function withHole(target: Box): CSSProperties {
  const { top, left, width, height } = lightOf(target);
  const hole = `M${left} ${top}h${width}v${height}h${-width}z`;
  return { clipPath: `path(evenodd, "M0 0H${innerWidth}V${innerHeight}H0z${hole}")` };
}
