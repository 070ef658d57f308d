import type { RuntimeHealth } from '#common/domain/live/payloads.ts';
import { useDataLink } from '../../../core/bridge/useDataLink.ts';
import { useSocketState } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

export interface Connection {
  /** The service can't be reached. */
  readonly lostLink: boolean;
  /** What viewers see stands still. */
  readonly frozen: boolean;
  /** No simulator runs, so nothing could move. */
  readonly waitingForSim: boolean;
  /** The text that says which of these it is. */
  readonly bannerKey: string;
  /** The machine whose race is shown here, while it is away. */
  readonly sender?: string;
}

/** Of the simulator, in the words of its pill and its banner. */
export function simulatorStatus(health: RuntimeHealth | null): string | null {
  return health?.refused ? 'refused' : (health?.status ?? null);
}

const keys: Readonly<Record<string, string | undefined>> = {
  searching: 'control.cp.staleBanner.waiting',
  refused: 'control.cp.staleBanner.refused',
  stale: 'control.cp.staleBanner.stale',
  reconnecting: 'control.cp.staleBanner.reconnecting',
};

export function useConnection(): Connection {
  const { lost } = useSocketState();
  const status = useTopic('session', ({ health }) => simulatorStatus(health)) ?? 'connected';
  const link = useDataLink();
  if (link && link.state !== 'connected') {
    return {
      lostLink: lost,
      frozen: true,
      waitingForSim: false,
      bannerKey: 'control.cp.staleBanner.away',
      sender: link.senderName,
    };
  }
  const bannerKey = keys[status];
  return {
    lostLink: lost,
    frozen: bannerKey !== undefined,
    waitingForSim: status === 'searching',
    bannerKey: bannerKey ?? 'control.cp.staleBanner.stale',
  };
}
