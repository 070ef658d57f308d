import type { SimCar } from '../domain/live/simState.ts';

type Named = Pick<SimCar, 'carIdx' | 'custId' | 'carNumber' | 'driverName'>;

/**
 * The record with its driver and his car as they are called now: another league may do so otherwise. Whoever has taken
 * the wheel since is somebody else. The same object when nothing has changed.
 */
export function calledNow<T extends Partial<Named>>(record: T, cars: readonly Named[]): T {
  const { carIdx, custId = 0 } = record;
  const car = custId > 0 && cars.find((one) => one.carIdx === carIdx && one.custId === custId);
  if (!car || (car.driverName === record.driverName && car.carNumber === record.carNumber)) return record;
  const { driverName, carNumber } = car;
  return { ...record, driverName, carNumber };
}
