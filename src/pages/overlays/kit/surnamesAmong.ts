import { initialDotSurname, lastNameOf } from '../../core/drivers/names.ts';
import { namesakesAmong } from '../../core/drivers/useNamesakes.ts';

interface Named {
  readonly displayName: string;
}

/** "K. van der Molen", or the whole name where two would be called the same. */
export function initialsAmong(drivers: readonly Named[]): (driver: Named) => string {
  const names = new Set(drivers.map(({ displayName }) => displayName.trim()));
  const called = Map.groupBy(names, initialDotSurname);
  return ({ displayName }) => {
    const short = initialDotSurname(displayName);
    return (called.get(short)?.length ?? 0) > 1 ? displayName : short;
  };
}

/** Two of one surname keep their initials. */
export function surnamesAmong(drivers: readonly Named[]): (driver: Named) => string {
  const hasNamesake = namesakesAmong(drivers.map(({ displayName }) => displayName));
  const withInitial = initialsAmong(drivers);
  return (driver) => (hasNamesake(driver.displayName) ? withInitial(driver) : lastNameOf(driver.displayName));
}
