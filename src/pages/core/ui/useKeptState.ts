import { type SetStateAction, useCallback, useEffect, useState } from 'react';
import { listeners } from '#common/lib/listeners.ts';

type KeptState<T> = [value: T, set: (value: SetStateAction<T>) => void];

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
 * when he comes back from another tab or page. The name begins with the panel's id: "incidents.search". What belongs to
 * a driver or a league has his or its id in the name.
 */
export function useKeptState<T>(name: string, atFirst: T): KeptState<T> {
  const read = () => ({ name, value: kept(name, atFirst) });
  const [last, setLast] = useState(read);
  const shown = last.name === name ? last : read();
  if (shown !== last) setLast(shown);
  const set = useCallback(
    (next: SetStateAction<T>) => {
      const value = next instanceof Function ? next(kept(name, atFirst)) : next;
      keep(name, value);
      setLast({ name, value });
    },
    [name, atFirst],
  );
  return [shown.value, set];
}

const changes = listeners<void>();

/** For what goes on while its panel is closed, such as an upload: the panel hears of it when it is open again. */
export function useOngoing<T>([value, set]: KeptState<T>): KeptState<T> {
  useEffect(() => changes.subscribe(() => set((now) => now)), [set]);
  const change = useCallback(
    (next: SetStateAction<T>) => {
      set(next);
      changes.emit();
    },
    [set],
  );
  return [value, change];
}
