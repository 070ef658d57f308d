import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

type Cars = readonly StandingsCar[];

/** While the grid is told, cars that are gone stay as they were: the others would move up meanwhile. */
export function useWithGone(cars: Cars, told: boolean): Cars {
  const [known, setKnown] = useState<Cars>([]);
  const next = told ? withGone(known, cars) : [];
  const isSame = next.length === known.length && next.every((car, index) => car === known[index]);
  if (!isSame) setKnown(next);
  return isSame ? known : next;
}

function withGone(known: Cars, cars: Cars): Cars {
  const present = new Set(cars.map((car) => car.carIdx));
  return [...cars, ...known.filter((car) => !present.has(car.carIdx))];
}
