/*
 * Binds the transport, the viewer files and the publishing of a room to one set of options. The
 * parts are factories, so nothing connects until a room calls them.
 */
import type { BackendConfig } from '../../shell/account/backend.ts';
import { createPublishing, type PublishingOptions } from '../board/createPublishing.ts';
import type { RoomParts } from '../room/contracts.ts';
import { createTransport } from './createTransport.ts';
import { createViewerPublisher } from './createViewerPublisher.ts';
import { trackOutlines } from './trackOutlines.ts';

export interface RoomPartsOptions extends Omit<PublishingOptions, 'trackOutline' | 'log'> {
  runtime: PublishingOptions['runtime'] & { readonly rendererDir: string };
  backend(): BackendConfig;
  log: Parameters<typeof createTransport>[0]['log'] & PublishingOptions['log'];
}

/** All that a room for guests is built on. */
export function createRoomParts({ backend, log, ...options }: RoomPartsOptions): RoomParts {
  // Made once and shared by the rooms, so the track files are read at most once per call of
  // `createRoomParts`.
  const trackOutline = trackOutlines(options.runtime.rendererDir, log);
  return {
    // `backend()` is asked at each call, so a new transport takes the configuration of that
    // moment.
    transport: () => createTransport({ ...backend(), log }),
    viewers: () => createViewerPublisher({ ...backend(), log }),
    publishing: (room) => createPublishing(room, { ...options, trackOutline, log }),
  };
}
