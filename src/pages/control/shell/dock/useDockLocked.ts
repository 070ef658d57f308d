import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';

/** Whether panels stay where they are, whatever is dragged: for the show itself. */
export function useDockLocked(): [isLocked: boolean, set: (isLocked: boolean) => void] {
  return useStoredSwitch('qor.dock.locked.v1');
}
