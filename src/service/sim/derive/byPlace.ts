import { isPlaced } from '#common/domain/enums.ts';

/** The placed ones, the leader first. Nearly always each place has one car, so that there is nothing to sort. */
export function byPlace<T extends object>(items: readonly T[], placeOf: (item: T) => number): T[] {
  const ordered: T[] = [];
  let count = 0;
  for (const item of items) {
    const place = placeOf(item);
    if (!isPlaced(place)) continue;
    if (ordered[place - 1]) return sorted(items, placeOf);
    ordered[place - 1] = item;
    count += 1;
  }
  return ordered.length === count ? ordered : sorted(items, placeOf);
}

function sorted<T>(items: readonly T[], placeOf: (item: T) => number): T[] {
  return items.filter((item) => isPlaced(placeOf(item))).sort((a, b) => placeOf(a) - placeOf(b));
}
