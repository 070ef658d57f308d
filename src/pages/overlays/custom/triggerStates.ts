// What the triggers of a custom graphic remember, and which of them are live.
import equal from 'fast-deep-equal';
import type { GraphicTrigger } from '#common/document/format/document.ts';

export type TriggerValue = string | number | boolean;
export type TriggerSnapshot = Readonly<Record<string, TriggerValue | null>>;

/** The part of a graphic's trigger that decides when it fires and for how long; what it reads is the caller's affair. */
export type TriggerRules = Omit<GraphicTrigger, 'source' | 'snapshot' | 'holdWhile' | 'armedWhile'> & {
  readonly source?: unknown;
  readonly holdWhile?: unknown;
};

export interface TriggerFire {
  /** Null for a trigger of the session. */
  carIdx: number | null;
  value: TriggerValue;
  snap?: TriggerSnapshot;
}

export interface TriggerInstance extends TriggerFire {
  /** On the trigger clock, ms. */
  firedAt: number;
  /** Null while it is held open. */
  expiresAt: number | null;
}

export interface PendingValue {
  value: TriggerValue;
  dueAt: number;
  snap?: TriggerSnapshot;
}

export interface TriggerState {
  /** Car index, or null for the session → the last value taken, as text; null: there was none. */
  memory: ReadonlyMap<number | null, string | null>;
  /** Values that have yet to settle. */
  pending: ReadonlyMap<number | null, PendingValue>;
  /** The newest last. */
  instances: readonly TriggerInstance[];
  queue: readonly TriggerFire[];
  /** Has fired in this session. */
  spent: boolean;
}

export type TriggerStates = Readonly<Record<string, TriggerState>>;

/** What elements read: trigger id → its live fires. */
export type FiredTriggers = Readonly<Record<string, { readonly instances: readonly TriggerInstance[] }>>;

export const idleTrigger: TriggerState = {
  memory: new Map(),
  pending: new Map(),
  instances: [],
  queue: [],
  spent: false,
};

/** Without a sign of life from the standings for this long, a race counts as standing still. */
export const STANDINGS_FRESH_MS = 2500;

export function initialTriggerStates(triggers: readonly TriggerRules[]): TriggerStates {
  return Object.fromEntries(triggers.map(({ id }) => [id, idleTrigger]));
}

/** After an edit: a trigger that now watches something else starts afresh, the others go on. */
export function reconcileTriggerStates(
  states: TriggerStates,
  before: readonly TriggerRules[],
  after: readonly TriggerRules[],
): TriggerStates {
  return Object.fromEntries(
    after.map((trigger) => {
      const old = before.find(({ id }) => id === trigger.id);
      const isSame = old && old.scope === trigger.scope && equal(old.source, trigger.source);
      return [trigger.id, (isSame && states[trigger.id]) || idleTrigger];
    }),
  );
}

/** For a new session. "Once a session" starts again, also where the rest is kept. */
export function resetTriggerStates(states: TriggerStates, triggers: readonly TriggerRules[]): TriggerStates {
  return Object.fromEntries(
    triggers.map(({ id, onSessionChange }) => {
      const kept = onSessionChange === 'keep' ? states[id] : undefined;
      return [id, kept ? { ...kept, spent: false } : idleTrigger];
    }),
  );
}

export function firedTriggersOf(states: TriggerStates): FiredTriggers {
  return Object.fromEntries(Object.entries(states).map(([id, { instances }]) => [id, { instances }]));
}

/** The value of a trigger that fires every `sec` seconds; the same on all pages. */
export function periodValue(wallMs: number, sec: number): number {
  return Math.floor(wallMs / (sec * 1000));
}

/** Milliseconds until the next of these triggers changes its period; null without one. */
export function nextPeriodDelay(triggers: readonly TriggerRules[], wallMs: number): number | null {
  const delays = triggers.flatMap(({ every }) =>
    every ? [every.sec * 1000 - (wallMs % (every.sec * 1000))] : [],
  );
  return delays.length > 0 ? Math.min(...delays) : null;
}
