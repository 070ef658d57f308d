/*
 * Passes what camera pages say to the port that is set at the moment, and the port's frames back
 * to the page. The port knows a page only as a small viewer object, which is made at the page's
 * first relayed message and kept on the connection, so that later messages and the farewell carry
 * the same id.
 */
import { encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { CONTRACT_VERSION } from '#common/domain/live/payloads.ts';
import type { LocalCamPort, LocalCamViewer } from '../contracts.ts';
import type { HubConnection } from './connection.ts';
import { SEND_BUFFER_BYTES } from './constants.ts';

export interface LocalCamRelay {
  setPort(port: LocalCamPort | null): void;
  onMessage(client: HubConnection, message: HubMessage): void;
  onLeft(client: HubConnection): void;
}

/** Carries the signalling between pages that show cameras of this machine and the service that has them. */
export function createLocalCamRelay(log: (line: string) => void): LocalCamRelay {
  let port: LocalCamPort | null = null;
  let viewers = 0;

  function localCamViewerFor(client: HubConnection): LocalCamViewer {
    // Ids count up from 1 within one relay, and a page keeps its own until its connection goes.
    client.localCam ??= { id: ++viewers, send: (frame) => send(client, frame) };
    return client.localCam;
  }

  function send({ socket }: HubConnection, frame: Record<string, unknown>): boolean {
    if (socket.readyState !== socket.OPEN) return false;
    if (socket.bufferedAmount > SEND_BUFFER_BYTES) {
      log(`[wsHub] local camera ${frame.t} frame dropped: the viewer socket is backed up`);
      return false;
    }
    try {
      socket.send(encodeFrame({ localCam: frame, contractVersion: CONTRACT_VERSION }));
      return true;
    } catch (error) {
      log(`[wsHub] local camera frame dropped: ${error}`);
      return false;
    }
  }

  return {
    setPort(next) {
      port = next;
    },
    onMessage(client, message) {
      // Without a port the arguments aren't evaluated either: no viewer is made and no id is used
      // up.
      if (client.src === 'localcam-view') port?.onViewerMessage(localCamViewerFor(client), { ...message });
    },
    onLeft(client) {
      // A page that never got through to a port has no viewer, so there is nobody to report.
      if (client.localCam) port?.onViewerClosed?.(client.localCam);
    },
  };
}
