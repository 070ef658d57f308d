/*
 * Compares each standings update with the flag last seen on each car and hands the changes worth
 * telling to a brief list. The flags seen live in a ref that is emptied on a session reset, so the
 * next update just fills it again.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import type { CarFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import type { PenaltyItem } from './penaltyLooks.ts';
import { useBriefList } from './useBriefList.ts';

export const HOLD_MS = 5500;
export const MOST_PENALTIES = 4;

/** Flags that cars have just been shown, each for its time. One that a car carries when the page opens is no news. */
export function usePenaltyEvents(): readonly PenaltyItem[] {
  const cars = useTopic('standings', (standings) => standings.cars);
  const [events, add] = useBriefList<PenaltyItem>(HOLD_MS, MOST_PENALTIES);
  const seen = useRef(new Map<number, CarFlag>());
  // Counts on through resets. A fresh key makes a second flag for the same car an entry of its own
  // instead of renewing the first.
  const lastKey = useRef(0);
  useSessionReset(() => seen.current.clear());

  const announce = useEffectEvent(add);
  useEffect(() => {
    // Has to come before the loop that stores the new flags: after it, each flag would equal
    // itself and nothing would be news.
    const fresh = (cars ?? []).filter((car) => isNews(car, seen.current.get(car.carIdx)));
    for (const { carIdx, carFlag } of cars ?? []) seen.current.set(carIdx, carFlag);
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
