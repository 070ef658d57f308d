import { useState } from 'react';
import { useCustomData } from '../data/customData.ts';

const begun = new Map<string, unknown>();

/**
 * What somebody has begun to enter about a table: it is there again when he comes back from elsewhere, until the window
 * closes. Null, once it is stored or called off. A component that goes on to another table or thing needs a key.
 */
export function useBegun<T>(tableId: string, what: string) {
  const league = useCustomData((state) => state.league);
  const key = `${league} ${tableId} ${what}`;
  const [value, setValue] = useState(() => (begun.get(key) ?? null) as T | null);
  const set = (next: T | null) => {
    if (next === null) begun.delete(key);
    else begun.set(key, next);
    setValue(next);
  };
  return [value, set] as const;
}
