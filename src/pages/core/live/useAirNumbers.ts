import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import { displayNumbersOf, remapDisplayNumbers } from './remapNumbers.ts';
import { useTopic } from './topicHooks.ts';

/** For what an operator's page tells viewers: it has the simulator's numbers, they know those on air. */
export function useAirNumbers(): <T>(told: T) => T {
  const numbers = useTopic('session', displayNumbersOf, equal) ?? null;
  return useCallback(<T>(told: T) => (numbers ? remapDisplayNumbers(told, numbers) : told), [numbers]);
}
