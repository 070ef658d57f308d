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
}

const keys: Readonly<Record<string, string | undefined>> = {
  searching: 'control.cp.staleBanner.waiting',
  stale: 'control.cp.staleBanner.stale',
  reconnecting: 'control.cp.staleBanner.reconnecting',
};

export function useConnection(): Connection {
  const { lost } = useSocketState();
  const status = useTopic('session', ({ health }) => health?.status ?? null) ?? 'connected';
  const bannerKey = keys[status];
  return {
    lostLink: lost,
    frozen: bannerKey !== undefined,
    waitingForSim: status === 'searching',
    bannerKey: bannerKey ?? 'control.cp.staleBanner.stale',
  };
}
