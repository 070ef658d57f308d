import {
  type CSSProperties,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { type Box, placeTourCard, type Size } from './placeTourCard.ts';
import { useTourTarget } from './useTourTarget.ts';
import './tourTexts.ts';
import './tour.css';

/** Of the light around the place. */
const MARGIN = 6;

export interface TourMoves {
  readonly next: () => void;
  readonly back: () => void;
  readonly exit: () => void;
}

interface Props {
  /** Of the whole tour. */
  label: string;
  /** Where the place may be found, the narrowest first: values of `data-tour`. */
  anchors: readonly string[];
  title: string;
  body: string;
  index: number;
  total: number;
  moves: TourMoves;
  /** Links of the step. */
  children?: ReactNode;
}

/** One step of a tour: its place is lit up and can be used, the rest of the window waits. */
export function Spotlight({ label, anchors, title, body, index, total, moves, children }: Props) {
  const t = useTranslate();
  const target = useTourTarget(anchors);
  const [card, setCard] = useState<HTMLDivElement | null>(null);
  const size = useSizeOf(card);
  useTourKeys(card, moves);
  const { next, back, exit } = moves;
  const view = { width: innerWidth, height: innerHeight };
  return createPortal(
    <div
      role="dialog"
      // The place itself belongs to what can be used.
      aria-modal={target === null}
      aria-label={label}
      className="ui-layer tour-root"
    >
      <div
        className="tour-backdrop"
        style={target ? withHole(target) : undefined}
        onClick={exit}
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
          <Button kind="quiet" size="s" icon="x" label={t('control.tour.close')} onClick={exit} />
        </header>
        <h2>{title}</h2>
        <p>{body}</p>
        {children}
        <footer className="wel-foot">
          <Button kind="quiet" onClick={exit}>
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
function useTourKeys(card: HTMLElement | null, { next, back, exit }: TourMoves): void {
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const { activeElement } = document;
    // A menu or dialog that the lit place has opened keeps its keys.
    const layer = activeElement?.closest('.ui-layer');
    if (layer && !layer.contains(card)) return;
    const isOnControl = activeElement !== card && card?.contains(activeElement);
    if (event.key === 'Enter' && isOnControl) return;
    // So does a field that somebody types in.
    if (event.key !== 'Escape' && activeElement?.matches('input, textarea')) return;
    const act = { ArrowRight: next, Enter: next, ArrowLeft: back, Escape: exit }[event.key];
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
