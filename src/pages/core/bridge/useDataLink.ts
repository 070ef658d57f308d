import equal from 'fast-deep-equal';
import { type LinkedMachine, linkedMachine } from '#common/domain/bridge/dataLink.ts';
import { useTopic } from '../live/topicHooks.ts';
import { getBridge } from './getBridge.ts';
import { useBridgeStatus } from './useBridgeStatus.ts';

/** The link to the machine whose race is shown here; null while it is this one's own. */
export function useDataLink(): LinkedMachine | null {
  const { dataLinkReceiverStatus, onDataLinkStatus } = getBridge();
  const [status] = useBridgeStatus(dataLinkReceiverStatus, onDataLinkStatus);
  // Pages that are no window of this machine, as on a phone, can't ask it.
  const told = useTopic('session', ({ health }) => health?.link ?? null, equal) ?? null;
  if (!dataLinkReceiverStatus) return told;
  return status && linkedMachine(status);
}
