/*
 * Connects the NDI output to the app's settings, bridge and shutdown. Calls over the bridge store
 * new settings and then apply them, and the first apply that finds the output enabled loads the
 * modules and builds one service. Later applies go to that same instance, including the one that
 * switches the output off. Status travels the other way: the hub gets a receiver count and the
 * bridge an event.
 */
import type { AddressInfo } from 'node:net';
import type { NdiStatus, VideoBridge } from '#common/domain/bridge/video.ts';
import { normalizeNdiSettings } from '#common/domain/ndiSettings.ts';
import type { Room, RoomDeps } from '../../shell/room.ts';
import type { NdiService } from './ndiService.ts';

const DEFAULT_NAME = 'QOR-TV';

/** The program as a source on the network. Nothing of it is loaded before the operator switches it on. */
export function ndiRoom({ env, host, settings, log }: RoomDeps): Room {
  let service: NdiService | null = null;
  let starting: Promise<NdiService> | null = null;
  let isStopping = false;

  async function open(url: string, onStatus: (status: NdiStatus) => void): Promise<NdiService> {
    const [{ NdiService }, { NdiWorkerSink }, { NdiCaptureWindow }] = await Promise.all([
      import('./ndiService.ts'),
      import('./ndiWorkerSink.ts'),
      import('./ndiCaptureWindow.ts'),
    ]);
    return new NdiService({
      output: new NdiWorkerSink({ log, kernel: env.ndiKernel }),
      createCaptureWindow: (size) => new NdiCaptureWindow({ host, url, settings: size, log }),
      serverReady: Promise.resolve(),
      onStatus,
      log,
    });
  }

  return {
    register(bridge, { server, hub }) {
      const { port } = server.address() as AddressInfo;
      const answer = () => ({ ...settings.get().ndiOutput, defaultSourceName: DEFAULT_NAME });
      async function apply() {
        // Once a service was asked for, a disabled setting must pass too, because the service is
        // what takes a running output down.
        if (!starting && !settings.get().ndiOutput.enabled) return;
        // Keeping the promise rather than its result lets calls that overlap during the import
        // share one service.
        starting ??= open(`http://127.0.0.1:${port}/#/program?ndi=1`, (status) => {
          // Who receives a picture that broke off sees no graphics.
          hub.setNdiReceivers(status.status === 'running' ? status.receivers : 0);
          bridge.publish('onNdiStatus', status);
        });
        service = await starting;
        // The stop may have run during the import. The service then exists but never gets
        // settings, so it opens neither window nor sender.
        if (isStopping) return;
        // Read again after the wait, so that the newest settings count and not those from before
        // the import.
        const { ndiOutput } = settings.get();
        service.apply({ ...ndiOutput, sourceName: ndiOutput.sourceName || DEFAULT_NAME });
      }
      bridge.register<VideoBridge>(
        {
          getNdiOutput: answer,
          async setNdiOutput(_caller, wanted) {
            settings.update({ ndiOutput: normalizeNdiSettings(wanted) });
            await apply();
            return answer();
          },
          getNdiStatus: () => service?.getStatus() ?? null,
        },
        { events: ['onNdiStatus'] },
      );
      apply().catch((error) => log.error('[ndi] the output could not be started', { error: String(error) }));
    },
    stop: {
      name: 'ndi.retire',
      run: () => {
        isStopping = true;
        return service?.retire();
      },
      mostMs: 2500,
    },
    diagnostics: { 'ndi.json': () => service?.getDiagnostics() ?? null },
  };
}
