import { useState } from 'react';

/**
 * The first value of each moment. The picture cuts from car to car, and in a fight the nearer rival changes from bend to
 * bend: what has come up for one stays with it.
 */
export function useKept<T>(moment: string | null, value: T | null): T | null {
  const [kept, keep] = useState<{ moment: string | null; value: T | null }>({ moment: null, value: null });
  if (moment !== null && kept.moment === moment && kept.value !== null) return kept.value;
  if (kept.moment !== moment || kept.value !== value) keep({ moment, value });
  return value;
}
