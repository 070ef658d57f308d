import {
  padField,
  type Race,
  renumberField,
  sortedCars,
  spreadAlongLaps,
  spreadGaps,
  withCars,
} from './field.ts';
import { inRace } from './placesWon.ts';
import { longNames } from './sampleNames.ts';

/** As many as a tower can be set to list. */
const MOST_CARS = 60;

/**
 * The race at its fullest, in its own classes: every list is as long as it can get, and every name as long as names get on
 * air.
 */
export function fullestRace(race: Race): Race {
  const cars = renumberField(padField(sortedCars(race), MOST_CARS));
  const named = cars.map((car, index) => ({ ...car, ...longNames[index % longNames.length] }));
  return withCars(inRace(race), spreadAlongLaps(spreadGaps(named, 6, 2.4)));
}
