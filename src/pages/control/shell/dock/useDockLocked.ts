import { useStoredState } from '../../../core/lib/useStoredState.ts';

/** Whether panels stay where they are, whatever is dragged: for the show itself. */
export function useDockLocked(): [isLocked: boolean, set: (isLocked: boolean) => void] {
  return useStoredState('qor.dock.locked.v1', readLocked, String);
}

const readLocked = (stored: string | null) => stored === 'true';
