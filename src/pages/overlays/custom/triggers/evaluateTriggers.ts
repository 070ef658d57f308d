// What the triggers of a graphic see at a moment of the broadcast.
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import type { BoundValue, DataBinding } from '#common/domain/data/binding.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { StandingsCar, Topic } from '#common/domain/live/payloads.ts';
import { type BindingContext, carsOf, rowContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { isHome } from '#common/race/raceStates.ts';
import type { EventBurstsContext } from '../contexts.ts';
import { conditionTopics } from '../core/conditionTopics.ts';
import {
  idleTrigger,
  periodValue,
  type TriggerFire,
  type TriggerSnapshot,
  type TriggerState,
  type TriggerStates,
} from '../triggerStates.ts';
import type { TriggerSample } from '../triggerStep.ts';

type Bursts = React.ContextType<typeof EventBurstsContext>;

export interface TriggerMoment {
  wallMs: number;
  /** The race isn't standing still. */
  running: boolean;
  /** The cars stand as a replay shows them, or as they did in another session. */
  carsAreOld: boolean;
}

export function triggerTopics(triggers: readonly GraphicTrigger[]): readonly Topic[] {
  const topics = triggers.flatMap((trigger) => [
    ...(isOfCars(trigger) ? (['standings'] as const) : []),
    ...[trigger.source, ...(trigger.snapshot ?? []).map(({ binding }) => binding)].flatMap(bindingTopics),
    ...conditionTopics(trigger.holdWhile),
    ...conditionTopics(trigger.armedWhile),
  ]);
  return [...new Set(topics)];
}

/** Whether it watches what cars do, and not race control or the operator. */
export function watchesCars(trigger: GraphicTrigger): boolean {
  return isOfCars(trigger) || bindingTopics(trigger.source).includes('standings');
}

/** One reading of each trigger, by its id; cars of which there is nothing new to say are left out. */
export function evaluateTriggers(
  triggers: readonly GraphicTrigger[],
  context: BindingContext,
  states: TriggerStates,
  bursts: Bursts,
  moment: TriggerMoment,
): Readonly<Record<string, readonly TriggerSample[]>> {
  const samples = triggers.map((trigger) => {
    const state = states[trigger.id] ?? idleTrigger;
    const read = isOfCars(trigger)
      ? carsOf(context).flatMap((car) => readCar(trigger, car, context, state, moment) ?? [])
      : [readSession(trigger, context, state, bursts, moment)];
    return [trigger.id, read] as const;
  });
  return Object.fromEntries(samples);
}

function readCar(
  trigger: GraphicTrigger,
  car: StandingsCar,
  context: BindingContext,
  state: TriggerState,
  { carsAreOld }: TriggerMoment,
): TriggerSample | null {
  const ofCar = rowContext(context, { rowCar: car, row: null });
  const value = carsAreOld ? undefined : readSource(carBinding(trigger.source), ofCar);
  const { carIdx } = car;
  const isFire = (fire: TriggerFire) => fire.carIdx === carIdx;
  const isIdle =
    (value === undefined || state.memory.get(carIdx) === (value === null ? null : String(value))) &&
    !state.pending.has(carIdx) &&
    !state.instances.some(isFire) &&
    !state.queue.some(isFire);
  if (isIdle) return null;
  const rest = readRest(trigger, ofCar);
  const isNoArrival =
    trigger.source.field === 'onPitRoad' && value === true && (isHome(car) || wasPutThere(car));
  return { carIdx, value, ...rest, armed: rest.armed && !isNoArrival };
}

/** It left the garage or was towed, and so stands in its box without having come in from the track. */
function wasPutThere({ trackLoc, pitTimeSec }: StandingsCar): boolean {
  return pitTimeSec === null && (trackLoc === 'in-pit-stall' || trackLoc === 'not-in-world');
}

function readSession(
  trigger: GraphicTrigger,
  context: BindingContext,
  state: TriggerState,
  bursts: Bursts,
  { wallMs, running, carsAreOld }: TriggerMoment,
): TriggerSample {
  const { every, source } = trigger;
  const rest = readRest(trigger, context);
  if (every) {
    const armed = rest.armed && (running || !every.whileRunning);
    return { carIdx: null, value: periodValue(wallMs, every.sec), ...rest, armed };
  }
  const events = (source.scope === 'session' && bursts?.[source.field]) || [];
  const burst = newEvents(events, state).map(({ id, values }) => ({
    value: id,
    ...snapshotOf(trigger, { ...context, derived: { ...context.derived, ...values } }),
  }));
  const value = carsAreOld && watchesCars(trigger) ? undefined : readSource(source, context);
  return { carIdx: null, value, ...rest, ...(burst.length > 0 && { burst }) };
}

/** Undefined while the page hasn't heard all that the value is made of. */
function readSource(source: DataBinding, context: BindingContext): BoundValue | undefined {
  const value = resolveDataPoint(source, context);
  if (value !== null) return value;
  const isKnown =
    !findDataPoint(source.scope, source.field)?.derived &&
    bindingTopics(source).every((topic) => context[topic as keyof BindingContext] != null);
  return isKnown ? null : undefined;
}

/** Those that came after the one that the trigger knows; at first only the newest. */
function newEvents<Event extends { readonly id: number }>(events: readonly Event[], state: TriggerState) {
  const known = state.pending.get(null)?.value ?? state.memory.get(null) ?? null;
  if (known === null) return events.slice(-1);
  return events.slice(events.findIndex(({ id }) => String(id) === String(known)) + 1);
}

function readRest(trigger: GraphicTrigger, context: BindingContext) {
  const { armedWhile, holdWhile } = trigger;
  return {
    armed: conditionHolds(armedWhile, context),
    holding: holdWhile !== undefined && conditionHolds(holdWhile, context),
    ...snapshotOf(trigger, context),
  };
}

function snapshotOf({ snapshot }: GraphicTrigger, context: BindingContext): { snap?: TriggerSnapshot } {
  if (!snapshot) return {};
  const values = snapshot.map(({ key, binding }) => [key, resolveDataPoint(carBinding(binding), context)]);
  return { snap: Object.fromEntries(values) };
}

/** In a trigger of single cars, "car" means the one that fires it. */
function carBinding(binding: DataBinding): DataBinding {
  return binding.scope === 'car' && !binding.selector ? { ...binding, selector: { type: 'row' } } : binding;
}

/** What the trigger would say if it fired now: for fires that the race hasn't made. */
export function pickManualFireInstance(trigger: GraphicTrigger, context: BindingContext): TriggerFire {
  const { source, fireOn } = trigger;
  const fits = (value: unknown) => !fireOn || fireOn.some((one) => String(one) === String(value));
  const fireOf = (carIdx: number | null, around: BindingContext): TriggerFire => {
    const value = resolveDataPoint(carBinding(source), around);
    const shown = value !== null && fits(value) ? value : (fireOn?.[0] ?? value ?? true);
    return { carIdx, value: shown, ...snapshotOf(trigger, around) };
  };
  if (!isOfCars(trigger)) return fireOf(null, context);
  const around = (car: StandingsCar) => rowContext(context, { rowCar: car, row: null });
  const cars = carsOf(context);
  const car =
    cars.find((one) => {
      const value = resolveDataPoint(carBinding(source), around(one));
      return value !== null && fits(value);
    }) ?? cars[0];
  return car ? fireOf(car.carIdx, around(car)) : fireOf(null, context);
}

export function isOfCars({ scope }: GraphicTrigger): boolean {
  return scope === 'car';
}
