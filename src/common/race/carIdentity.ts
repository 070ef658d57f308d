// Finds the car that now holds the driver, or in team racing the team, of an earlier record.
import { championshipEntryKey } from './championshipEntryKey.ts';

export interface CarIdentity {
  carIdx: number;
  custId?: number | undefined;
  teamName?: string | null | undefined;
}

export interface CarMatch {
  carIdx: number;
  /** Whether the car list holds that car. */
  loaded: boolean;
}

/** The lookup answers null when the car's slot now holds somebody else and the car is gone. */
export function buildCarIdentityLookup(
  cars: Iterable<CarIdentity>,
  { teamRacing }: { teamRacing: boolean },
): (car: CarIdentity) => CarMatch | null {
  const keyOf = ({ teamName: team, custId = 0 }: CarIdentity) =>
    championshipEntryKey({ custId, ...(team && { team }) }, teamRacing);
  const keyByIdx = new Map<number, string | null>();
  const idxByKey = new Map<string, number>();
  for (const car of cars) {
    if (car.carIdx < 0 || keyByIdx.has(car.carIdx)) continue;
    const key = keyOf(car);
    keyByIdx.set(car.carIdx, key);
    if (key !== null && !idxByKey.has(key)) idxByKey.set(key, car.carIdx);
  }

  return (car) => {
    const key = keyOf(car);
    const holder = keyByIdx.get(car.carIdx);
    const loaded = holder !== undefined;
    if (key === null) return { carIdx: car.carIdx, loaded };
    if (loaded && (holder === null || holder === key)) return { carIdx: car.carIdx, loaded };
    const movedTo = idxByKey.get(key);
    if (movedTo !== undefined) return { carIdx: movedTo, loaded: true };
    return loaded ? null : { carIdx: car.carIdx, loaded };
  };
}
