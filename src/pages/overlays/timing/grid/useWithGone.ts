import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

type Cars = readonly StandingsCar[];

/**
 * While the grid is told, cars that are gone stay as they were: the others would move up meanwhile. `picked`: the session
 * whose grid it is, which may arrive after the cards have come up.
 */
export function useWithGone(cars: Cars, told: boolean, picked: string | null = null): Cars {
  const [known, setKnown] = useState<{ picked: string | null; cars: Cars }>({ picked, cars: [] });
  const before = known.picked === picked ? known.cars : [];
  const next = told ? withGone(before, cars) : [];
  const isSame =
    known.picked === picked &&
    next.length === before.length &&
    next.every((car, index) => car === before[index]);
  if (!isSame) setKnown({ picked, cars: next });
  return isSame ? before : next;
}

function withGone(known: Cars, cars: Cars): Cars {
  const present = new Set(cars.map((car) => car.carIdx));
  return [...cars, ...known.filter((car) => !present.has(car.carIdx))];
}
