import { useState } from 'react';

/** As long as the window is open. */
const memory = new Map<string, unknown>();

export function kept<T>(name: string, atFirst: T): T {
  return memory.has(name) ? (memory.get(name) as T) : atFirst;
}

export function keep(name: string, value: unknown): void {
  memory.set(name, value);
}

/**
 * Like `useState`, for what the operator has set in a panel: a search, a filter, the order of a table. It is there again
 * when he comes back from another tab or page. The name begins with the panel's id: "incidents.search".
 */
export function useKeptState<T>(name: string, atFirst: T): [value: T, set: (value: T) => void] {
  const [value, setValue] = useState(() => kept(name, atFirst));
  const set = (next: T) => {
    keep(name, next);
    setValue(() => next);
  };
  return [value, set];
}
