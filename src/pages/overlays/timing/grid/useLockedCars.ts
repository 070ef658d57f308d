import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

type Cars = readonly StandingsCar[];

/** While locked, cars keep their places: new ones follow at the end, and those that are gone stay as they were. */
export function useLockedCars(cars: Cars, locked: boolean): Cars {
  const [known, setKnown] = useState<Cars>([]);
  const next = locked ? withChanges(known, cars) : [];
  const isSame = next.length === known.length && next.every((car, index) => car === known[index]);
  if (!isSame) setKnown(next);
  return isSame ? known : next;
}

function withChanges(known: Cars, cars: Cars): Cars {
  const present = new Map(cars.map((car) => [car.carIdx, car]));
  const kept = known.map((car) => present.get(car.carIdx) ?? car);
  const places = new Set(known.map((car) => car.carIdx));
  return [...kept, ...cars.filter((car) => !places.has(car.carIdx))];
}
