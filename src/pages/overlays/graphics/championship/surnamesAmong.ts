import { formatDriverName } from '#common/race/driverNames.ts';

interface Named {
  readonly displayName: string;
}

/** Two of one surname keep their whole names. */
export function surnamesAmong(drivers: readonly Named[]): (driver: Named) => string {
  const surnameOf = ({ displayName }: Named) => formatDriverName(displayName, 'surname') || displayName;
  const called = Map.groupBy(drivers, surnameOf);
  return (driver) => {
    const surname = surnameOf(driver);
    return (called.get(surname)?.length ?? 0) > 1 ? driver.displayName : surname;
  };
}
