// Who may edit in this window, and whether the service answers. Views follow both.
import type { StudioAccess } from '#common/domain/bridge/windows.ts';
import { bridgeNamed } from '../../core/bridge/getBridge.ts';
import { createStore } from '../state/store.ts';

/** Pages outside the program's own windows have nobody to ask: there the service decides, and says so by refusing. */
export const studioAccess = createStore<StudioAccess>({
  canEdit: true,
  reason: null,
  role: null,
  operatorMode: false,
  brandControls: false,
});

/** After the latest request. */
export const serverReachable = createStore(true);

/** How many writes the service has refused because the user may only look. */
export const refusedWrites = createStore(0);

let isFollowing = false;

/** Asks the shell, and follows its word from then on. */
export async function refreshStudioAccess(): Promise<void> {
  const bridge = bridgeNamed('qorStudioAccess');
  if (!isFollowing) bridge.onChanged?.(studioAccess.set);
  isFollowing = true;
  const access = await bridge.get?.().catch(() => null);
  if (access) studioAccess.set(access);
}

/** The shell's word may have been missed. */
export function noteRefusedWrite(): void {
  refusedWrites.set(refusedWrites.get() + 1);
  void refreshStudioAccess();
}
