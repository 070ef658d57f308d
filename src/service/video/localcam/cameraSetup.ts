// What the settings ask of the page that holds the cameras: which there are, and a picture of each.
import type { LocalCamDevices, LocalCamSnapshots } from '#common/domain/bridge/video.ts';
import type { CaptureLink } from './captureWindow.ts';
import { ENUMERATE_WAIT_MS, LINK_WAIT_MS, SETUP_HOLD_MS, snapshotWaitMs } from './constants.ts';
import { createWaiters, type Waiters } from './waiters.ts';

type Devices = LocalCamDevices['devices'];
type Shots = LocalCamSnapshots['shots'];

export interface CameraSetup {
  /** Somebody sets the cameras up, or did a moment ago: the page must stay. */
  isOn(): boolean;
  /** Null: the page is gone, and took along what it was asked. */
  onLink(link: CaptureLink | null): void;
  onDevices(devices: Devices): void;
  onShots(requestId: number, shots: Shots): void;
  /** Both null when the page doesn't answer. */
  devices(): Promise<Devices | null>;
  snapshots(): Promise<Shots | null>;
}

interface CapturePage {
  start(): void;
  /** Null while it isn't there. */
  link(): CaptureLink | null;
}

export function createCameraSetup(page: CapturePage): CameraSetup {
  let onUntil = 0;
  let snapshotsInFlight = 0;
  let lastRequest = 0;
  const links = createWaiters<CaptureLink>();
  const deviceLists = createWaiters<Devices>();
  const shotLists = new Map<number, Waiters<Shots>>();

  async function reach(): Promise<CaptureLink | null> {
    onUntil = Date.now() + SETUP_HOLD_MS;
    page.start();
    return page.link() ?? links.next(LINK_WAIT_MS);
  }

  async function askDevices(asked: CaptureLink): Promise<Devices | null> {
    const answer = deviceLists.next(ENUMERATE_WAIT_MS);
    asked.send({ t: 'enumerate' });
    return answer;
  }

  async function takeSnapshots(): Promise<Shots | null> {
    const asked = await reach();
    if (!asked) return null;
    const list = await askDevices(asked);
    if (page.link() !== asked) return null;
    lastRequest += 1;
    const requestId = lastRequest;
    const answers = createWaiters<Shots>();
    shotLists.set(requestId, answers);
    const answer = answers.next(snapshotWaitMs(list?.length ?? 0));
    asked.send({ t: 'snapshot', requestId });
    const shots = await answer;
    shotLists.delete(requestId);
    return shots;
  }

  return {
    isOn: () => snapshotsInFlight > 0 || Date.now() < onUntil,
    onLink(link) {
      if (link) links.settle(link);
      else for (const answers of [deviceLists, ...shotLists.values()]) answers.settle(null);
    },
    onDevices: deviceLists.settle,
    onShots: (requestId, shots) => shotLists.get(requestId)?.settle(shots),
    async devices() {
      const asked = await reach();
      return asked && askDevices(asked);
    },
    async snapshots() {
      snapshotsInFlight += 1;
      const shots = await takeSnapshots();
      snapshotsInFlight -= 1;
      onUntil = Date.now() + SETUP_HOLD_MS;
      return shots;
    },
  };
}
