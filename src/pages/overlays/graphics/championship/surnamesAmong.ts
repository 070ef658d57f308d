/*
 * Builds a function that shortens a driver's name to the surname, unless another name in the same
 * list shares it. Namesakes are worked out once per list.
 */
import { lastNameOf } from '../../../core/drivers/names.ts';
import { namesakesAmong } from '../../../core/drivers/useNamesakes.ts';

interface Named {
  readonly displayName: string;
}

/** Two of one surname keep their whole names. */
export function surnamesAmong(drivers: readonly Named[]): (driver: Named) => string {
  const hasNamesake = namesakesAmong(drivers.map(({ displayName }) => displayName));
  return ({ displayName }) => (hasNamesake(displayName) ? displayName : lastNameOf(displayName));
}
