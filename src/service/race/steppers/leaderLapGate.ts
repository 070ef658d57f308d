// One leader lap that everything counted by laps agrees on: raw readings jump, fall back and run ahead.
import type { SimCar } from '../../../common/domain/live/simState.ts';
import { isLapFraction } from '../derive/lapStep.ts';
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

export interface LapReadoutHoldState {
  sessionKey: string;
  carIdx: number | null;
  pct: number | null;
  /** The leader lap to show instead of the session's; null while nothing is held. */
  lap: number | null;
  since: number;
  gateLap: number | null;
  /** Session time at which the gate lap came to its present value. */
  gateLapSince: number;
}

export interface LapReadoutHoldInput {
  sessionKey: string;
  racing: boolean;
  gateLap: number | null;
  discontinuity: boolean;
  raw: number | null;
  leader: Pick<SimCar, 'carIdx' | 'lapDistPct'> | null;
  sessionTime: number;
  forwardHeld: boolean;
  anyInWorld: boolean;
}

/** Moves the lap readout on when the leader crosses the line, while the session's own count still lags. */
export function stepLapReadoutHold(
  previous: LapReadoutHoldState | undefined,
  input: LapReadoutHoldInput,
): LapReadoutHoldState {
  const { sessionKey, gateLap, raw, leader, sessionTime: now } = input;
  const before = previous?.sessionKey === sessionKey ? previous : null;
  const isSameLeader = before !== null && before.carIdx === leader?.carIdx;
  const pct = leader && isLapFraction(leader.lapDistPct) ? leader.lapDistPct : null;
  const reset: LapReadoutHoldState = {
    sessionKey,
    carIdx: leader?.carIdx ?? before?.carIdx ?? null,
    pct: pct ?? (isSameLeader || !leader ? (before?.pct ?? null) : null),
    lap: null,
    since: now,
    gateLap,
    gateLapSince: before?.gateLap === gateLap ? before.gateLapSince : now,
  };
  if (!input.racing || input.discontinuity || gateLap === null) return reset;

  const base = Math.max(0, gateLap);
  const held = before?.lap ?? null;
  let lap = Math.max(base, held ?? base);
  const moved = isSameLeader && pct !== null && before.pct !== null ? pct - before.pct : 0;
  const hasCrossed = moved < -0.5;
  if (held !== null && base <= held) {
    if (hasCrossed) lap += 1;
    else if (moved > 0.5) lap = Math.max(base, lap - 1);
  } else if (hasCrossed && (raw === null || isLagging(base, raw, now - reset.gateLapSince))) lap = base + 1;

  if (raw !== null && raw >= lap && !(input.forwardHeld && raw > lap)) return reset;
  const since = held !== null && input.anyInWorld && before ? before.since : now;
  if (raw !== null && now - since >= LAP_HOLD_SEC) return reset;
  return { ...reset, lap, since };
}

/** The count was due with this crossing. It isn't at the start of a race, nor when it moved on just before. */
function isLagging(lap: number, raw: number, lapAgeSec: number): boolean {
  return lap > 0 && raw === lap && lapAgeSec >= MIN_LAP_SEC;
}
