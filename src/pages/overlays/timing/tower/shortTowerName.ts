import { formatDriverName } from '#common/race/driverNames.ts';
import type { TowerRowFacts } from './useTowerRows.ts';

/** In narrow towers: the surname, unless the operator wants something else, or the team has its turn. */
export function shortTowerName(
  { car, name }: Pick<TowerRowFacts, 'car' | 'name'>,
  hasNameFormat: boolean,
): string {
  const chosen = name(car);
  return hasNameFormat || chosen === car.team?.trim() ? chosen : formatDriverName(car.driverName, 'surname');
}
