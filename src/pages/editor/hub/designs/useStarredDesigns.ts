/*
 * Keeps the keys of starred designs as one stored JSON list, read back through readIds. Toggling
 * takes a key out if it is there and else appends it, each time as a new array.
 */
import { readIds } from '../../../core/storage/useStoredList.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';

export interface StarredDesigns {
  readonly isStarred: (key: string) => boolean;
  readonly toggle: (key: string) => void;
}

/** By the keys of the design list. */
export function useStarredDesigns(): StarredDesigns {
  const [keys, set] = useStoredState('qor.studio.starred', readIds, JSON.stringify);
  return {
    isStarred: (key) => keys.includes(key),
    toggle: (key) => set(keys.includes(key) ? keys.filter((other) => other !== key) : [...keys, key]),
  };
}
