import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';

export interface SkippedCar {
  carNumber: string;
  driverName: string;
  reason: 'no-numeric-car-number' | 'duplicate-car-number';
}

/** Member ids have fewer digits. */
const FIRST_PLACEHOLDER = 900_000_000;
const MAX_DIGITS = 8;

/** Gives the computer's drivers ids made from their car numbers: without one a league can't tell them apart. */
export function checkCarNumbers(cars: readonly SimCar[]): { cars: SimCar[]; skipped: SkippedCar[] } {
  const taken = new Set(cars.map(({ custId }) => custId).filter((custId) => custId > 0));
  const skipped: SkippedCar[] = [];
  const kept = cars.flatMap((car): SimCar[] => {
    if (car.custId > 0 || !isPlaced(car.position)) return [car];
    const { carNumber, driverName } = car;
    const digits = carNumber.replace(/\D/g, '').slice(0, MAX_DIGITS);
    const custId = FIRST_PLACEHOLDER + Number(digits);
    if (digits && !taken.has(custId)) {
      taken.add(custId);
      return [{ ...car, custId }];
    }
    const reason = digits ? 'duplicate-car-number' : 'no-numeric-car-number';
    skipped.push({ carNumber, driverName, reason });
    return [];
  });
  return { cars: kept, skipped };
}
