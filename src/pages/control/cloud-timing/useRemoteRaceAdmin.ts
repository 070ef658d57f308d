import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';

/** One answer for all rows of the panel. */
let isAllowed: boolean | null = null;
const changes = listeners<void>();

function know(on: boolean): void {
  if (on === isAllowed) return;
  isAllowed = on;
  changes.emit();
}

function subscribe(onChange: () => void): () => void {
  // Another window may have changed it.
  getBridge()
    .getAllowRemoteRaceAdmin?.()
    .then(know, () => {});
  return changes.subscribe(onChange);
}

/** Whether stewards reach the simulator's race administration at all. */
export function useRemoteRaceAdmin(): { readonly on: boolean; set(on: boolean): Promise<void> } {
  return {
    on: useSyncExternalStore(subscribe, () => isAllowed) === true,
    async set(on) {
      const before = isAllowed === true;
      know(on);
      await getBridge()
        .setAllowRemoteRaceAdmin?.(on)
        .catch(() => know(before));
    },
  };
}
