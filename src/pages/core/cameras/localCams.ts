// What the service tells of the USB cameras on this machine.
import { useCallback, useEffect, useState } from 'react';
import type {
  LocalCamDevices,
  LocalCamera,
  LocalCamOffReason,
  LocalCamStatus,
} from '#common/domain/bridge/video.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { getBridge } from '../bridge/getBridge.ts';

const STATUS_EVERY_MS = 2000;
const DEVICES_EVERY_MS = 15_000;

export type LocalCamWord =
  'off' | 'elsewhere' | 'missing' | 'unknown' | 'live' | 'opening' | 'stalled' | 'inUse' | 'denied' | 'busy';

/** Asked for again and again while enabled. `setStatus` shows the answer to something that was just done. */
export function useLocalCamStatus(enabled: boolean) {
  const [status, setStatus, refresh] = usePolled(enabled, STATUS_EVERY_MS, askStatus);
  return { status, setStatus, refresh };
}

export function useLocalCamDevices(enabled: boolean) {
  const [devices, , refresh] = usePolled<LocalCamDevices>(enabled, DEVICES_EVERY_MS, askDevices);
  return { devices, refresh };
}

const askStatus = () => getBridge().localCamStatus?.();
const askDevices = () => getBridge().localCamDevices?.();

function usePolled<T>(enabled: boolean, everyMs: number, ask: () => Promise<T | null> | undefined) {
  const [answer, setAnswer] = useState<T | null>(null);
  const [round, setRound] = useState(0);
  useEffect(() => {
    if (!enabled) return;
    let isOver = false;
    const look = () => {
      ask()?.then(
        (next) => !isOver && setAnswer((before) => keepSame(before, next)),
        // What was told last still stands.
        () => {},
      );
    };
    look();
    const timer = setInterval(look, everyMs);
    return () => {
      isOver = true;
      clearInterval(timer);
    };
  }, [enabled, everyMs, ask, round]);
  const refresh = useCallback(() => setRound((last) => last + 1), []);
  return [answer, setAnswer, refresh] as const;
}

/** How a driver's USB camera is. The service knows nothing of one that hangs on another machine. */
export function localCamWord(
  status: LocalCamStatus | null,
  custId: number,
  device: CamLink['local'],
  options: { off?: boolean; connected?: boolean | undefined } = {},
): LocalCamWord {
  if (status?.machine && device?.machine && device.machine !== status.machine) return 'elsewhere';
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
