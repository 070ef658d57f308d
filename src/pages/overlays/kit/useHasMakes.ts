import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useFirstCarLogo } from '../../core/cars/carLogo.ts';
import { carMakeFromPath } from '../../core/drivers/names.ts';

/** Whether `CarMfrLogo` has anything to show for one of the cars: a column of makes would stand empty otherwise. */
export function useHasMakes(cars: readonly StandingsCar[]): boolean {
  const isNamed = cars.some((car) => carMakeFromPath(car.carPath));
  const logo = useFirstCarLogo(isNamed ? [] : cars.map((car) => car.carId));
  return isNamed || logo !== null;
}
