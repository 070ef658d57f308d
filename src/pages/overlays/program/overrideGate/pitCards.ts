// Whether a design that shows the pit stop of the car in the picture has a stop to show.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitPopup } from '#common/domain/scene/pitPopup.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isCarField } from './designSettings.ts';

/** A car's visit to the lane, and for a while after it. */
export interface PitVisit {
  readonly onPit: boolean;
  /** Undefined while it isn't known whether the lane counts yet. */
  readonly qualifies: boolean | undefined;
  /** It has stood in its box. */
  readonly boxed: boolean;
  /** It has stood there for too long. */
  readonly dismissed: boolean;
}

export type PitVisits = ReadonlyMap<number, PitVisit>;

interface Rules extends Pick<PitPopup, 'topOnly' | 'positionMode' | 'maxStopSec'> {
  readonly lane: 'unknown' | 'shut' | 'open';
}

export function stepPitVisits(before: PitVisits, cars: readonly StandingsCar[], rules: Rules): PitVisits {
  return new Map(cars.map((car) => [car.carIdx, stepVisit(before.get(car.carIdx), car, rules)]));
}

function stepVisit(before: PitVisit | undefined, car: StandingsCar, rules: Rules): PitVisit {
  const { onPitRoad: onPit, pitBoxTimeSec, isStopped } = car;
  if (!onPit)
    return before ? { ...before, onPit } : { onPit, qualifies: true, boxed: false, dismissed: false };
  const visit = before?.onPit ? before : { qualifies: undefined, boxed: false, dismissed: false };
  const stoodSec = isStopped ? (pitBoxTimeSec ?? 0) : 0;
  return {
    onPit,
    // Decided once: a car that loses places by stopping keeps its card.
    qualifies: visit.qualifies ?? qualifies(car, rules),
    boxed: visit.boxed || isStopped || pitBoxTimeSec !== null,
    dismissed: visit.dismissed || (rules.maxStopSec > 0 && stoodSec > rules.maxStopSec),
  };
}

function qualifies(car: StandingsCar, { topOnly, positionMode, lane }: Rules): boolean | undefined {
  if (lane === 'unknown') return undefined;
  const position = positionMode === 'class' ? car.classPosition : car.position;
  return lane === 'open' && (topOnly === 0 || (position > 0 && position <= topOnly));
}

export function showsPitVisit(visit: PitVisit | undefined, showOn: PitPopup['showOn']): boolean {
  if (!visit) return true;
  return visit.qualifies === true && !visit.dismissed && (showOn !== 'box' || visit.boxed);
}

/** Designs with lists choose their cars themselves. */
export function isPitCardOfFocus(design: object): boolean {
  const elements = everyElement('elements' in design ? design.elements : []);
  const hasList = elements.some(({ type }) => type === 'repeater' || type === 'ticker');
  const tests = elements.flatMap(({ visible }) =>
    isRecord(visible) && Array.isArray(visible.all) ? visible.all : [],
  );
  return !hasList && tests.some((test) => isCarField(test, 'onPitRoad') && isOfFocus(test));
}

function isOfFocus({ binding: { selector } }: { binding: { selector?: { type: string } } }): boolean {
  return !selector || selector.type === 'focused';
}

function everyElement(elements: unknown): Readonly<Record<string, unknown>>[] {
  if (!Array.isArray(elements)) return [];
  return elements.filter(isRecord).flatMap((element) => [element, ...everyElement(element.children)]);
}
