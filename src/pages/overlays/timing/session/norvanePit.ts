// What the Norvane pit card reckons with.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

type Cars = readonly StandingsCar[];

/** What the others have needed for the lane: the median; null while nobody has stopped. */
export function typicalLaneSec(cars: Cars, carIdx: number): number | null {
  const times = cars
    .flatMap((car) =>
      car.carIdx !== carIdx && (car.lastPitLaneSec ?? 0) > 0 ? [car.lastPitLaneSec ?? 0] : [],
    )
    .sort((a, b) => a - b);
  const middle = times.slice(Math.floor((times.length - 1) / 2), Math.floor(times.length / 2) + 1);
  return middle.length > 0 ? middle.reduce((sum, sec) => sum + sec, 0) / middle.length : null;
}

/**
 * The place in which a car in the lane will come out when each one there needs the usual time; null without a lap time
 * to go by, or when nobody saw it come in.
 */
export function rejoinPosition(cars: Cars, car: StandingsCar, typicalSec: number): number | null {
  const pace = cars.find(({ position }) => position === 1)?.lastLapTimeSec ?? car.lastLapTimeSec;
  if (!pace || pace <= 0 || car.pitTimeSec === null) return null;
  const lapsToLose = ({ onPitRoad, pitTimeSec }: StandingsCar) =>
    onPitRoad && pitTimeSec !== null ? Math.max(0, typicalSec - pitTimeSec) / pace : 0;
  const wayOf = (one: StandingsCar) => lapsDriven(one) - lapsToLose(one);
  return cars.filter((other) => isPlaced(other.position) && wayOf(other) > wayOf(car)).length + 1;
}

/** Not every simulator counts the first lap. */
function lapsDriven({ lapsCompleted, lap, lapDistPct }: StandingsCar): number {
  return (lapsCompleted >= 0 ? lapsCompleted : Math.max(0, lap - 1)) + lapDistPct;
}
