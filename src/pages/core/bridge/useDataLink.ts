import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import { getBridge } from './getBridge.ts';
import { useBridgeStatus } from './useBridgeStatus.ts';

/** The link to the machine whose race is shown here; null while it is this one's own. */
export function useDataLink(): DataLinkReceiverStatus | null {
  const { dataLinkReceiverStatus, onDataLinkStatus } = getBridge();
  return useBridgeStatus(dataLinkReceiverStatus, onDataLinkStatus)[0];
}
