import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { leaderLap } from '#common/race/laps.ts';
import { lapForDisplay, scheduledLapsTotal } from '../../../logic/race/lapDisplay.ts';

export interface LapClock {
  /** Null in a race without a distance. */
  lap: number | null;
  laps: number | null;
  /** Time left. */
  clock: string | null;
}

/** `leadersLap`: the lap that the leader is on. */
export function lapClock(session: SessionPayload, leadersLap: number | null): LapClock {
  const { sessionLapsTotal: lapsTotal, racePhase, raceDistanceCompleted, sessionTimeRemainingSec } = session;
  const lap = leaderLap(lapsTotal, session.sessionLapsRemaining, leadersLap);
  const afterFlag = racePhase === 'checkered' || racePhase === 'cooldown';
  return {
    lap:
      lapsTotal === null || lap === null
        ? null
        : lapForDisplay(lap, { afterFlag, lapsTotal, raceDistanceCompleted }),
    laps: scheduledLapsTotal(session.sessionLapsScheduled, lapsTotal),
    clock: sessionTimeRemainingSec === null ? null : clockText(sessionTimeRemainingSec) || null,
  };
}
