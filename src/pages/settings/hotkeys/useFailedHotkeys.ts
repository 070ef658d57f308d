import { useMemo } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';

/** Commands whose key was to work everywhere, and doesn't. */
export function useFailedHotkeys(): ReadonlySet<string> {
  const { getGlobalHotkeyStatus, onGlobalHotkeyStatus } = getBridge();
  const [status] = useBridgeStatus(getGlobalHotkeyStatus, onGlobalHotkeyStatus);
  return useMemo(() => new Set(status?.failed), [status]);
}
