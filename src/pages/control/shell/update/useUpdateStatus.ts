import type { UpdateStatus } from '#common/domain/bridge/maintenance.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';

/** Null until the service has told, and where it can't update itself. */
export function useUpdateStatus(): UpdateStatus | null {
  const { getUpdateStatus, onUpdateStatus } = getBridge();
  return useBridgeStatus(getUpdateStatus, onUpdateStatus)[0];
}
