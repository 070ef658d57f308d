import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { leaderLap } from '#common/race/laps.ts';
import { scheduledLapsTotal } from '../race/lapDisplay.ts';

type LapCounts = Pick<SessionPayload, 'sessionLapsTotal' | 'sessionLapsRemaining' | 'sessionLapsScheduled'>;

/** For "lap 12 of 40"; what isn't known is null. */
export function ferroLapOf(
  { sessionLapsTotal, sessionLapsRemaining, sessionLapsScheduled }: LapCounts,
  cars: readonly StandingsCar[],
): { lap: number | null; of: number | null } {
  const of = scheduledLapsTotal(sessionLapsScheduled, sessionLapsTotal);
  const lap = leaderLap(sessionLapsTotal, sessionLapsRemaining, leadingCar(cars)?.lap);
  return { lap: lap !== null && of !== null ? Math.min(lap, of) : lap, of };
}

/** Null while nobody has a place. */
export function leadingCar(cars: readonly StandingsCar[]): StandingsCar | null {
  return cars
    .filter(({ position }) => position > 0)
    .reduce<StandingsCar | null>(
      (first, car) => (first && first.position <= car.position ? first : car),
      null,
    );
}
