/*
 * Joins the cameras set in the scene with what the bridge reports of this machine, and keeps the
 * drivers whose local camera is off, missing or in use where these viewers can't see it. The
 * bridge is asked in steps: for the status only if a local camera is set, for the devices only if
 * one of those is on.
 */
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import { isCameraOn } from '#common/domain/scene/cameras/link.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import {
  isCamConnected,
  localCamWord,
  useLocalCamDevices,
  useLocalCamStatus,
} from '../../core/cameras/localCams.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { hasOutput } from '../monitor/obsSources.ts';

const absent: ReadonlySet<string> = new Set(['off', 'missing']);

/** The drivers whose USB camera can't show here, by customer id and joined by commas; empty while nobody knows. */
export function useAbsentCams(): string {
  const cams = useSceneValue(({ driverCams }) => driverCams) ?? noCams;
  const local = Object.entries(cams).filter(([, link]) => link.source === 'local' && link.local);
  const isAsked = local.length > 0 && getBridge().localCamStatus !== undefined;
  const { status } = useLocalCamStatus(isAsked);
  const isLinked = useLinked();
  // An unknown session counts as one without viewers.
  const hasViewers = useTopic('session', hasOutput) ?? false;
  // Linked machines show each their own. Viewers of this one wait for those of the other in vain.
  const isSeenThere = isLinked && !hasViewers;
  const isHere =
    status !== null && local.some(([, { local: device }]) => device && isCameraOn(status, device));
  const { devices } = useLocalCamDevices(isAsked && isHere);
  // This return has to stay below the hooks, or their order would change between renders.
  if (!isAsked || !status) return '';
  return local
    .filter(([custId, { local: device }]) => {
      const connected = isCamConnected(devices, device);
      const word = localCamWord(status, Number(custId), device, { connected });
      // 'elsewhere' depends on the link: on a linked machine without viewers the driver is left
      // out, but with viewers, or with no link, the driver is listed.
      return absent.has(word) || (word === 'elsewhere' && !isSeenThere);
    })
    .map(([custId]) => custId)
    .join();
}

const noCams: DriverCams = {};

/**
 * Linked means either end: data comes in over the link, or this machine is sending. `useDataLink`
 * stands first so that `||` can't skip the hook.
 */
function useLinked(): boolean {
  const { dataLinkSenderStatus, onDataLinkSenderStatus } = getBridge();
  const [sending] = useBridgeStatus(dataLinkSenderStatus, onDataLinkSenderStatus);
  return useDataLink() !== null || sending?.active === true;
}
