// Who a row of a file or a sheet speaks of.

interface NamedCar {
  /** 0: not given. */
  readonly custId: number;
  readonly carNumber: string;
}

/**
 * The id under which a championship knows the row's driver: his own, else that of his car in `idsByCar`, else one made
 * from its number, which is the same each time. Cars "7" and "07" are two.
 */
export function entryIdForRow(row: NamedCar, idsByCar: ReadonlyMap<string, number>): number {
  if (row.custId !== 0) return row.custId;
  const carNumber = row.carNumber.trim();
  const known = idsByCar.get(carNumber);
  if (known !== undefined) return known;
  const digits = Number(carNumber.replace(/\D/g, ''));
  if (digits > 0 && ![...idsByCar.values()].includes(-digits)) return -digits;
  let hash = 0;
  for (const char of carNumber) hash = (Math.imul(hash, 31) + char.charCodeAt(0)) | 0;
  return -(Math.abs(hash) % 1_000_000) - 1_000_000;
}

/** For `entryIdForRow`; cars without a number are left out. */
export function idsByCarNumber(entries: readonly NamedCar[]): Map<string, number> {
  const numbered = entries.filter(({ carNumber }) => carNumber.trim() !== '');
  return new Map(numbered.map(({ custId, carNumber }) => [carNumber.trim(), custId]));
}
