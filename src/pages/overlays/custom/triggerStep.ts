// One step of a custom graphic's triggers: new readings in, live fires out.
import {
  idleTrigger,
  type PendingValue,
  type TriggerFire,
  type TriggerInstance,
  type TriggerRules,
  type TriggerSnapshot,
  type TriggerState,
  type TriggerStates,
  type TriggerValue,
} from './triggerStates.ts';

/** One reading of what a trigger watches. */
export interface TriggerSample {
  /** Null for a trigger of the session. */
  carIdx: number | null;
  /** Null: there is none, as while nobody talks. Undefined: it isn't known. */
  value: TriggerValue | null | undefined;
  /** Its condition to fire holds. */
  armed: boolean;
  /** Its condition to stay holds. */
  holding: boolean;
  snap?: TriggerSnapshot;
  /** Several events since the last reading, the oldest first: each counts in place of `value`. */
  burst?: readonly { value: TriggerValue; snap?: TriggerSnapshot }[];
}

type ValueSample = TriggerSample & { value: TriggerValue };

export interface TriggerStep {
  state: TriggerStates;
  /** Some trigger's live fires differ from before. */
  changed: boolean;
  /** When to step again without new data; null = not needed. */
  nextWakeMs: number | null;
}

type Draft = {
  memory: Map<number | null, string | null>;
  pending: Map<number | null, PendingValue>;
  instances: readonly TriggerInstance[];
  queue: readonly TriggerFire[];
  spent: boolean;
};

const DEFAULT_HOLD_MS = 5000;
/** Fires that wait for the present one to end; more would come up long after their moment. */
const MAX_QUEUE = 8;
const MAX_CARS = 8;

export function stepSequenceTriggers(
  states: TriggerStates,
  triggers: readonly TriggerRules[],
  samples: Readonly<Record<string, readonly TriggerSample[]>>,
  now: number,
): TriggerStep {
  if (triggers.length === 0) return { state: states, changed: false, nextWakeMs: null };
  let changed = false;
  let nextWakeMs: number | null = null;
  const next: Record<string, TriggerState> = {};
  for (const trigger of triggers) {
    const before = states[trigger.id] ?? idleTrigger;
    const state = stepTrigger(trigger, before, samples[trigger.id] ?? [], now);
    next[trigger.id] = state;
    changed ||= state.instances !== before.instances || state.queue !== before.queue;
    for (const at of wakeTimes(state)) nextWakeMs = Math.min(nextWakeMs ?? at, at);
  }
  return { state: next, changed, nextWakeMs };
}

function stepTrigger(
  trigger: TriggerRules,
  before: TriggerState,
  samples: readonly TriggerSample[],
  now: number,
): TriggerState {
  const held = new Set(
    trigger.holdWhile ? samples.filter(({ holding }) => holding).map(({ carIdx }) => carIdx) : [],
  );
  const state: Draft = {
    ...before,
    memory: new Map(before.memory),
    pending: new Map(before.pending),
    instances: expire(trigger, before.instances, held, now),
  };
  releaseQueue(trigger, state, held, now);
  for (const sample of samples) takeSample(trigger, state, sample, now);
  forgetGone(state.pending, samples, now);
  releaseQueue(trigger, state, held, now);
  return state;
}

/** A held fire has no end; once it is let go, its hold time runs from there. The same list when nothing changed. */
function expire(
  trigger: TriggerRules,
  instances: readonly TriggerInstance[],
  held: ReadonlySet<number | null>,
  now: number,
): readonly TriggerInstance[] {
  const timed = instances.map((instance) => {
    const isHeld = held.has(instance.carIdx);
    if (isHeld === (instance.expiresAt === null)) return instance;
    return { ...instance, expiresAt: isHeld ? null : now + holdMs(trigger) };
  });
  const live = timed.filter(({ expiresAt }) => expiresAt === null || expiresAt > now);
  const isSame = live.length === instances.length && live.every((instance, i) => instance === instances[i]);
  return isSame ? instances : live;
}

/** What was to settle on a car that has left since never will: it would ask to be woken again and again. */
function forgetGone(pending: Draft['pending'], samples: readonly TriggerSample[], now: number): void {
  for (const [carIdx, { dueAt }] of pending)
    if (dueAt <= now && !samples.some((sample) => sample.carIdx === carIdx)) pending.delete(carIdx);
}

function takeSample(trigger: TriggerRules, state: Draft, sample: TriggerSample, now: number): void {
  const { carIdx, value } = sample;
  const events =
    value === null || value === undefined ? [] : (sample.burst ?? [{ value, snap: sample.snap }]);
  const news = events.filter((event) => !includesValue(trigger.ignore, event.value));
  if (news.length === 0) {
    const pending = state.pending.get(carIdx);
    if (!pending && value === null) noteNothing(trigger, state, carIdx);
    if (!pending || pending.dueAt > now) return;
    state.pending.delete(carIdx);
    takeValue(trigger, state, { ...sample, value: pending.value, snap: pending.snap }, now);
    return;
  }
  for (const event of news) {
    if (isSettled(trigger, state, carIdx, event, now)) {
      takeValue(trigger, state, { ...sample, ...event }, now);
    }
  }
}

/** What comes after nothing is news, also when it is the same again. A value that has to settle may be gone for a moment. */
function noteNothing({ settleMs = 0 }: TriggerRules, { memory }: Draft, carIdx: number | null): void {
  if (settleMs <= 0 || !memory.has(carIdx)) memory.set(carIdx, null);
}

/** Whether the value has stood long enough; notes it down when it is new. */
function isSettled(
  { settleMs = 0 }: TriggerRules,
  state: Draft,
  carIdx: number | null,
  { value, snap }: { value: TriggerValue; snap?: TriggerSnapshot },
  now: number,
): boolean {
  const pending = state.pending.get(carIdx);
  if (settleMs <= 0 || state.memory.get(carIdx) === String(value)) {
    state.pending.delete(carIdx);
    return true;
  }
  if (!pending || String(pending.value) !== String(value)) {
    state.pending.set(carIdx, { value, dueAt: now + settleMs, ...(snap && { snap }) });
    return false;
  }
  if (pending.dueAt > now) return false;
  state.pending.delete(carIdx);
  return true;
}

function takeValue(trigger: TriggerRules, state: Draft, sample: ValueSample, now: number): void {
  const { carIdx, value, snap } = sample;
  const fires = shouldFireTrigger(trigger, state, sample);
  state.memory.set(carIdx, String(value));
  if (!fires) return;
  state.spent = true;
  const fire: TriggerFire = { carIdx, value, ...(snap && { snap }) };
  if (trigger.retrigger === 'queue') {
    state.queue = [...state.queue, fire].slice(-MAX_QUEUE);
  } else if (trigger.retrigger !== 'ignore' || !liveFor(trigger, state, carIdx)) {
    goLive(trigger, state, fire, sample.holding && trigger.holdWhile !== undefined, now);
  }
}

/** Whether the value is news that the trigger listens for. */
export function shouldFireTrigger(
  trigger: TriggerRules,
  { memory, spent }: Pick<TriggerState, 'memory' | 'spent'>,
  { carIdx, value, armed }: Pick<ValueSample, 'carIdx' | 'value' | 'armed'>,
): boolean {
  const known = memory.get(carIdx);
  const isNews = known === undefined ? trigger.initial === 'fire' : known !== String(value);
  if (!isNews || !armed || (trigger.once === 'session' && spent)) return false;
  return !trigger.fireOn || includesValue(trigger.fireOn, value);
}

/** Fires wait until the one before them has ended; each car has a line of its own. */
function releaseQueue(
  trigger: TriggerRules,
  state: Draft,
  held: ReadonlySet<number | null>,
  now: number,
): void {
  const waiting = state.queue.filter((fire) => {
    if (liveFor(trigger, state, fire.carIdx)) return true;
    goLive(trigger, state, fire, held.has(fire.carIdx), now);
    return false;
  });
  if (waiting.length < state.queue.length) state.queue = waiting;
}

function goLive(trigger: TriggerRules, state: Draft, fire: TriggerFire, isHeld: boolean, now: number): void {
  const live = liveFor(trigger, state, fire.carIdx);
  const instance = { ...fire, firedAt: now, expiresAt: isHeld ? null : now + holdMs(trigger) };
  const most = trigger.scope === 'car' ? (trigger.maxCars ?? MAX_CARS) : 1;
  // News of a car that is up takes its place: at the end it could be out of sight.
  state.instances = live
    ? state.instances.map((other) => (other === live ? instance : other))
    : [...state.instances, instance].slice(-most);
}

function liveFor(trigger: TriggerRules, state: Draft, carIdx: number | null): TriggerInstance | undefined {
  return trigger.scope === 'car'
    ? state.instances.find((instance) => instance.carIdx === carIdx)
    : state.instances[0];
}

function wakeTimes({ instances, pending }: TriggerState): number[] {
  const ends = instances.flatMap(({ expiresAt }) => expiresAt ?? []);
  return [...ends, ...[...pending.values()].map(({ dueAt }) => dueAt)];
}

function holdMs(trigger: TriggerRules): number {
  return trigger.holdMs ?? DEFAULT_HOLD_MS;
}

function includesValue(values: readonly TriggerValue[] | undefined, value: TriggerValue): boolean {
  return values?.some((one) => String(one) === String(value)) ?? false;
}
