// Which cars the automatic director may show.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector, CameraSelection } from '#common/domain/scene/autoDirector.ts';
import { isSelectionEmpty } from '#common/domain/scene/isSelectionEmpty.ts';
import { isInWorld } from './directorContext.ts';
import { matchesSelection } from './filterOverlayCars.ts';

export type SelectionScope = AutoDirector['selectionScope'];

/** The selected cars on the track; all of them while nothing is selected. */
export function scopedCars(
  cars: readonly StandingsCar[],
  selection: CameraSelection,
  includeClassLeaders = false,
): StandingsCar[] {
  // Decided by the selection alone, not by what it matches: when the chosen cars have all left the
  // world, the result is empty, not the whole field.
  const isAnyone = isSelectionEmpty(selection);
  return cars.filter(
    (car) => isInWorld(car) && (isAnyone || matchesSelection(car, selection, includeClassLeaders)),
  );
}

export function eligibleCars(
  cars: readonly StandingsCar[],
  selection: CameraSelection,
  scope: SelectionScope,
  includeClassLeaders = false,
  favourWholeField = true,
): StandingsCar[] {
  // 'favour' narrows the field only when the caller passes `favourWholeField` as false; by default
  // it keeps everyone in the world.
  const isLimited = scope === 'constrain' || (scope === 'favour' && !favourWholeField);
  return isLimited ? scopedCars(cars, selection, includeClassLeaders) : cars.filter(isInWorld);
}

/**
 * Same arguments and defaults as `eligibleCars`, but as car indexes for quick lookups.
 */
export function eligibleCarSet(...args: Parameters<typeof eligibleCars>): Set<number> {
  return new Set(eligibleCars(...args).map((car) => car.carIdx));
}
