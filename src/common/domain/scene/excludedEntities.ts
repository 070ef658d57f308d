import { normaliseCarNumber } from '../../race/carNumber.ts';
import { closeUpCars, movedUp, placeWithout } from '../../race/closeUpCars.ts';
import type { RaceControlBlock, ResultRow } from '../live/raceRecords.ts';
import type { SimCar, SimState } from '../live/simState.ts';
import type { ExcludedEntities } from './switches.ts';

interface Entrant {
  readonly carNumber: string;
  readonly classId?: number;
  readonly custId?: number;
}

/**
 * Whether the operator keeps a car of the field, its class or its driver out of every graphic. "7" also hides car "07"
 * where no car is exactly "7".
 */
export function exclusionTest(
  { drivers, classes, custIds }: ExcludedEntities,
  field: readonly Pick<Entrant, 'carNumber'>[],
): (car: Entrant) => boolean {
  const exact = new Set(drivers);
  const known = new Set(field.map(({ carNumber }) => carNumber));
  const numbers = new Set(drivers.filter((carNumber) => !known.has(carNumber)).map(normaliseCarNumber));
  const members = new Set(custIds);
  const classIds = new Set(classes);
  return ({ carNumber, classId, custId = 0 }) =>
    exact.has(carNumber) ||
    (numbers.size > 0 && numbers.has(normaliseCarNumber(carNumber))) ||
    (classId !== undefined && classIds.has(classId)) ||
    (custId > 0 && members.has(custId));
}

function excludesNothing({ drivers, classes, custIds }: ExcludedEntities): boolean {
  return drivers.length === 0 && classes.length === 0 && !custIds?.length;
}

/** The snapshot without the excluded cars, the others moved up; the snapshot itself when nothing is hidden. */
export function applyExcludedEntities(state: SimState, entities: ExcludedEntities): SimState {
  if (excludesNothing(entities)) return state;
  const results = [...(state.sessionResults ?? []), ...(state.roundResults ?? [])];
  // One test for the whole event: who left after practice is still the one who was meant.
  const isHidden = exclusionTest(entities, [...state.cars, ...results.flatMap(({ rows }) => rows)]);
  const cars = state.cars.filter((car) => !isHidden(car));
  const hiddenCars = new Set(state.cars.filter(isHidden).map((car) => car.carIdx));
  const shownRows = <Result extends { rows: ResultRow[] }>(result: Result) => ({
    ...result,
    rows: withoutExcluded(result.rows, entities, isHidden),
  });
  const isShown = (entry: { carIdx: number; carNumber: string }) =>
    !hiddenCars.has(entry.carIdx) && !isHidden(entry);
  return {
    ...state,
    cars: entities.keepIracingPositions ? cars : renumberVisibleCars(state.cars, cars),
    driverChanges: state.driverChanges.filter(isShown),
    driverBests: state.driverBests.filter(isShown),
    stintHistory: state.stintHistory.filter(isShown),
    sessionResults: state.sessionResults?.map(shownRows) ?? null,
    roundResults: state.roundResults?.map(shownRows) ?? null,
    ...shownStops(state, isShown),
    ...(state.raceControl && { raceControl: shownRaceControl(state.raceControl, isShown) }),
    ...shownRecords(state, entities, isHidden),
  };
}

/** The cars of a finish that was kept with all of them, without the excluded ones. */
export function withoutExcludedCars(cars: readonly SimCar[], entities: ExcludedEntities): SimCar[] {
  const isHidden = exclusionTest(entities, cars);
  const shown = cars.filter((car) => !isHidden(car));
  return entities.keepIracingPositions ? shown : renumberVisibleCars(cars, shown);
}

type ShownCarTest = (entry: { carIdx: number; carNumber: string }) => boolean;

/** Who came in and who stayed out. */
function shownStops(
  { cars, pitCycle, pitLog }: SimState,
  isShown: ShownCarTest,
): Pick<SimState, 'pitCycle' | 'pitLog'> {
  const hidden = new Set(cars.filter((car) => !isShown(car)).map(({ carIdx }) => carIdx));
  const shownOf = (indexes: readonly number[]) => indexes.filter((carIdx) => !hidden.has(carIdx));
  return {
    ...(pitCycle && {
      pitCycle: {
        ...pitCycle,
        eligible: shownOf(pitCycle.eligible),
        stopped: shownOf(pitCycle.stopped),
        stayedOut: shownOf(pitCycle.stayedOut),
      },
    }),
    ...(pitLog && { pitLog: pitLog.filter(isShown) }),
  };
}

/** Nobody is named whom viewers don't see. A yellow flag holds for all, whoever caused it. */
function shownRaceControl(block: RaceControlBlock, isShown: ShownCarTest): RaceControlBlock {
  return {
    ...block,
    penalties: block.penalties.filter(isShown),
    localYellows: block.localYellows.map((yellow) => ({ ...yellow, cars: yellow.cars.filter(isShown) })),
  };
}

interface Recorded {
  /** Absent where only the number was kept. */
  carIdx?: number;
  carNumber: string;
  custId: number;
}

/** Who has led, and the best of each stage: by driver, so that their classes are those of their cars. */
function shownRecords(
  { cars, raceStats, stageResults }: SimState,
  { keepIracingPositions }: ExcludedEntities,
  isHidden: (entrant: Entrant) => boolean,
): Pick<SimState, 'raceStats' | 'stageResults'> {
  const hidden = cars.filter(isHidden);
  const hiddenNumbers = new Set(hidden.map(({ carNumber }) => carNumber));
  // Another class may have the same number.
  for (const car of cars) if (!isHidden(car)) hiddenNumbers.delete(car.carNumber);
  const hiddenDrivers = new Set(hidden.map(({ custId }) => custId).filter((custId) => custId > 0));
  const isOfHiddenCar = ({ carIdx, carNumber }: Recorded) =>
    carIdx === undefined
      ? hiddenNumbers.has(carNumber)
      : hidden.some((car) => car.carIdx === carIdx && car.carNumber === carNumber);
  const isShown = (entry: Recorded) =>
    !isHidden(entry) && !hiddenDrivers.has(entry.custId) && !isOfHiddenCar(entry);
  return {
    raceStats: { ...raceStats, leaders: raceStats.leaders.filter(isShown) },
    stageResults: stageResults.map((stage) => {
      const hiddenPlaces = stage.top.filter((one) => !isShown(one)).map(({ position }) => position);
      const placeOf = (place: number) => (keepIracingPositions ? place : placeWithout(place, hiddenPlaces));
      const top = stage.top.filter(isShown).map((one) => ({ ...one, position: placeOf(one.position) }));
      return { ...stage, top };
    }),
  };
}

/** Result rows without the excluded entrants, the others moved up. Gaps and times stay as they are. */
export function withoutExcluded<
  Row extends Pick<ResultRow, 'carNumber' | 'classId' | 'position' | 'classPosition'>,
>(rows: readonly Row[], entities: ExcludedEntities, isHidden = exclusionTest(entities, rows)): Row[] {
  const hidden = rows.filter(isHidden);
  const shown = rows.filter((row) => !isHidden(row));
  if (hidden.length === 0 || entities.keepIracingPositions) return shown;
  return shown.map((row) => ({ ...row, ...movedUp(row, hidden) }));
}

/** The visible cars as if the others weren't there, at the start neither. */
export function renumberVisibleCars(all: readonly SimCar[], visible: readonly SimCar[]): SimCar[] {
  const shown = new Set(visible.map((car) => car.carIdx));
  const hiddenStarts = all.filter((car) => !shown.has(car.carIdx)).map((car) => car.startPosition);
  return closeUpCars(all, visible).map((car) => ({
    ...car,
    startPosition: car.startPosition === null ? null : placeWithout(car.startPosition, hiddenStarts),
  }));
}

/**
 * "Keep the simulator's places" is a choice for one season: it remembers the season in which it was made and ends
 * with the next one. An unknown season changes nothing.
 */
export function refreshExcludedEntities(
  entities: ExcludedEntities,
  seasonKey: string | null,
): ExcludedEntities {
  const { keepIracingPositions, keepIracingPositionsSeason: season, ...others } = entities;
  if (!keepIracingPositions) return season === undefined ? entities : others;
  if (!seasonKey || season === seasonKey) return entities;
  return season === undefined ? { ...entities, keepIracingPositionsSeason: seasonKey } : others;
}
