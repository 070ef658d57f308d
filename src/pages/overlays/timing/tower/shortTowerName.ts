import { surnameInField } from '../../../core/drivers/names.ts';
import type { TowerRowFacts } from './useTowerRows.ts';

/** In narrow towers: the surname, unless the operator wants something else, or the team has its turn. */
export function shortTowerName(
  { car, name }: Pick<TowerRowFacts, 'car' | 'name'>,
  hasNameFormat: boolean,
  hasNamesake: (driverName: string) => boolean,
): string {
  const chosen = name(car);
  if (hasNameFormat || chosen === car.team?.trim()) return chosen;
  return surnameInField(car.driverName, hasNamesake);
}
