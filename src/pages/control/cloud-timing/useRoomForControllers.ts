import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';

/** Whether one more may take part: as many as the room was opened for. */
export function useRoomForControllers({ guests }: RelayStatus): boolean {
  const [options] = useBridgeStatus(getBridge().relayGetOptions);
  const controllers = guests.filter(({ role }) => role === 'controller').length;
  return !options || controllers < options.maxControllers;
}
