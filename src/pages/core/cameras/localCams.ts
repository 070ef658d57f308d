// What the service tells of the USB cameras on this machine.
import { useEffect, useSyncExternalStore } from 'react';
import type {
  LocalCamDevices,
  LocalCamera,
  LocalCamOffReason,
  LocalCamStatus,
} from '#common/domain/bridge/video.ts';
import { type CamLink, isCameraOn } from '#common/domain/scene/cameras/link.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';
import { getBridge } from '../bridge/getBridge.ts';

const STATUS_EVERY_MS = 2000;
const DEVICES_EVERY_MS = 15_000;

export type LocalCamWord =
  'off' | 'elsewhere' | 'missing' | 'unknown' | 'live' | 'opening' | 'stalled' | 'inUse' | 'denied' | 'busy';

/**
 * Asked for again and again while somebody on the page enables it; all see the last answer. `setStatus` shows the answer
 * to something that was just done.
 */
export function useLocalCamStatus(enabled: boolean) {
  const status = usePolled(statusPoll, enabled);
  return { status, setStatus: statusPoll.set, refresh: statusPoll.look };
}

export function useLocalCamDevices(enabled: boolean) {
  return { devices: usePolled(devicesPoll, enabled), refresh: devicesPoll.look };
}

const statusPoll = createPoll<LocalCamStatus>(STATUS_EVERY_MS, () => getBridge().localCamStatus?.());
const devicesPoll = createPoll<LocalCamDevices>(DEVICES_EVERY_MS, () => getBridge().localCamDevices?.());

type Poll<T> = ReturnType<typeof createPoll<T>>;

function usePolled<T>(poll: Poll<T>, enabled: boolean): T | null {
  useEffect(() => (enabled ? poll.follow() : undefined), [poll, enabled]);
  return useSyncExternalStore(poll.subscribe, poll.read);
}

function createPoll<T>(everyMs: number, ask: () => Promise<T | null> | undefined) {
  let answer: T | null = null;
  let followers = 0;
  let timer: ReturnType<typeof setInterval> | undefined;
  const changes = listeners<void>();

  function set(next: T | null) {
    const before = answer;
    answer = keepSame(before, next);
    if (answer !== before) changes.emit();
  }
  function look() {
    // Without an answer what was told last still stands.
    ask()?.then(set, () => {});
  }
  return {
    read: () => answer,
    subscribe: changes.subscribe,
    set,
    look,
    /** Answers how to end it. */
    follow() {
      followers += 1;
      if (followers === 1) {
        look();
        timer = setInterval(look, everyMs);
      }
      return () => {
        followers -= 1;
        if (followers === 0) clearInterval(timer);
      };
    },
  };
}

/** How a driver's USB camera is. The service knows nothing of one that hangs on another machine. */
export function localCamWord(
  status: LocalCamStatus | null,
  custId: number,
  device: CamLink['local'],
  options: { off?: boolean; connected?: boolean | undefined } = {},
): LocalCamWord {
  if (status && device && !isCameraOn(status, device)) return 'elsewhere';
  const entry = status?.diagnostics.cameras.find((camera) => camera.custId === custId) ?? null;
  return localCamStatusText(entry, { off: localCamServiceOff(status) !== null, ...options });
}

/** Undefined when nobody knows. */
export function isCamConnected(
  devices: LocalCamDevices | null,
  device: CamLink['local'],
): boolean | undefined {
  if (devices?.state !== 'ok') return undefined;
  return devices.devices.some(({ deviceId }) => deviceId === device?.deviceId);
}

/** `connected`: absent when nobody knows. */
export function localCamStatusText(
  entry: Pick<LocalCamera, 'state' | 'reason'> | null,
  { off = false, connected }: { off?: boolean; connected?: boolean | undefined } = {},
): LocalCamWord {
  if (off) return 'off';
  if (connected === false) return 'missing';
  if (!entry) return 'unknown';
  if (entry.state !== 'offline') return entry.state;
  return byReason[entry.reason ?? ''] ?? 'busy';
}

const byReason: Readonly<Record<string, LocalCamWord | undefined>> = {
  notFound: 'missing',
  ended: 'missing',
  inUse: 'inUse',
  denied: 'denied',
  stalled: 'stalled',
  lanMode: 'off',
  originGuardOff: 'off',
};

/** Why there are no USB cameras at all; null when there can be. */
export function localCamServiceOff(status: LocalCamStatus | null): LocalCamOffReason | null {
  return status?.off ?? localCamOffReason(status?.diagnostics.service);
}

export function localCamOffReason(state: unknown): 'lanMode' | 'originGuardOff' | null {
  return state === 'lanMode' || state === 'originGuardOff' ? state : null;
}
