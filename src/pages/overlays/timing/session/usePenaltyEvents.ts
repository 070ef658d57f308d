import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { CarFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import type { TimerId } from '../../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import type { PenaltyItem } from './penaltyLooks.ts';

export const HOLD_MS = 5500;
export const MOST_PENALTIES = 4;

/** Flags that cars have just been shown, each for its time. One that a car carries when the page opens is no news. */
export function usePenaltyEvents(): readonly PenaltyItem[] {
  const cars = useTopic('standings', (standings) => standings.cars);
  const timers = usePausableTimers();
  const [events, setEvents] = useState<readonly PenaltyItem[]>([]);
  const seen = useRef(new Map<number, CarFlag>());
  const lastKey = useRef(0);
  const running = useRef(new Set<TimerId>());

  const clearTimers = useCallback(() => {
    for (const timer of running.current) timers.clearTimeout(timer);
    running.current.clear();
  }, [timers]);
  useEffect(() => clearTimers, [clearTimers]);
  useSessionReset(() => {
    seen.current.clear();
    clearTimers();
    setEvents([]);
  });

  const announce = useEffectEvent((fresh: readonly PenaltyItem[]) => {
    setEvents((before) => [...before, ...fresh].slice(-MOST_PENALTIES));
    for (const { key } of fresh) {
      const timer = timers.setTimeout(() => {
        running.current.delete(timer);
        setEvents((before) => before.filter((event) => event.key !== key));
      }, HOLD_MS);
      running.current.add(timer);
    }
  });
  useEffect(() => {
    const fresh = (cars ?? []).filter((car) => isNews(car, seen.current.get(car.carIdx)));
    for (const { carIdx, carFlag } of cars ?? []) seen.current.set(carIdx, carFlag);
    if (fresh.length === 0) return;
    announce(
      fresh.map(({ carFlag: flag, custId, carNumber, driverName, team }) => {
        lastKey.current += 1;
        return { key: lastKey.current, flag, custId, carNumber, driverName, team };
      }),
    );
  }, [cars]);
  return events;
}

function isNews({ carFlag }: StandingsCar, before: CarFlag | undefined): boolean {
  return before !== undefined && carFlag !== before && carFlag !== 'none' && carFlag !== 'blue';
}
