// One leader lap that everything counted by laps agrees on: raw readings jump, fall back and run ahead.
import type { SimCar } from '../../../common/domain/live/simState.ts';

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
  pending: HeldLap | null;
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

/** The highest lap count among the cars that run with the leader. */
export function leaderPackLaps(cars: readonly SimCar[], leader: SimCar | null | undefined): number | null {
  return cars.length > 0 && leader ? leader.lapsCompleted : null;
}

export function stepLeaderLapGate(
  _previous: LeaderLapGateState | undefined,
  { sessionKey, sessionTime }: LeaderLapGateInput,
): LeaderLapReading {
  const state = { sessionKey, lap: null, at: sessionTime, pending: null, ahead: null };
  return { state, leaderLap: null, discontinuity: false };
}

export interface LapReadoutHoldState {
  sessionKey: string;
  carIdx: number | null;
  pct: number | null;
  /** Null while nothing is held. */
  lap: number | null;
  since: number;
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

export function stepLapReadoutHold(
  _previous: LapReadoutHoldState | undefined,
  { sessionKey, sessionTime }: LapReadoutHoldInput,
): LapReadoutHoldState {
  return { sessionKey, carIdx: null, pct: null, lap: null, since: sessionTime };
}
