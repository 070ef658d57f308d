import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector, CameraSelection } from '#common/domain/scene/autoDirector.ts';
import { everyDriver } from '#common/race/driverNames.ts';

type OverlayFilter = Pick<AutoDirector, 'enabled' | 'filterOverlays' | 'selection' | 'includeClassLeaders'>;

/** The cars that an overlay lists: those the director follows, when the operator wants only them; never none. */
export function filterOverlayCars(
  cars: readonly StandingsCar[],
  director: OverlayFilter | null | undefined,
  focusedCarIdx: number | null = null,
): readonly StandingsCar[] {
  if (!director?.enabled || !director.filterOverlays || choosesNobody(cars, director.selection)) return cars;
  const { selection, includeClassLeaders } = director;
  return cars.filter(
    (car) => car.carIdx === focusedCarIdx || matchesSelection(car, selection, includeClassLeaders),
  );
}

/** Nothing is selected, or only who raced in another event: both leave the whole field. */
export function choosesNobody(cars: readonly StandingsCar[], selection: CameraSelection): boolean {
  return !cars.some((car) => matchesSelection(car, selection));
}

/** An empty selection matches nobody. */
export function matchesSelection(
  car: StandingsCar,
  { classIds, carNumbers, teams, driverNames }: CameraSelection,
  includeClassLeaders = false,
): boolean {
  return (
    (includeClassLeaders && car.classPosition === 1) ||
    classIds.includes(car.classId) ||
    (car.iracingClassId !== undefined && classIds.includes(car.iracingClassId)) ||
    carNumbers.includes(car.simCarNumber ?? car.carNumber) ||
    (car.team !== null && teams.includes(car.team)) ||
    // A driver stands for his car, also while a team-mate sits in it.
    everyDriver([car]).some((name) => driverNames.includes(name))
  );
}
