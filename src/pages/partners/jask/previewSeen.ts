import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

let isSeen = false;
const changes = listeners<void>();

/** For whatever shows the programme in the studio. */
export function markPreviewSeen(): void {
  if (isSeen) return;
  isSeen = true;
  changes.emit();
}

/** Whether the operator has seen the programme in the studio since the window was opened. */
export const usePreviewSeen = () => useSyncExternalStore(changes.subscribe, () => isSeen);
