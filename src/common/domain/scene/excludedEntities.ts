import { normaliseCarNumber } from '../../race/carNumber.ts';
import { type Apart, carsApart } from '../../race/carsApart.ts';
import { carAhead, classOrders, runningOrder } from '../../race/carTables.ts';
import { isHome } from '../../race/raceStates.ts';
import { isPlaced } from '../enums.ts';
import type { ResultRow } from '../live/raceRecords.ts';
import type { FinishRecord, SimCar, SimState } from '../live/simState.ts';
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
    ...shownRecords(state, entities, isHidden),
  };
}

/** Who has led, and the best of each stage: by driver, so that their classes are those of their cars. */
function shownRecords(
  { cars, raceStats, stageResults }: SimState,
  { keepIracingPositions }: ExcludedEntities,
  isHidden: (entrant: Entrant) => boolean,
): Pick<SimState, 'raceStats' | 'stageResults'> {
  const hiddenNumbers = new Set(cars.filter(isHidden).map((car) => normaliseCarNumber(car.carNumber)));
  const isShown = (entry: { carNumber: string; custId: number }) =>
    !isHidden(entry) && !hiddenNumbers.has(normaliseCarNumber(entry.carNumber));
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

/** The visible cars as if the others weren't there: places, start places, gaps, intervals, and how they finished. */
export function renumberVisibleCars(all: readonly SimCar[], visible: readonly SimCar[]): SimCar[] {
  const shown = new Set(visible.map((car) => car.carIdx));
  const hidden = all.filter((car) => !shown.has(car.carIdx));
  if (hidden.length === 0) return [...visible];
  const running = runningOrder(all);
  const shownOf = (order: readonly SimCar[]) => order.filter((car) => shown.has(car.carIdx));
  const field = shownOf(running);
  const classes = new Map([...classOrders(all)].map(([classId, order]) => [classId, shownOf(order)]));
  const now = carsApart(all, (car) => car);
  const atLine = carsApart(all, ({ finish }) => finish);
  const [leader] = field;
  const newLeader = leader === running[0] ? undefined : leader;
  const hiddenStarts = hidden.map((car) => car.startPosition);
  return visible.map((car) => {
    const neighbours: Neighbours = {
      ahead: carAhead(field, car),
      classAhead: carAhead(classes.get(car.classId) ?? [], car),
    };
    const finish = car.finish && {
      ...car.finish,
      ...(newLeader?.finish && behindNewWinner(car, newLeader, atLine)),
      ...intervalsTo(neighbours, car, atLine),
    };
    const ownGap = car.gapToLeaderSec;
    const leaderGap = newLeader?.gapToLeaderSec ?? null;
    return {
      ...car,
      ...movedUp(car, hidden),
      ...(finish && { finish }),
      startPosition: car.startPosition === null ? null : placeWithout(car.startPosition, hiddenStarts),
      ...(isPlaced(car.position) && intervalsTo(neighbours, car, now)),
      gapToLeaderSec:
        (isHome(car) ? finish?.gapToWinnerSec : null) ??
        (ownGap !== null && leaderGap !== null ? Math.max(0, ownGap - leaderGap) : ownGap),
    };
  });
}

interface Neighbours {
  readonly ahead: SimCar | null;
  readonly classAhead: SimCar | null;
}

function intervalsTo({ ahead, classAhead }: Neighbours, car: SimCar, apart: Apart) {
  return {
    intervalSec: ahead && apart(ahead, car),
    classIntervalSec: classAhead && apart(classAhead, car),
  };
}

/** Where a whole class is hidden, the new winner can be laps behind the old one, and has no gap to him. */
function behindNewWinner(car: SimCar, winner: SimCar, apart: Apart): Partial<FinishRecord> {
  if (car.carIdx === winner.carIdx) return { lapsDown: 0, gapToWinnerSec: 0 };
  const ofWinner = winner.finish?.lapsDown ?? 0;
  const lapsDown = car.finish?.lapsDown == null ? null : car.finish.lapsDown - ofWinner;
  const [gap, winnerGap] = [car.finish?.gapToWinnerSec ?? null, winner.finish?.gapToWinnerSec ?? null];
  const sec = gap !== null && winnerGap !== null ? gap - winnerGap : apart(winner, car);
  return { lapsDown, gapToWinnerSec: lapsDown === 0 ? sec : null };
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
