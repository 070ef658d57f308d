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

/** The place in which the car will come out when it stays so much longer; null without a lap time to go by. */
export function rejoinPosition(cars: Cars, car: StandingsCar, remainingSec: number): number | null {
  const pace = cars.find(({ position }) => position === 1)?.lastLapTimeSec ?? car.lastLapTimeSec;
  if (!pace || pace <= 0) return null;
  const rejoinsAt = lapsDriven(car) - Math.max(0, remainingSec) / pace;
  const ahead = cars.filter(
    (other) => other.carIdx !== car.carIdx && isPlaced(other.position) && lapsDriven(other) > rejoinsAt,
  );
  return ahead.length + 1;
}

function lapsDriven({ lapsCompleted, lap, lapDistPct }: StandingsCar): number {
  return (lapsCompleted >= 0 ? lapsCompleted : Math.max(0, lap - 1)) + lapDistPct;
}
