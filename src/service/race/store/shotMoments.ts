// Finds the moments of a race that are worth a picture: the grid, the chequered flag, the winner.
import type { SimFlag, StartLight } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';

export type ShotMoment = 'grid' | 'chequered' | 'winner';

export interface ShotMomentState {
  sessionKey: string | null;
  /** Taken in this session, or past when it was first seen. */
  done: readonly ShotMoment[];
  prevStartLight: StartLight | null;
  prevFlag: SimFlag | null;
  /** Session time. */
  winnerSeenAt: number | null;
}

/** The camera may take this long to find the winner; then the picture is taken without him. */
const WINNER_WAIT_SEC = 8;
/** The chequered flag comes with the winner, and the simulator takes one picture at a time. */
const AFTER_FLAG_SEC = 2;

export const firstShotMoments: ShotMomentState = {
  sessionKey: null,
  done: [],
  prevStartLight: null,
  prevFlag: null,
  winnerSeenAt: null,
};

/** The moments that have just come. */
export function detectShotMoments(
  previous: ShotMomentState,
  state: SimState,
): { state: ShotMomentState; moments: ShotMoment[] } {
  const { startLight, flag, sessionTime, focusedCarIdx } = state;
  const sessionKey = historySessionKey(state);
  const isNewSession = sessionKey !== previous.sessionKey;
  const { done, prevStartLight, prevFlag, ...before } = isNewSession ? firstShotMoments : previous;

  const isRace = state.sessionKind === 'race';
  const winner = isRace
    ? state.cars.find((car) => car.position === 1 && car.finish?.status === 'finished')
    : undefined;
  const winnerSeenAt = before.winnerSeenAt ?? (winner ? sessionTime : null);
  const isLit = startLight === 'ready' || startLight === 'set';
  const isChequered = flag === 'checkered';
  const winnerSeenSec = winnerSeenAt === null ? 0 : sessionTime - winnerSeenAt;
  const isInPicture = winner?.carIdx === focusedCarIdx && winnerSeenSec >= AFTER_FLAG_SEC;

  const came: Record<ShotMoment, boolean> = isNewSession
    ? { grid: isLit || startLight === 'go', chequered: isChequered, winner: winner !== undefined }
    : {
        grid: isRace && isLit && prevStartLight === 'none',
        chequered: isRace && isChequered && prevFlag !== 'checkered',
        winner: winner !== undefined && (isInPicture || winnerSeenSec >= WINNER_WAIT_SEC),
      };
  const order = ['grid', 'chequered', 'winner'] as const;
  const moments = order.filter((moment) => came[moment] && !done.includes(moment));
  return {
    state: {
      sessionKey,
      done: [...done, ...moments],
      prevStartLight: startLight,
      prevFlag: flag,
      winnerSeenAt,
    },
    moments: isNewSession ? [] : moments,
  };
}
