import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { isFlagOut, isNonRace, raceIsOver } from '#common/race/raceStates.ts';
import { type CountdownMode, countdownKind } from '../../../logic/race/countdown.ts';
import { raceLap } from '../../../logic/race/lapDisplay.ts';

export interface LapClock {
  /** Null while the session runs by the clock. */
  lap: number | null;
  laps: number | null;
  /** Time left. */
  clock: string | null;
  /** What has ended by the clock, which stands at 0:00 then. */
  over?: 'SESSION' | 'RACE' | undefined;
}

/**
 * `leadersLap`: the lap that the leader is on. A race of 45 minutes, but at most 100 laps, is on no lap "of 100"; outside
 * races everybody counts his own.
 */
export function lapClock(
  session: SessionPayload,
  leadersLap: number | null,
  mode: CountdownMode = 'auto',
  someFinished = false,
): LapClock {
  const { sessionLapsTotal, sessionTimeRemainingSec: sec } = session;
  const by = countdownKind({
    mode,
    binding: session.countdownBinding,
    hasTime: sec !== null,
    hasLaps: sessionLapsTotal !== null && !isNonRace(session.sessionKind),
    isTimed: session.isTimedSession,
  });
  const { lap, total } =
    by === 'laps' ? raceLap({ ...session, countdownBinding: by }, leadersLap) : { lap: null, total: null };
  const clock = sec === null ? null : clockText(sec) || null;
  return { lap, laps: total, clock, over: lap === null ? overOf(session, someFinished) : undefined };
}

function overOf(
  { sessionKind: kind, racePhase: phase }: SessionPayload,
  someFinished: boolean,
): LapClock['over'] {
  if (isNonRace(kind)) return isFlagOut(phase) ? 'SESSION' : undefined;
  return raceIsOver(kind, phase, 'none', someFinished) ? 'RACE' : undefined;
}
