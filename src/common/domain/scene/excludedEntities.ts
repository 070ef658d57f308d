import { normaliseCarNumber } from '../../race/carNumber.ts';
import { isPlaced } from '../enums.ts';
import type { ResultRow } from '../live/raceRecords.ts';
import type { SimCar, SimState } from '../live/simState.ts';
import type { ExcludedEntities } from './switches.ts';

interface Entrant {
  readonly carNumber: string;
  readonly classId?: number;
  readonly custId?: number;
}

/** Whether the operator keeps the car, its class or its driver out of every graphic. */
export function isExcluded(entities: ExcludedEntities, car: Entrant): boolean {
  return exclusionTest(entities)(car);
}

function exclusionTest({ drivers, classes, custIds }: ExcludedEntities): (car: Entrant) => boolean {
  const numbers = new Set(drivers.map(normaliseCarNumber));
  const members = new Set(custIds);
  const classIds = new Set(classes);
  return ({ carNumber, classId, custId = 0 }) =>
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
  const isHidden = exclusionTest(entities);
  const cars = state.cars.filter((car) => !isHidden(car));
  const hiddenCars = new Set(state.cars.filter(isHidden).map((car) => car.carIdx));
  const sessionResults = state.sessionResults?.map((result) => ({
    ...result,
    rows: withoutExcluded(result.rows, entities),
  }));
  const isShown = (entry: { carIdx: number; carNumber: string }) =>
    !hiddenCars.has(entry.carIdx) && !isHidden(entry);
  return {
    ...state,
    cars: entities.keepIracingPositions ? cars : renumberVisibleCars(state.cars, cars),
    driverChanges: state.driverChanges.filter(isShown),
    driverBests: state.driverBests.filter(isShown),
    stintHistory: state.stintHistory.filter(isShown),
    sessionResults: sessionResults ?? null,
  };
}

/** Result rows without the excluded entrants, the others moved up. Gaps and times stay as they are. */
export function withoutExcluded<
  Row extends Pick<ResultRow, 'carNumber' | 'classId' | 'position' | 'classPosition'>,
>(rows: readonly Row[], entities: ExcludedEntities): Row[] {
  const isHidden = exclusionTest(entities);
  const hidden = rows.filter(isHidden);
  const shown = rows.filter((row) => !isHidden(row));
  if (hidden.length === 0 || entities.keepIracingPositions) return shown;
  return shown.map((row) => ({ ...row, ...movedUp(row, hidden) }));
}

interface Places {
  readonly classId: number;
  readonly position: number;
  readonly classPosition: number;
}

function movedUp(row: Places, hidden: readonly Places[]): Pick<Places, 'position' | 'classPosition'> {
  const sameClass = hidden.filter((one) => one.classId === row.classId);
  return {
    position: placeWithout(
      row.position,
      hidden.map((one) => one.position),
    ),
    classPosition: placeWithout(
      row.classPosition,
      sameClass.map((one) => one.classPosition),
    ),
  };
}

function placeWithout(place: number, hiddenPlaces: readonly (number | null)[]): number {
  return isPlaced(place) ? place - hiddenPlaces.filter((one) => isPlaced(one) && one < place).length : place;
}

/** The visible cars as if the others weren't there: places, start places, gaps and intervals. */
export function renumberVisibleCars(all: readonly SimCar[], visible: readonly SimCar[]): SimCar[] {
  const shown = new Set(visible.map((car) => car.carIdx));
  const hidden = all.filter((car) => !shown.has(car.carIdx));
  if (hidden.length === 0) return [...visible];
  const isShown = (car: SimCar) => shown.has(car.carIdx);
  const running = all.filter((car) => isPlaced(car.position)).toSorted((a, b) => a.position - b.position);
  const intervals = foldIntervals(running, isShown, (car) => car.intervalSec);
  const classIntervals = new Map(
    [...Map.groupBy(all, (car) => car.classId).values()].flatMap((field) => {
      const inClass = field.filter((car) => isPlaced(car.classPosition));
      const ordered = inClass.toSorted((a, b) => a.classPosition - b.classPosition);
      return [...foldIntervals(ordered, isShown, (car) => car.classIntervalSec)];
    }),
  );
  const leaderHidden = running[0] !== undefined && !isShown(running[0]);
  const newLeaderGap = leaderHidden ? (running.find(isShown)?.gapToLeaderSec ?? null) : null;
  const hiddenStarts = hidden.map((car) => car.startPosition);
  return visible.map((car) => ({
    ...car,
    ...movedUp(car, hidden),
    startPosition: car.startPosition === null ? null : placeWithout(car.startPosition, hiddenStarts),
    intervalSec: foldedOr(car.intervalSec, intervals.get(car.carIdx)),
    classIntervalSec: foldedOr(car.classIntervalSec, classIntervals.get(car.carIdx)),
    gapToLeaderSec:
      newLeaderGap !== null && car.gapToLeaderSec !== null
        ? Math.max(0, car.gapToLeaderSec - newLeaderGap)
        : car.gapToLeaderSec,
  }));
}

/** null is a folded interval too: unknown. */
function foldedOr(own: number | null, folded: number | null | undefined): number | null {
  return folded === undefined ? own : folded;
}

/**
 * New intervals for cars whose car ahead is hidden: to the next visible car ahead. A new leader takes over the old
 * leader's interval. Cars are in running order.
 */
function foldIntervals(
  cars: readonly SimCar[],
  isShown: (car: SimCar) => boolean,
  intervalOf: (car: SimCar) => number | null,
): Map<number, number | null> {
  const folded = new Map<number, number | null>();
  const first = cars.findIndex(isShown);
  if (first < 0) return folded;
  const leader = cars[0];
  const newLeader = cars[first];
  if (first > 0 && leader && newLeader) folded.set(newLeader.carIdx, intervalOf(leader));
  let hiddenSec: number | null = 0;
  for (const car of cars.slice(first + 1)) {
    const interval = intervalOf(car);
    const sum: number | null = hiddenSec === null || interval === null ? null : hiddenSec + interval;
    if (!isShown(car)) {
      hiddenSec = sum;
      continue;
    }
    if (hiddenSec !== 0) folded.set(car.carIdx, sum);
    hiddenSec = 0;
  }
  return folded;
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
