import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { leaderLap } from '#common/race/laps.ts';
import { lapOfTotal, raceDistanceOf } from '../../../logic/race/lapDisplay.ts';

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
  const lap = leaderLap(lapsTotal, session.sessionLapsRemaining, leadersLap);
  const shown = lapOfTotal(lap ?? 0, raceDistanceOf(session));
  return {
    lap: lapsTotal === null || lap === null ? null : shown.lap,
    laps: shown.total,
    clock: sessionTimeRemainingSec === null ? null : clockText(sessionTimeRemainingSec) || null,
  };
}
