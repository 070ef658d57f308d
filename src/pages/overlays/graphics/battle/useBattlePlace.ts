import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';

/** Whether places are those of the class: where the tower counts them so, and wherever the class is named beside them. */
export function useBattleInClass(): boolean {
  const hidesClass = useHideClass();
  return usePlacesInClass() || !hidesClass;
}

/** Null for a car without a place. */
export function useBattlePlace(): (car: StandingsCar) => number | null {
  const inClass = useBattleInClass();
  return (car) => [inClass ? car.classPosition : car.position, car.position].find(isPlaced) ?? null;
}
