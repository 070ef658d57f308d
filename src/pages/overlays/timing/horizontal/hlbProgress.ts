/*
 * Picks the one message that tells how far a session has come. The checks run from the most
 * specific to the last resort: final lap, finished laps, laps left, clock, lap of the leader.
 * Their order is the rule, as several can apply at once.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapOfTotal, raceDistanceOf, scheduledLapsTotal } from '../../../logic/race/lapDisplay.ts';

type Session = Pick<
  SessionPayload,
  | 'sessionKind'
  | 'racePhase'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionLapsScheduled'
  | 'sessionTimeRemainingSec'
  | 'raceDistanceCompleted'
>;

export interface HlbProgress {
  label: string;
  value: string;
}

/**
 * How far the session has come, for the cap of the strip; null while it can't be told.
 * `finishedLaps`: see `finishedRaceLaps`. `lapsToGoFrom`: from here on the last laps are counted down.
 */
export function hlbProgress(
  session: Session,
  leaderLap: number | null,
  lapsToGoFrom: number,
  t: Translate,
  finishedLaps: number | null,
  finalLap: boolean,
): HlbProgress | null {
  const { sessionLapsTotal: lapsTotal, sessionLapsRemaining: left } = session;
  const isRace = session.sessionKind === 'race';
  const total = scheduledLapsTotal(session.sessionLapsScheduled, lapsTotal);
  // Without a known distance the lap stands alone, as 7 instead of 7/40.
  const lapText = (lap: number): HlbProgress => {
    // Whether laps or the clock count has been decided before.
    const shown = lapOfTotal(lap, raceDistanceOf({ ...session, countdownBinding: null }));
    const value = shown.total === null ? String(shown.lap) : `${shown.lap}/${shown.total}`;
    return { label: t('overlay.hlb.lap'), value };
  };
  const final = { label: t('overlay.hlb.finalTop'), value: t('overlay.hlb.finalBottom') };

  // Comes before the count, so a white flag with 3 laps left still says final lap.
  if (isRace && finalLap) return final;
  if (isRace && finishedLaps !== null && total !== null) return lapText(finishedLaps);
  // Zero or unknown laps left fall through to the clock.
  if (isRace && left !== null && left > 0) {
    if (left === 1) return final;
    // With 40 laps and 29 left this is lap 40 - 29 + 1 = 12. With 5 left and a limit of 5 the
    // countdown takes over; a limit of 0 always counts down.
    if (lapsToGoFrom > 0 && left > lapsToGoFrom && total !== null)
      return lapText(lapsTotal === null ? 1 : Math.max(1, lapsTotal - left + 1));
    return { label: t('overlay.progress.lapsToGo'), value: String(left) };
  }
  const secLeft = session.sessionTimeRemainingSec;
  if (secLeft !== null && secLeft > 0) return { label: t('overlay.hlb.time'), value: clockText(secLeft) };
  // Outside races there is no such fallback.
  return isRace && leaderLap !== null && leaderLap > 0 ? lapText(leaderLap) : null;
}
