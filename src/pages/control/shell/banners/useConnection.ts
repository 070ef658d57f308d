import type { RuntimeHealth, SessionPayload } from '#common/domain/live/payloads.ts';
import { isCooldown } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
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
  /** What the operator can do about it, where the banner doesn't say it. */
  readonly fixKey?: string;
  /** The machine whose race is shown here, while it is away. */
  readonly sender?: string;
}

/** Of the simulator, in the words of its pill and its banner. */
export function simulatorStatus(health: RuntimeHealth | null): string | null {
  return health?.refused ? 'refused' : (health?.status ?? null);
}

const GONE = 'control.cp.staleBanner.gone';
const STALE = 'control.cp.staleBanner.stale';
const RECONNECTING = 'control.cp.staleBanner.reconnecting';
const AWAY = 'control.cp.staleBanner.away';

const keys: Readonly<Record<string, string | undefined>> = {
  searching: 'control.cp.staleBanner.waiting',
  refused: 'control.cp.staleBanner.refused',
  stale: STALE,
  reconnecting: RECONNECTING,
};

/** Viewers see a race that should go on. */
function shouldGoOn(session: SessionPayload): boolean {
  return sessionKey(session) !== null && !isCooldown(session.racePhase);
}

/** After minutes without news the last race is taken off the air. */
const hasRace = (session: SessionPayload) => sessionKey(session) !== null;

export function useConnection(): Connection {
  const { lost } = useSocketState();
  const underWay = useTopic('session', shouldGoOn) ?? false;
  const isEmpty = !(useTopic('session', hasRace) ?? true);
  const status = useTopic('session', ({ health }) => simulatorStatus(health)) ?? 'connected';
  const link = useDataLink();
  if (link && link.state !== 'connected') {
    return {
      lostLink: lost,
      frozen: true,
      waitingForSim: false,
      bannerKey: isEmpty ? `${AWAY}.empty` : AWAY,
      // It has answered, but sharing that was ended and begun again has another code.
      fixKey: link.refused ? `${AWAY}.newCode` : `${AWAY}.fix`,
      sender: link.senderName,
    };
  }
  const isGone = status === 'searching' && underWay;
  const bannerKey = isGone ? GONE : keys[status];
  const standsStill = bannerKey === STALE || bannerKey === RECONNECTING;
  return {
    lostLink: lost,
    frozen: bannerKey !== undefined,
    waitingForSim: status === 'searching' && !isGone,
    bannerKey: isEmpty && standsStill ? `${bannerKey}.empty` : (bannerKey ?? STALE),
    ...((bannerKey === GONE || bannerKey === STALE) && { fixKey: `${bannerKey}.fix` }),
  };
}
