// Who races in which car. One look for each state tells whether that changed; nobody else goes through the cars for it.
import type { SimCar } from '#common/domain/live/simState.ts';

/** What the simulator says of a car that stays the same while it is driven. */
type Entry = Readonly<
  Pick<SimCar, 'carIdx' | 'carNumber' | 'custId' | 'driverName' | 'team' | 'country' | 'iRating'> &
    Pick<SimCar, 'carId' | 'carPath' | 'paintUrl'>
>;
export type EntryList = readonly Entry[];

/** Answers the same list until somebody joins, leaves or takes over. */
export function followEntryList(): (cars: readonly SimCar[]) => EntryList {
  let list: EntryList = [];
  return (cars) => {
    const isSame = cars.length === list.length && cars.every((car, i) => isSameEntry(car, list[i]));
    if (!isSame) list = cars;
    return list;
  };
}

/** Field by field: this runs for each car ten times a second. */
function isSameEntry(a: Entry, b: Entry | undefined): boolean {
  return (
    a.carIdx === b?.carIdx &&
    a.carNumber === b.carNumber &&
    a.custId === b.custId &&
    a.driverName === b.driverName &&
    a.team === b.team &&
    a.country === b.country &&
    a.iRating === b.iRating &&
    a.carId === b.carId &&
    a.carPath === b.carPath &&
    a.paintUrl === b.paintUrl
  );
}
