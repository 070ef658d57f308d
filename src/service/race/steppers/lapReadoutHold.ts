// Shows the leader's new lap from the moment it crosses the line, while the session's count still lags.
import type { SimCar } from '#common/domain/live/simState.ts';
import { isLapFraction } from '#common/race/lapStep.ts';
import { LAP_HOLD_SEC, MIN_LAP_SEC } from './constants.ts';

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
