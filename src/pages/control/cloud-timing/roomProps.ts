import type { RelayStatus } from '#common/domain/bridge/relay.ts';

export interface RoomProps {
  status: RelayStatus;
  /** An answer that came before its event. */
  onStatus: (status: RelayStatus) => void;
}
