import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { raceLap } from '../../../logic/race/lapDisplay.ts';

export interface LapClock {
  /** Null in a race without a distance. */
  lap: number | null;
  laps: number | null;
  /** Time left. */
  clock: string | null;
}

/** `leadersLap`: the lap that the leader is on. */
export function lapClock(session: SessionPayload, leadersLap: number | null): LapClock {
  const { sessionLapsTotal: lapsTotal, sessionTimeRemainingSec } = session;
  const { lap, total } = raceLap(session, leadersLap);
  return {
    lap: lapsTotal === null ? null : lap,
    laps: total,
    clock: sessionTimeRemainingSec === null ? null : clockText(sessionTimeRemainingSec) || null,
  };
}
