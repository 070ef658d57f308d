// What elements show, and when. Names of values that don't exist don't compile.

import type { conditionOperators } from '../../document/evalConditionOp.ts';
import type { GraphicElement } from '../../document/format/elements.ts';
import type { VisibilityCondition } from '../../document/visibility.ts';
import type { DataBinding } from '../../domain/data/binding.ts';
import type { carPoints } from '../../domain/data/car.ts';
import type { championshipPoints } from '../../domain/data/championship.ts';
import type { otherPoints } from '../../domain/data/other.ts';
import type { CarSelector, SelectorType } from '../../domain/data/selectors.ts';
import type { sessionPoints } from '../../domain/data/session.ts';

/** A field of the operator's own tables, made by `customFieldKey`. */
type OwnField = `custom.${string}`;

type CarField = (typeof carPoints)[number]['key'] | OwnField;
type SessionField = (typeof sessionPoints)[number]['key'] | OwnField;
type ChampionshipPoint = (typeof championshipPoints)[number];
type FieldOf<Scope> = Extract<(typeof otherPoints)[number], { scope: Scope }>['key'];

type SelectorWord = Exclude<SelectorType, 'byPosition' | 'byClassPosition' | 'byCarIdx' | 'byCarNumber'>;

/** A number is the place in the running order. */
export type CarRef = SelectorWord | number | CarSelector;

export function selector(which: CarRef): CarSelector {
  if (typeof which === 'number') return { type: 'byPosition', position: which };
  return typeof which === 'string' ? { type: which } : which;
}

export function car(which: CarRef, field: CarField): DataBinding {
  return { scope: 'car', selector: selector(which), field };
}

/** For triggers that watch every car by itself. */
export const eachCar = (field: CarField): DataBinding => ({ scope: 'car', field });

/** The driver's own row of the championship. */
export function standing(
  which: CarRef,
  field: Extract<ChampionshipPoint, { rowField: true }>['key'],
): DataBinding {
  return { scope: 'championship', selector: selector(which), field };
}

export function championship(field: Exclude<ChampionshipPoint, { rowField: true }>['key']): DataBinding {
  return { scope: 'championship', field };
}

export const session = (field: SessionField): DataBinding => ({ scope: 'session', field });
export const brand = (field: FieldOf<'brand'>): DataBinding => ({ scope: 'brand', field });
export const director = (field: FieldOf<'director'>): DataBinding => ({ scope: 'director', field });
/** Of the focused car. */
export const telemetry = (field: FieldOf<'focusedTelemetry'>): DataBinding => ({
  scope: 'focusedTelemetry',
  field,
});

/** For rows of lists that show neither cars nor the championship: pit stops, penalties, the schedule. */
export const item = (field: string): DataBinding => ({ scope: 'item', field });

export function trigger(id: string, field: 'active' | 'value' | `snap.${string}`): DataBinding {
  return { scope: 'trigger', trigger: id, field };
}

type Test = VisibilityCondition['all'][number];

export function when(
  binding: DataBinding,
  op: (typeof conditionOperators)[number],
  value?: Test['value'],
  holdMs?: number,
): VisibilityCondition {
  return {
    all: [{ binding, op, ...(value !== undefined && { value }) }],
    ...(holdMs !== undefined && { holdMs }),
  };
}

/** Of conditions with one test each. */
export function anyOf(...conditions: readonly VisibilityCondition[]): VisibilityCondition {
  return { ...allOf(...conditions), match: 'any' };
}

/** The longest of their holds counts for all. */
export function allOf(...conditions: readonly VisibilityCondition[]): VisibilityCondition {
  const holdMs = Math.max(...conditions.map((condition) => condition.holdMs ?? 0));
  return { all: conditions.flatMap((condition) => condition.all), ...(holdMs > 0 && { holdMs }) };
}

export const isRace = when(session('sessionKind'), 'eq', 'race');
export const isNoRace = when(session('sessionKind'), 'neq', 'race');

/** Who is first leads before the end of a race, and has won it afterwards. */
export const raceIsOn = when(session('racePhase'), 'neq', 'cooldown');
export const raceIsOver = when(session('racePhase'), 'eq', 'cooldown');

/**
 * The car on screen makes a stop. Outside races cars wait in their stalls, and from the winner's flag on they roll home
 * through the pit lane: nobody times that.
 */
export function inPitsToRace(holdMs?: number): VisibilityCondition {
  return allOf(
    when(car('focused', 'onPitRoad'), 'eq', true, holdMs),
    isRace,
    when(car('focused', 'finishStatus'), 'isEmpty'),
  );
}

/**
 * The car of a row is in the pits while that is news: not on the grid, nor where it parks after the flag. Who hasn't taken it
 * yet may still stop.
 */
export const ifRowInPits: Pick<GraphicElement, 'visible' | 'states'> = {
  visible: anyOf(
    when(session('racePhase'), 'eq', 'racing'),
    when(car('row', 'finishStatus'), 'eq', 'running'),
  ),
  states: [{ when: anyOf(when(car('row', 'onPitRoad'), 'eq', false), raceIsOver), hide: true }],
};

/**
 * The car on screen is that close behind the next one of its class. Nobody fights for places in practice and qualifying,
 * where the gap is that of best laps, nor behind the safety car, and from the winner's flag on the cars on screen are home.
 */
export function closeFight(sec: number, holdMs?: number): VisibilityCondition {
  return allOf(
    when(car('focused', 'classIntervalSec'), 'lte', sec, holdMs),
    isRace,
    when(session('flag'), 'in', ['none', 'green', 'yellow', 'white']),
  );
}

/** The picture shows what happens now. */
export const isLivePicture = when(director('replayState'), 'eq', 'live');

/** A number of laps that the race won't reach: its clock ends it before. Where nobody knows yet, the number stands. */
export const unlessClockEndsRace: Pick<GraphicElement, 'states'> = {
  states: [{ when: when(session('countdownBinding'), 'eq', 'time'), hide: true }],
};
