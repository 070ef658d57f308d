// What the show-caller reads of a car in one frame.
import type { SimCar } from '#common/domain/live/simState.ts';

export interface CarSample {
  carIdx: number;
  /** The driver in this car. */
  key: string;
  custId: number;
  classId: number;
  pct: number;
  inWorld: boolean;
  /** Pit road and stall. */
  onPitRoad: boolean;
  inPitStall: boolean;
  approachingPits: boolean;
  onTrack: boolean;
  /** Completed laps. */
  laps: number | null;
  /** Its laps count for nothing. */
  isDisqualified: boolean;
  /** The driver's best lap by the simulator. */
  simBest: number | null;
  lastLap: { sec: number; isStruck: boolean } | null;
  /** The simulator says nothing of its laps. */
  areLapsUntold: boolean;
  /** A lap that the car can be measured by: its own best, else its class's. */
  refLap: number | null;
}

export function readCars(cars: readonly SimCar[]): CarSample[] {
  const classBest = new Map<number, number>();
  for (const { classId, bestLapTimeSec } of cars) {
    const best = lapTime(bestLapTimeSec);
    if (best !== null) classBest.set(classId, Math.min(best, classBest.get(classId) ?? best));
  }
  return cars.map((car) => {
    const { carIdx, custId, classId, trackLoc, lapsCompleted } = car;
    const inWorld = trackLoc !== 'not-in-world';
    const inPitStall = trackLoc === 'in-pit-stall';
    const approachingPits = trackLoc === 'approaching-pits';
    const onPitRoad = car.onPitRoad || inPitStall;
    const simBest = lapTime(car.bestLapTimeSec);
    const lastSec = lapTime(car.lastLapTimeSec);
    return {
      carIdx,
      custId,
      classId,
      inWorld,
      inPitStall,
      approachingPits,
      onPitRoad,
      simBest,
      isDisqualified: car.carFlag === 'dsq',
      lastLap: lastSec === null ? null : { sec: lastSec, isStruck: car.lastLapDeleted === true },
      areLapsUntold: car.lapTimesUntold === true,
      key: `${carIdx}:${custId}`,
      pct: car.lapDistPct,
      onTrack: inWorld && !onPitRoad && !approachingPits,
      laps: lapsCompleted >= 0 ? lapsCompleted : null,
      refLap: simBest ?? classBest.get(classId) ?? null,
    };
  });
}

function lapTime(sec: number | null): number | null {
  return sec !== null && Number.isFinite(sec) && sec > 0 ? sec : null;
}
