import type { SimCar } from '#common/domain/live/simState.ts';
import { unknownCar } from '#common/domain/live/unknownCar.ts';

/** A car on the track whose place is one above its index. */
export function simCar(carIdx: number, patch: Partial<SimCar> = {}): SimCar {
  return {
    ...unknownCar,
    carIdx,
    carNumber: String(carIdx + 1),
    driverName: `Driver ${carIdx + 1}`,
    custId: 100 + carIdx,
    classPosition: carIdx + 1,
    position: carIdx + 1,
    lap: (patch.lapsCompleted ?? 0) + 1,
    lapsCompleted: 0,
    lapDistPct: 0,
    speedKph: 200,
    trackLoc: 'on-track',
    ...patch,
  };
}
