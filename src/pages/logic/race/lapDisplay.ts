import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { isNonRace } from '#common/race/raceStates.ts';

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

/** The distance of a race that is over or ending; null before and outside races. */
export function finishedRaceLaps(
  session: Pick<SessionPayload, 'sessionKind' | 'racePhase' | 'sessionLapsTotal' | 'sessionLapsRemaining'>,
  cars: readonly Pick<StandingsCar, 'lapsCompleted'>[],
): number | null {
  const { racePhase, sessionLapsTotal: total, sessionLapsRemaining: remaining } = session;
  const isEnding = racePhase === 'checkered' || racePhase === 'cooldown';
  if (!isEnding || isNonRace(session.sessionKind) || total === null) return null;
  if (remaining !== null && remaining >= 0 && remaining <= 1 && total > 0) return total;
  const most = Math.max(0, ...cars.map((car) => car.lapsCompleted));
  return most > 0 ? Math.min(most, total) : null;
}
