import { isTeamName } from '../../../core/drivers/names.ts';
import { lettersWide, usualLetters } from '../../kit/lettersWide.ts';
import { surnameThatFits } from '../../kit/nameForms.ts';
import type { TowerRowFacts } from './useTowerRows.ts';

/** That narrow towers can write in the size of all others; pylons break what is longer into two lines. */
const LETTERS = 16;
/** How wide one is, in parts of the type size. Those of other scripts are wider, and would be too small to read. */
const letters = { ...usualLetters, letter: 0.36 };

/** In narrow towers: the surname, unless the operator wants something else, or the team has its turn. */
export function shortTowerName(
  { car, name }: Pick<TowerRowFacts, 'car' | 'name'>,
  hasNameFormat: boolean,
  hasNamesake: (driverName: string) => boolean,
): string {
  const chosen = name(car);
  if (hasNameFormat || isTeamName(chosen, car)) return chosen;
  return towerSurname(car.driverName, hasNamesake);
}

export function towerSurname(driverName: string, hasNamesake: (driverName: string) => boolean): string {
  return surnameThatFits(driverName, LETTERS, hasNamesake(driverName), (name) => lettersWide(name, letters));
}
