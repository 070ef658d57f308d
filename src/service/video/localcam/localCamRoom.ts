/*
 * Connects the camera service to its surroundings: one bridge entry carries messages to and from
 * the capture page, a second gives the settings their calls. The service is created inside
 * register, so the message handler, stop and diagnostics reach it through a variable that is null
 * until then.
 */
import type { AddressInfo } from 'node:net';
import type { QorLocalCam, VideoBridge } from '#common/domain/bridge/video.ts';
import type { Room, RoomDeps } from '../../shell/room.ts';
import { createLocalCamService, type LocalCamService } from './localCamService.ts';

/** The USB cameras of this machine. */
export function localCamRoom({ env, host, settings, usage, simulator, log }: RoomDeps): Room {
  let service: LocalCamService | null = null;
  return {
    register(bridge, { hub, server }) {
      bridge.register<QorLocalCam>(
        { send: async ({ key }, message) => service?.receive(key, message) },
        { events: ['onMessage'], bridge: 'qorLocalCam' },
      );
      // The server must already listen on a TCP port: before that, address() returns null and this
      // destructuring throws. The capture page's URL needs the real port.
      const { port } = server.address() as AddressInfo;
      const cameras = createLocalCamService({
        hub,
        env,
        log,
        noteFeatureUsed: usage.feature,
        isReceiver: simulator.link !== undefined,
        machine: settings.get().machineId,
        window: { host, bridge, url: `http://127.0.0.1:${port}/#/localcam-capture` },
      });
      service = cameras;
      bridge.register<VideoBridge>({
        localCamStatus: cameras.status,
        localCamDevices: cameras.devices,
        localCamSnapshots: cameras.snapshots,
        localCamRestart: cameras.restartCameras,
      });
    },
    stop: { name: 'localCams.release', run: () => service?.release('the service stops') },
    diagnostics: { 'local-cameras.json': () => service?.status() ?? null },
  };
}
