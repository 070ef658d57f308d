/** The same list when nothing in it changed. */
export function mapSame<T, L extends readonly T[]>(list: L & readonly T[], change: (item: T) => T): L {
  const changed = list.map(change);
  return changed.some((item, index) => item !== list[index]) ? (changed as readonly T[] as L) : list;
}
