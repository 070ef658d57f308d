import { type SetStateAction, useCallback, useState, useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

export type KeptState<T> = [value: T, set: (value: SetStateAction<T>) => void];

/** As long as the window is open. */
const memory = new Map<string, unknown>();
/** The name of what has changed. */
const changes = listeners<string>();

export function kept<T>(name: string, atFirst: T): T {
  return memory.has(name) ? (memory.get(name) as T) : atFirst;
}

export function keep(name: string, value: unknown): void {
  memory.set(name, value);
  changes.emit(name);
}

/**
 * Like `useState`, for what the operator has set in a panel: a search, a filter, the order of a table. It is there again
 * when he comes back from another tab or page. The name begins with the panel's id: "incidents.search". What belongs to
 * a driver or a league has his or its id in the name. A message that he hasn't sent yet is kept here, too; what is typed to
 * be saved is a draft: `useStoredDraft`.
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

/**
 * The same for what goes on while its panel is closed, such as an upload: the panel follows it once it is open again.
 * `atFirst`: always the very same value.
 */
export function useOngoing<T>(name: string, atFirst: T): KeptState<T> {
  const subscribe = useCallback(
    (onChange: () => void) => changes.subscribe((changed) => void (changed === name && onChange())),
    [name],
  );
  const read = () => kept(name, atFirst);
  const set = useCallback(
    (next: SetStateAction<T>) => keep(name, next instanceof Function ? next(kept(name, atFirst)) : next),
    [name, atFirst],
  );
  return [useSyncExternalStore(subscribe, read), set];
}
