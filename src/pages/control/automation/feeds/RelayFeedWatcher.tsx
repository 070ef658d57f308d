import { useEffect } from 'react';
import type { RelayBridge, RelayStatus } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useIncidentLog } from '../../incidents/incidentTimeline.ts';
import { readDirectorNarration } from '../directorPause.ts';
import { relayIncidents } from './toRelayIncident.ts';

const NARRATION_MS = 1000;

/** Tells the guests of the relay room of incidents and of the automatic director. Shows nothing. */
export function RelayFeedWatcher() {
  const bridge = getBridge();
  const [status] = useBridgeStatus<RelayStatus>(bridge.relayGetStatus, bridge.onRelayStatus);
  const isOpen = status?.state === 'open';
  // What the room was told is gone once it has closed.
  return isOpen && <Feeds />;
}

function Feeds() {
  useRelayIncidentLog();
  useRelayNarration();
  return null;
}

function useRelayIncidentLog(): void {
  const { rows } = useIncidentLog();
  useEffect(() => {
    tell('relaySetIncidentLog', relayIncidents(rows));
  }, [rows]);
}

function useRelayNarration(): void {
  useEffect(() => {
    // Only read, but nobody sends what nobody wants.
    const leave = getOverlayHubClient().on('desk', () => {});
    let last = '';
    const send = () => {
      const narration = readDirectorNarration();
      const text = JSON.stringify(narration);
      if (text !== last) tell('relaySetAutoDirectorNarration', narration);
      last = text;
    };
    send();
    const timer = setInterval(send, NARRATION_MS);
    return () => {
      clearInterval(timer);
      leave();
    };
  }, []);
}

/** The next change brings what a lost call would have said. */
function tell<K extends 'relaySetIncidentLog' | 'relaySetAutoDirectorNarration'>(
  operation: K,
  ...args: Parameters<RelayBridge[K]>
): void {
  const call = getBridge()[operation] as ((...given: typeof args) => Promise<void>) | undefined;
  call?.(...args).catch(() => {});
}
