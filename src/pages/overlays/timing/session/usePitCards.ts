import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { usePausableClock } from '../../../core/timers/usePausableClock.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useCarsAreReplayed } from '../../../logic/race/useCarsAreReplayed.ts';
import { forgetPitCards, noPitCards, type PitCard, type PitMoment, stepPitCards } from './pitCards.ts';

/** The cards of all visits to the pit lane, shown or not. Their times stand still during a replay. */
export function usePitCards(moment: Omit<PitMoment, 'nowMs' | 'clockMs'>): readonly PitCard[] {
  const { cars, settings, lane, kind, phase, sessionKey, held } = moment;
  const clock = usePausableClock(held);
  const timers = usePausableTimers(held);
  const state = useRef(noPitCards);
  const [cards, setCards] = useState(noPitCards.cards);
  const [wakes, setWakes] = useState(0);
  useSessionReset(() => {
    state.current = forgetPitCards(state.current);
    setCards(state.current.cards);
  });

  const step = useEffectEvent(() => {
    state.current = stepPitCards(state.current, { ...moment, nowMs: Date.now(), clockMs: clock() });
    // Most updates come while nobody is in the lane.
    setCards((before) => (before.length + state.current.cards.length > 0 ? state.current.cards : before));
    return state.current.wakeInMs;
  });
  // Each of these is a reason to step.
  useEffect(() => {
    const wakeInMs = step();
    if (wakeInMs === null) return;
    const timer = timers.setTimeout(() => setWakes((times) => times + 1), wakeInMs);
    return () => timers.clearTimeout(timer);
  }, [cars, settings, lane, kind, phase, sessionKey, held, wakes, timers]);
  return cards;
}

/** Short looks into the past don't clear the picture. */
const REPLAY_MS = 1000;

/** `held` lasts until the cars are back as well: who was in the lane when the replay began may have left it. */
export function useReplayHold(enabled: boolean): { offLive: boolean; held: boolean } {
  const offLive = useTopic('director', ({ replay }) => replay.state !== 'live', Object.is, enabled) ?? false;
  const isReplayed = useCarsAreReplayed(enabled);
  const [isLong, setLong] = useState(false);
  if (isLong && !isReplayed) setLong(false);
  useEffect(() => {
    if (!offLive) return;
    const timer = setTimeout(() => setLong(true), REPLAY_MS);
    return () => clearTimeout(timer);
  }, [offLive]);
  return { offLive, held: isLong && isReplayed };
}
