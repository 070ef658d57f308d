// The race as all that tells of it sees it: graphics, lists, calculations, guests. What simulators leave in a car's record
// though it isn't true of it is gone here, so that nobody else has to know. Points go by the whole field.
import { isPlaced, type SessionKind, UNCLASSIFIED } from '../domain/enums.ts';
import type { SimCar, SimState } from '../domain/live/simState.ts';
import { applyExcludedEntities } from '../domain/scene/excludedEntities.ts';
import type { ExcludedEntities } from '../domain/scene/switches.ts';
import { oncePer } from '../lib/oncePer.ts';
import { runningOrder } from './carTables.ts';
import { classCounter } from './classCounter.ts';
import { isNonRace, isNotRunning } from './raceStates.ts';

const nobody: ExcludedEntities = { drivers: [], classes: [] };

/** Without the cars that the operator hides. */
export function shownRace(state: SimState, hidden = nobody): SimState {
  return shownOf(state)(hidden);
}

/** Each topic that is published asks for the same. */
const shownOf = oncePer((state: SimState) =>
  oncePer((hidden: ExcludedEntities): SimState => {
    const shown = applyExcludedEntities(state, hidden);
    const counted = hidden.keepIracingPositions ? state.cars : shown.cars;
    const cars = withDivisionPlaces(shownCars(shown.cars, state.sessionKind), counted);
    return cars === shown.cars ? shown : { ...shown, cars };
  }),
);

/** The same list where all of it is true. */
export function shownCars(cars: SimCar[], kind: SessionKind): SimCar[] {
  const shown = cars.map((car) => shownCar(car, kind));
  return shown.every((car, index) => car === cars[index]) ? cars : shown;
}

/** Counted last of all: whoever is hidden, penalised or disqualified changes them for the others. `counted`: who has a part in them. */
function withDivisionPlaces(cars: SimCar[], counted: readonly SimCar[]): SimCar[] {
  if (!cars.some(({ division }) => division)) return cars;
  const placeIn = classCounter<string>();
  const places = new Map(
    runningOrder(counted).map((car) => [car.carIdx, placeIn(`${car.classId}|${car.division}`)]),
  );
  return cars.map((car) => {
    const place = car.division && isPlaced(car.position) ? places.get(car.carIdx) : undefined;
    return place === undefined ? car : { ...car, divisionPosition: place };
  });
}

function shownCar(car: SimCar, kind: SessionKind): SimCar {
  const isDisqualified = car.carFlag === 'dsq';
  const isOut = kind === 'race' && isNotRunning(car, false);
  // Outside races the best lap gives the place, but some simulators place cars before their first one.
  const isUntimed = isNonRace(kind) && isPlaced(car.position) && !car.bestLapTimeSec;
  if (!isDisqualified && !isOut && !isUntimed && !car.bestLapFromQual) return car;
  const { bestLapFromQual, ...told } = car;
  return {
    ...told,
    // The place behind the others only says where points count the car.
    ...((isDisqualified || isUntimed) && { position: UNCLASSIFIED, classPosition: UNCLASSIFIED }),
    // They would grow until the end. Gaps of other classes are counted from the leader, also while he is away.
    ...(isOut && {
      gapToLeaderSec: car.position === 1 ? 0 : null,
      intervalSec: null,
      classIntervalSec: null,
    }),
    ...(bestLapFromQual && { bestLapTimeSec: null, bestLapNum: null }),
  };
}
