// One leader lap that everything counted by laps agrees on: raw readings jump, fall back and run ahead.
import type { SimCar } from '#common/domain/live/simState.ts';
import { isLapFraction } from '#common/race/lapStep.ts';
import { LAP_HOLD_SEC, MIN_LAP_SEC, PACK_PROXIMITY } from './constants.ts';

/** A reading that waits to be believed. */
interface HeldLap {
  lap: number;
  since: number;
}

export interface LeaderLapGateState {
  sessionKey: string;
  lap: number | null;
  /** Session time at which the raw reading last confirmed `lap`. */
  at: number;
  /** A reading below `lap`. */
  pending: HeldLap | null;
  /** A reading above `lap`. */
  ahead: HeldLap | null;
}

export interface LeaderLapGateInput {
  sessionKey: string;
  raw: number | null;
  sessionTime: number;
  raceOver: boolean;
  leaderPackLaps: number | null;
  anyInWorld: boolean;
}

export interface LeaderLapReading {
  state: LeaderLapGateState;
  leaderLap: number | null;
  /** The lap jumped: count nothing from the one before. */
  discontinuity: boolean;
}

/** The highest lap count among the cars that run with the leader; null while the leader has no lap data. */
export function leaderPackLaps(cars: readonly SimCar[], leader: SimCar | null | undefined): number | null {
  if (!leader || !(leader.lapsCompleted >= 0) || !isLapFraction(leader.lapDistPct)) return null;
  const progress = leader.lapsCompleted + leader.lapDistPct;
  let laps = leader.lapsCompleted;
  for (const { lapsCompleted, lapDistPct } of cars) {
    const isNear = isLapFraction(lapDistPct) && lapsCompleted + lapDistPct - progress <= PACK_PROXIMITY;
    if (lapsCompleted > laps && isNear) laps = lapsCompleted;
  }
  return laps;
}

export function stepLeaderLapGate(
  previous: LeaderLapGateState | undefined,
  input: LeaderLapGateInput,
): LeaderLapReading {
  const { sessionKey, raw, sessionTime: now, raceOver } = input;
  const state =
    previous?.sessionKey === sessionKey
      ? previous
      : { sessionKey, lap: null, at: now, pending: null, ahead: null };
  const { lap } = state;
  const keep = (waiting: Pick<LeaderLapGateState, 'pending' | 'ahead'>): LeaderLapReading => {
    const isSame = waiting.pending === state.pending && waiting.ahead === state.ahead;
    return { state: isSame ? state : { ...state, ...waiting }, leaderLap: lap, discontinuity: false };
  };
  const accept = (leaderLap: number, discontinuity: boolean): LeaderLapReading => ({
    state: { sessionKey, lap: leaderLap, at: now, pending: null, ahead: null },
    leaderLap,
    discontinuity,
  });

  if (raw === null || !Number.isFinite(raw)) return keep(state);
  if (lap === null) return accept(raw, false);
  if (raw === lap) {
    const isConfirmed = state.at === now && !state.pending && !state.ahead;
    return isConfirmed ? keep(state) : accept(lap, false);
  }
  if (raw > lap) {
    const isPlausible = raw - lap <= Math.floor(Math.max(0, now - state.at) / MIN_LAP_SEC) + 1;
    if (raceOver && !isPlausible) return keep({ pending: null, ahead: null });
    if (!raceOver && isAheadOfPack(raw, input.leaderPackLaps)) {
      const ahead = state.ahead ?? { lap: raw, since: now };
      if (now - ahead.since < LAP_HOLD_SEC) return keep({ pending: null, ahead });
    }
    return accept(raw, !isPlausible);
  }
  if (raceOver || !input.anyInWorld) return keep({ pending: null, ahead: null });
  const pending = state.pending ?? { lap: raw, since: now };
  return now - pending.since >= LAP_HOLD_SEC ? accept(raw, true) : keep({ pending, ahead: null });
}

/** The session counts a lap that no car at the front has completed yet. */
function isAheadOfPack(raw: number, packLaps: number | null): boolean {
  return packLaps !== null && packLaps < raw;
}
