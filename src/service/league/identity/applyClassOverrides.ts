import { isPlaced, type RacePhase } from '#common/domain/enums.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { nameKey } from '#common/league/points/findEntries.ts';
import { carsApart } from '#common/race/carsApart.ts';
import { classOrders } from '#common/race/carTables.ts';
import { classCounter } from '#common/race/classCounter.ts';
import type { Crews } from '../contracts.ts';
import { OTHER_CARS_COLOUR, SIM_DEFAULT_CLASS_COLOUR } from './constants.ts';
import type { DriverClass, RosterClassCatalogue } from './rosterClasses.ts';

type Classes = Pick<RosterClassCatalogue, 'byCustId' | 'byClassName'>;
const noCrews: Crews = new Map();

/**
 * Puts the cars into the league's classes and divisions and counts their places in class. Drivers that the league doesn't
 * list are in its class, too, when the simulator's has the same name. The same list when none is in one.
 */
export function applyClassOverrides(
  cars: SimCar[],
  classes: Classes,
  racePhase: RacePhase,
  crews = noCrews,
): SimCar[] {
  const groupOf = (car: SimCar) => groupIn(classes, car, crews);
  const differs = (car: SimCar) => {
    const { classId = car.classId, division = car.division } = groupOf(car);
    return classId !== car.classId || division !== car.division;
  };
  if (classes.byCustId.size === 0 || !cars.some(differs)) return cars;
  const colours = coloursInRace(cars);
  let hasNewClass = false;
  const copies = cars.map((car): SimCar => {
    const { classId, className, classColor, division } = groupOf(car);
    const isNew = classId !== undefined && className !== undefined && classId !== car.classId;
    hasNewClass ||= isNew;
    return {
      ...car,
      ...(isNew && { iracingClassId: car.iracingClassId ?? car.classId, classId, className }),
      ...(isNew && classColor && { classColor: colours.get(nameKey(className)) ?? classColor }),
      ...(division && { division }),
    };
  });

  const placed = copies.filter(({ position }) => isPlaced(position)).sort((a, b) => a.position - b.position);
  if (hasNewClass) {
    const now = carsApart(cars, (car) => car);
    const atLine = carsApart(cars, ({ finish }) => finish);
    const simCars = new Map(cars.map((car) => [car.carIdx, car]));
    const simClasses = classOrders(cars);
    for (const inClass of Map.groupBy(placed, ({ classId }) => classId).values()) {
      for (const [index, car] of inClass.entries()) {
        car.classPosition = index + 1;
        const ahead = simCars.get(inClass[index - 1]?.carIdx ?? -1);
        const own = simCars.get(car.carIdx) ?? car;
        car.classIntervalSec =
          ahead && racePhase !== 'pre' ? (now(ahead, own) ?? gapBetween(ahead, own)) : null;
        if (car.finish) car.finish = { ...car.finish, classIntervalSec: ahead ? atLine(ahead, own) : null };
      }
      const simClassOf = ({ carIdx }: SimCar) => simCars.get(carIdx)?.classId;
      const [simClass, ...others] = new Set(inClass.map(simClassOf));
      const isSimClass = others.length === 0 && simClasses.get(simClass ?? -1)?.length === inClass.length;
      if (!isSimClass) for (const car of inClass) countStopIn(inClass, car);
    }
    recolourOthers(copies.filter((car) => groupOf(car).classId === undefined));
  }
  return copies;
}

/**
 * What its stop has cost a car: those of the class that stand between its place before and that of now. The simulator counts
 * in its own classes, so nobody knows it any more once the stop is no longer followed.
 */
function countStopIn(inClass: readonly SimCar[], car: SimCar): void {
  const { pitFrom, position, classPosition } = car;
  if (pitFrom) {
    const { position: from } = pitFrom;
    const wasAhead = (other: SimCar) => (from > position ? other.position <= from : other.position < from);
    const ahead = inClass.filter((other) => other !== car && wasAhead(other)).length;
    car.pitFrom = { ...pitFrom, classPosition: ahead + 1 };
  }
  if (!car.pitDeltasInClass) return;
  const won = car.pitFrom ? car.pitFrom.classPosition - classPosition : null;
  car.pitDeltasInClass = { road: won, cycle: won };
}

/** The same for a table of results: its classes are those of the cars on track. */
export function applyResultClasses(rows: ResultRow[], classes: Classes, crews = noCrews): ResultRow[] {
  const groupOf = (row: ResultRow) => groupIn(classes, row, crews);
  const isMoved = (row: ResultRow) => (groupOf(row).classId ?? row.classId) !== row.classId;
  if (classes.byCustId.size === 0 || !rows.some(isMoved)) return rows;
  const colours = coloursInRace(rows);
  const copies = rows.map((row): ResultRow => {
    const { classId = row.classId, className = row.className, classColor } = groupOf(row);
    const colour = colours.get(nameKey(className)) ?? classColor ?? row.classColor;
    return isMoved(row)
      ? { ...row, iracingClassId: row.classId, classId, className, classColor: colour }
      : { ...row };
  });
  const placeInClass = classCounter();
  const placed = copies.filter(({ position }) => isPlaced(position)).sort((a, b) => a.position - b.position);
  for (const row of placed) row.classPosition = placeInClass(row.classId);
  recolourOthers(copies.filter((row) => groupOf(row).classId === undefined));
  return copies;
}

/** A shared car stays where it is while somebody drives it whom the league doesn't list. */
function groupIn(
  { byCustId, byClassName }: Classes,
  { custId = 0, className }: Pick<ResultRow, 'custId' | 'className'>,
  crews: Crews,
): DriverClass {
  const ofCrew = () => crews.get(custId)?.find((id) => byCustId.has(id)) ?? 0;
  const listed = byCustId.get(custId) ?? byCustId.get(ofCrew());
  return listed?.classId ? listed : { ...byClassName.get(nameKey(className)), ...listed };
}

/** What viewers know the simulator's classes by. The league's of the same names keep it. */
function coloursInRace(
  rows: readonly Pick<ResultRow, 'className' | 'classColor'>[],
): ReadonlyMap<string, string> {
  const coloured = rows.filter(({ classColor }) => classColor.toLowerCase() !== SIM_DEFAULT_CLASS_COLOUR);
  return new Map(coloured.map(({ className, classColor }) => [nameKey(className), classColor]));
}

/** Measured in laps of the leader, so only where the intervals don't tell. */
function gapBetween(ahead: SimCar, car: SimCar): number | null {
  if (ahead.gapToLeaderSec === null || car.gapToLeaderSec === null) return null;
  return Math.max(0, car.gapToLeaderSec - ahead.gapToLeaderSec);
}

/** White would look like the first class of the field. */
function recolourOthers(others: readonly { classId: number; classColor: string }[]): void {
  const [first] = others;
  const isOneClass = others.every(({ classId }) => classId === first?.classId);
  if (!isOneClass || first?.classColor.toLowerCase() !== SIM_DEFAULT_CLASS_COLOUR) return;
  for (const car of others) car.classColor = OTHER_CARS_COLOUR;
}
