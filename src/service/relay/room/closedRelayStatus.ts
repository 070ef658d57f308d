/*
 * Holds the status of a room that doesn't exist; the room lays a newly opened one over it, so
 * fields not set there fall back to these values.
 */
import type { RelayStatus } from '#common/domain/bridge/relay.ts';

export const closedRelayStatus: RelayStatus = {
  ...{ state: 'closed', lastError: null, roomId: '', roomCode: '', codeVersion: 0, viewerLink: '' },
  ...{ accessMode: '', publicColumns: false, publicListed: false, publicName: null, controlFrozen: false },
  ...{ rateCeilingHz: 0, rateAuthority: 'viewer_derived', capsVersion: 0, guests: [], paused: true },
  ...{ effectiveRateHz: 0, estimatedMsgsPerSec: 0, publishingQuality: 'paused' },
  ...{ cdnPublishing: false, cdnError: null, stewardChatMuted: false, stranded: null },
};
