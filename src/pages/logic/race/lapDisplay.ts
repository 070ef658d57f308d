import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { type LapCount, leaderLap } from '#common/race/laps.ts';
import { isBeforeStart, isFlagOut, isNonRace } from '#common/race/raceStates.ts';

type Laps = number | null | undefined;

/** The lap of a line such as "12 / 40": never beyond the distance, whatever the counters say after the flag. */
export function lapForDisplay(
  lap: number,
  race: { afterFlag: boolean; lapsTotal: Laps; raceDistanceCompleted: Laps },
): number {
  if (race.afterFlag && race.raceDistanceCompleted) return race.raceDistanceCompleted;
  return race.lapsTotal ? Math.min(lap, race.lapsTotal) : lap;
}

/** The total of such a line: as scheduled, even when the race runs longer; null without one. */
export function scheduledLapsTotal(scheduled: Laps, total: Laps): number | null {
  return [scheduled, total].find((laps) => laps && laps > 0) ?? null;
}

/**
 * How long the race is; nothing in practice and qualifying, whose own length it isn't. Of a timed race only the time that
 * is left is known, so it tells the length until the start.
 */
export function raceLength(
  session: Pick<
    SessionPayload,
    'sessionKind' | 'racePhase' | 'sessionLapsScheduled' | 'sessionLapsTotal' | 'sessionTimeRemainingSec'
  > &
    EndedBy,
): { laps: number | null; sec: number | null } {
  if (isNonRace(session.sessionKind)) return { laps: null, sec: null };
  const isByClock = session.countdownBinding === 'time';
  return {
    laps: isByClock ? null : scheduledLapsTotal(session.sessionLapsScheduled, session.sessionLapsTotal),
    sec: isBeforeStart(session.sessionKind, session.racePhase) ? session.sessionTimeRemainingSec : null,
  };
}

export interface RaceDistance {
  /** The flag is out. */
  afterFlag: boolean;
  lapsTotal: Laps;
  lapsScheduled: Laps;
  raceDistanceCompleted: Laps;
}

/** Both numbers of "12 / 40". Overtime stays at "40 / 40", until the flag tells how far the race went. */
export function lapOfTotal(lap: number, race: RaceDistance): { lap: number; total: number | null } {
  const total = scheduledLapsTotal(race.lapsScheduled, race.lapsTotal);
  const shown = lapForDisplay(lap, { ...race, lapsTotal: total });
  return { lap: shown, total: total && Math.max(total, shown) };
}

export type LapCounts = LapCount &
  Pick<SessionPayload, 'racePhase' | 'sessionLapsScheduled' | 'raceDistanceCompleted'> &
  EndedBy;

/** Absent: by its laps, where it has a number of them. */
interface EndedBy {
  readonly countdownBinding?: SessionPayload['countdownBinding'] | undefined;
}

/** What a page follows to tell the lap of the race. */
export function lapCountsOf(session: LapCounts): LapCounts {
  const { racePhase, sessionLapsTotal, sessionLapsRemaining, liveLap } = session;
  const { sessionLapsScheduled, raceDistanceCompleted, countdownBinding } = session;
  return {
    racePhase,
    sessionLapsTotal,
    sessionLapsRemaining,
    ...(liveLap !== undefined && { liveLap }),
    sessionLapsScheduled,
    raceDistanceCompleted,
    countdownBinding,
  };
}

/** The same for the race as it stands. Null for what isn't known. */
export function raceLap(session: LapCounts, leadersLap: Laps): { lap: number | null; total: number | null } {
  const lap = leaderLap(session, leadersLap);
  const shown = lapOfTotal(lap ?? 0, raceDistanceOf(session));
  return { lap: lap === null ? null : shown.lap, total: shown.total };
}

/** A race of 45 minutes, but at most 100 laps, is no race over 100 laps. */
export function raceDistanceOf(
  session: Pick<
    SessionPayload,
    'racePhase' | 'sessionLapsTotal' | 'sessionLapsScheduled' | 'raceDistanceCompleted'
  > &
    EndedBy,
): RaceDistance {
  const { racePhase, sessionLapsTotal, sessionLapsScheduled, raceDistanceCompleted } = session;
  const isByClock = session.countdownBinding === 'time';
  return {
    afterFlag: isFlagOut(racePhase),
    lapsTotal: isByClock ? null : sessionLapsTotal,
    lapsScheduled: isByClock ? null : sessionLapsScheduled,
    raceDistanceCompleted,
  };
}

/** The distance of a race that is over or ending; null before and outside races. */
export function finishedRaceLaps(
  session: Pick<SessionPayload, 'sessionKind' | 'racePhase' | 'sessionLapsTotal' | 'sessionLapsRemaining'>,
  cars: readonly Pick<StandingsCar, 'lapsCompleted'>[],
): number | null {
  const { racePhase, sessionLapsTotal: total, sessionLapsRemaining: remaining } = session;
  const isEnding = isFlagOut(racePhase);
  if (!isEnding || isNonRace(session.sessionKind) || total === null) return null;
  if (remaining !== null && remaining >= 0 && remaining <= 1 && total > 0) return total;
  const most = Math.max(0, ...cars.map((car) => car.lapsCompleted));
  return most > 0 ? Math.min(most, total) : null;
}
