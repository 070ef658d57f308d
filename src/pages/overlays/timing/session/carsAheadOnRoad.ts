import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** The cars that would be ahead if this one were so many laps further back than it is. */
export function carsAheadOnRoad(
  cars: readonly StandingsCar[],
  car: StandingsCar,
  lapsBack = 0,
  wayOf: (car: StandingsCar) => number = lapsDriven,
): readonly StandingsCar[] {
  const way = wayOf(car) - lapsBack;
  return cars.filter(
    (other) => other.carIdx !== car.carIdx && isPlaced(other.position) && wayOf(other) > way,
  );
}

/** `midLap`: laps completed as counted in the middle of a lap. Near the line the count can be a moment early or late. */
export function lapsDriven({ lapsCompleted, lap, lapDistPct }: StandingsCar, midLap?: number | null): number {
  const counted = lapsCompleted >= 0 ? lapsCompleted : Math.max(0, lap - 1);
  const sure =
    typeof midLap === 'number' && !isMidLap(lapDistPct) ? midLap + (lapDistPct < 0.5 ? 1 : 0) : counted;
  return (Math.abs(sure - counted) > 1 ? counted : sure) + lapDistPct;
}

export function isMidLap(lapDistPct: number): boolean {
  return lapDistPct > 0.25 && lapDistPct < 0.75;
}
