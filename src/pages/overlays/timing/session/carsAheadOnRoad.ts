import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** The cars that would be ahead if this one were so many laps further back than it is. */
export function carsAheadOnRoad(
  cars: readonly StandingsCar[],
  car: StandingsCar,
  lapsBack = 0,
): readonly StandingsCar[] {
  const laps = lapsDriven(car) - lapsBack;
  return cars.filter(
    (other) => other.carIdx !== car.carIdx && isPlaced(other.position) && lapsDriven(other) > laps,
  );
}

function lapsDriven({ lapsCompleted, lap, lapDistPct }: StandingsCar): number {
  return (lapsCompleted >= 0 ? lapsCompleted : Math.max(0, lap - 1)) + lapDistPct;
}
