// Whether the operator wants to hear that the machine is at its limit.
import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';

/** For all windows, until it is changed: the value, and its setter. */
export function usePerformanceWarningPreference(): [on: boolean, set: (on: boolean) => void] {
  return useStoredSwitch('qor.performanceWarning', true);
}

let isHidden = false;
const changes = listeners<void>();

/** Until the window is opened again. */
export function hidePerformanceWarnings(): void {
  isHidden = true;
  changes.emit();
}

export function usePerformanceWarningsHidden(): boolean {
  return useSyncExternalStore(changes.subscribe, () => isHidden);
}
