// Who a row of a file or a sheet speaks of.

interface NamedCar {
  /** 0: not given. */
  readonly custId: number;
  readonly carNumber: string;
}

interface NamedRow extends NamedCar {
  readonly driverName: string;
}

/** Under which `idsByCar` holds a driver's name, for rows without a number. */
export function nameKey(driverName: string): string {
  const name = driverName.normalize('NFC').toLowerCase().replace(/\s+/g, ' ').trim();
  return name && `name:${name}`;
}

/**
 * The id under which a championship knows the row's driver: his own, else that of his car in `idsByCar`, else one made
 * from its number, which is the same each time. Cars "7" and "07" are two. Without a number the name decides.
 */
export function entryIdForRow(row: NamedRow, idsByCar: ReadonlyMap<string, number>): number {
  if (row.custId !== 0) return row.custId;
  const carNumber = row.carNumber.trim();
  const key = carNumber || nameKey(row.driverName);
  const known = idsByCar.get(key);
  if (known !== undefined) return known;
  const digits = Number(carNumber.replace(/\D/g, ''));
  if (digits > 0 && ![...idsByCar.values()].includes(-digits)) return -digits;
  let hash = 0;
  for (const char of key) hash = (Math.imul(hash, 31) + char.charCodeAt(0)) | 0;
  return -(Math.abs(hash) % 1_000_000) - 1_000_000;
}

/** For `entryIdForRow`: by the car's number and by the driver's name, as far as there are any. */
export function idsByCarNumber(
  entries: readonly (NamedCar & { readonly displayName: string })[],
): Map<string, number> {
  const keys = entries.flatMap(({ custId, carNumber, displayName }) =>
    [carNumber.trim(), nameKey(displayName)].map((key) => [key, custId] as const),
  );
  return new Map(keys.filter(([key]) => key));
}
