/*
 * Each new list of cars is compared with the state left by the one before, and a timer repeats the
 * step when the earliest flash ends, so rows go dark without new data.
 */
import { useEffect, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { type FlashState, noFlashes, stepFlashes } from './rowFlashes.ts';

/** The rows that light up now. */
export function useRowFlashes(cars: readonly StandingsCar[]): FlashState['flashes'] {
  const state = useRef(noFlashes);
  const [flashes, setFlashes] = useState(noFlashes.flashes);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const step = () => {
      state.current = stepFlashes(state.current, cars, Date.now());
      setFlashes(state.current.flashes);
      const ends = state.current.flashes.map(({ until }) => until);
      // The next list of cars may be long in coming.
      if (ends.length > 0) timer = setTimeout(step, Math.max(0, Math.min(...ends) - Date.now()) + 1);
    };
    step();
    return () => clearTimeout(timer);
  }, [cars]);

  // Forgetting the known cars too keeps the first list after a reset from being compared with the
  // old session.
  useSessionReset(() => {
    state.current = noFlashes;
    setFlashes(noFlashes.flashes);
  });
  return flashes;
}
