/*
 * Runs a graphic's triggers while it is on a page and hands their live fires to its children
 * through a context. Each evaluation turns the current payloads into samples, steps the trigger
 * states with them and sets one timer for the next moment at which something changes without new
 * data. The full states stay in a ref, and just the fires derived from them are React state, so
 * readings that change no fire cause no render from here.
 */
import { use, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { carsOf } from '#common/race/dataPoints/context.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import type { TimerId } from '../../../core/timers/pausableTimers.ts';
import { TimersPausedContext } from '../../../core/timers/TimersPausedContext.ts';
import { usePausableClock } from '../../../core/timers/usePausableClock.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useCarsAreReplayed } from '../../../logic/race/useCarsAreReplayed.ts';
import { EventBurstsContext, TriggerStateContext } from '../contexts.ts';
import { usePayloads } from '../core/usePayloads.ts';
import type { SurroundingProps } from '../surroundings.ts';
import {
  firedTriggersOf,
  initialTriggerStates,
  nextPeriodDelay,
  reconcileTriggerStates,
  resetTriggerStates,
} from '../triggerStates.ts';
import { stepSequenceTriggers } from '../triggerStep.ts';
import { evaluateTriggers, triggerTopics, watchesCars } from './evaluateTriggers.ts';
import { useForcedFires } from './useForcedFires.ts';
import { useStandingsFresh } from './useStandingsFresh.ts';

/**
 * One shared list, so that a graphic without triggers keeps the same `triggers` between renders. A
 * fresh array each time would rerun the effect and pass for an edit.
 */
const none: readonly GraphicTrigger[] = [];

/** Watches the race for the events that show parts of the graphic. */
export function TriggerProvider({ def, children }: SurroundingProps) {
  const triggers = def.triggers ?? none;
  const context = usePayloads(useMemo(() => triggerTopics(triggers), [triggers]));
  const bursts = use(EventBurstsContext);
  const isHeld = use(TimersPausedContext);
  const clock = usePausableClock();
  const timers = usePausableTimers();
  const wake = useRef<TimerId>(undefined);
  const isRunning = useStandingsFresh(triggers.some(({ every }) => every?.whileRunning));
  const isReplayed = useCarsAreReplayed(triggers.some(watchesCars));
  /** Those of the session before: the new ones come a moment after the news of it. */
  const oldCars = useRef<ReturnType<typeof carsOf>>(undefined);

  // The states are kept with the triggers they belong to, so that an evaluation can tell an edit
  // by comparing the two lists.
  const memory = useRef({ triggers, states: initialTriggerStates(triggers) });
  const [fired, setFired] = useState(() => firedTriggersOf(memory.current.states));

  const evaluate = useEffectEvent(() => {
    const { triggers: before, states: known } = memory.current;
    const states = before === triggers ? known : reconcileTriggerStates(known, before, triggers);
    // Two clocks: holds and settling run on the pausable one, periods on wall time so that pages
    // agree.
    const now = clock();
    const wallMs = Date.now();
    const carsAreOld = isReplayed || carsOf(context) === oldCars.current;
    const moment = { wallMs, running: isRunning(), carsAreOld };
    const samples = evaluateTriggers(triggers, { ...context, triggers: fired }, states, bursts, moment);
    const step = stepSequenceTriggers(states, triggers, samples, now);
    memory.current = { triggers, states: step.state };
    // `fired` is a dependency of the effect that evaluates, so setting it without a change could
    // set off one evaluation after another.
    if (step.changed || before !== triggers) setFired(firedTriggersOf(step.state));

    // `nextWakeMs` is a moment on the pausable clock and becomes a delay here; null passes through
    // and is filtered out.
    const delays = [step.nextWakeMs && step.nextWakeMs - now, nextPeriodDelay(triggers, wallMs)];
    const next = Math.min(...delays.filter((delay) => delay !== null));
    timers.clearTimeout(wake.current);
    // With no delays left, `Math.min` gives Infinity and no timer is set.
    if (Number.isFinite(next)) wake.current = timers.setTimeout(() => evaluate(), Math.max(1, next));
  });
  // Conditions may ask for the fires of other triggers.
  useEffect(() => evaluate(), [triggers, context, bursts, isHeld, isReplayed, fired]);
  useEffect(() => () => timers.clearTimeout(wake.current), [timers]);

  useSessionReset(() => {
    // Until the context brings another list of cars, those of triggers count as unknown and can't
    // fire in the new session.
    oldCars.current = carsOf(context);
    memory.current = { triggers, states: resetTriggerStates(memory.current.states, triggers) };
    setFired(firedTriggersOf(memory.current.states));
  });

  // Evaluation goes on working with `fired`, not with this value.
  const value = useForcedFires(fired, triggers, context);
  return <TriggerStateContext value={value}>{children}</TriggerStateContext>;
}
