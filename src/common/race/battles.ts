// Who fights whom.
import { isPlaced, isUnderCaution, type SessionKind, type SimFlag } from '../domain/enums.ts';
import type { SessionPayload, StandingsCar } from '../domain/live/payloads.ts';
import { carByIdx, classGap, classOrders } from './carTables.ts';
import { isConnectionBlinking, isHome, isNonRace } from './raceStates.ts';

export interface BattleCar {
  car: StandingsCar;
  /** To the car ahead in the group, seconds; null for the first one. */
  gapAhead: number | null;
}

export interface BattleGroup {
  className: string;
  classColor: string;
  /** By place in class. */
  cars: BattleCar[];
  minGap: number;
}

export interface BattlePair {
  leader: StandingsCar;
  chaser: StandingsCar;
  /** Seconds between them. */
  gap: number;
}

/** A longer train of cars is several battles. */
const MAX_GROUP = 6;
const STRANDED_KPH = 60;

/** Behind the safety car everybody is close, and nobody fights. */
export function mayFight(
  { paceMode, racePhase }: Pick<SessionPayload, 'paceMode' | 'racePhase'>,
  flag: SimFlag,
): boolean {
  return !isUnderCaution(paceMode, flag, racePhase);
}

/**
 * The fights of all classes, the one furthest ahead first, among the cars that aren't home yet. Outside races nobody
 * fights for a place. `cars`: the whole field, whose gaps add up.
 */
export function findBattleGroups(
  cars: readonly StandingsCar[],
  closenessSec: number,
  kind: SessionKind,
): BattleGroup[] {
  if (isNonRace(kind)) return [];
  const groups: Runner[][] = [];
  for (const order of classOrders(cars).values()) {
    const running = order.flatMap((car) => {
      const gap = order[0] ? classGap(cars, order[0], car) : null;
      return gap !== null && canFight(car) && !isHome(car) ? [{ car, gap }] : [];
    });
    let group: Runner[] = [];
    for (const runner of running.sort((a, b) => a.gap - b.gap)) {
      const last = group.at(-1);
      if (last && isWithin(runner.gap - last.gap, closenessSec) && group.length < MAX_GROUP) {
        group.push(runner);
        continue;
      }
      groups.push(group);
      group = [runner];
    }
    groups.push(group);
  }
  return groups
    .filter((group) => group.length > 1)
    .map(battleGroup)
    .sort((a, b) => firstPosition(a) - firstPosition(b));
}

/** Towed or retired: nobody fights it, though it keeps its place until the others are past. */
export function hasLeftRace(car: StandingsCar): boolean {
  const { finish, outOfWorldSec } = car;
  return finish ? finish.status === 'retired' : outOfWorldSec !== undefined && !isConnectionBlinking(car);
}

/** The focused car and the nearer one of its neighbours in class, however far away; ahead on a tie. */
export function closestClassBattle(
  cars: readonly StandingsCar[],
  carIdx: number | null | undefined,
): BattlePair | null {
  return classRivals(cars, carByIdx(cars, carIdx), hasLeftRace)[0] ?? null;
}

/**
 * A car with the next one ahead of it and the next one behind it in its class, the closer pair first; ahead on a tie.
 * `cars`: the whole field, whose gaps add up over those that are out.
 */
export function classRivals(
  cars: readonly StandingsCar[],
  focused: StandingsCar | null,
  isOut: (car: StandingsCar) => boolean,
): BattlePair[] {
  if (!focused || !isPlaced(focused.position) || isOut(focused)) return [];
  const ofClass = cars
    .filter((car) => car.classId === focused.classId && isPlaced(car.position))
    .sort((a, b) => a.position - b.position);
  const place = ofClass.indexOf(focused);
  const ahead = ofClass.findLastIndex((car, index) => index < place && !isOut(car));
  const behind = ofClass.findIndex((car, index) => index > place && !isOut(car));
  const pairs = [pairOf(cars, ofClass, ahead, place), pairOf(cars, ofClass, place, behind)];
  return pairs.filter((pair) => pair !== null).sort((a, b) => a.gap - b.gap);
}

interface Runner {
  car: StandingsCar;
  /** Behind the first of the class. */
  gap: number;
}

/** Out on the track, and with a place to win or lose. Who crawls through the grass is only driven past. */
export function canFight({ position, trackLoc, onPitRoad, carFlag, speedKph }: StandingsCar): boolean {
  const isThere = trackLoc !== 'not-in-world' && trackLoc !== 'in-pit-stall';
  const isStranded = trackLoc === 'off-track' && speedKph !== null && speedKph < STRANDED_KPH;
  return isPlaced(position) && isThere && !isStranded && !onPitRoad && carFlag !== 'dsq';
}

/** Gaps are differences of decimals: 10.6 − 10.1 is a little more than 0.5. */
export function isWithin(gap: number, closenessSec: number): boolean {
  return gap <= closenessSec + 1e-9;
}

function battleGroup(group: readonly Runner[]): BattleGroup {
  const placeOf = ({ car }: Runner) => (isPlaced(car.classPosition) ? car.classPosition : car.position);
  const ordered = group.toSorted((a, b) => placeOf(a) - placeOf(b));
  const cars = ordered.map(({ car, gap }, index) => {
    const ahead = ordered[index - 1];
    return { car, gapAhead: ahead ? Math.abs(gap - ahead.gap) : null };
  });
  const [first] = cars;
  return {
    className: first?.car.className ?? '',
    classColor: first?.car.classColor ?? '',
    cars,
    minGap: Math.min(...cars.flatMap(({ gapAhead }) => gapAhead ?? [])),
  };
}

function firstPosition({ cars }: BattleGroup): number {
  return cars[0]?.car.position ?? 0;
}

/** Null where there is no such car, or the gap isn't known. */
function pairOf(
  cars: readonly StandingsCar[],
  ofClass: readonly StandingsCar[],
  from: number,
  to: number,
): BattlePair | null {
  const [leader, chaser] = [ofClass[from], ofClass[to]];
  if (!leader || !chaser) return null;
  // Who stops in the pits keeps his place for a while, and the next car has no interval to him.
  const gap = to === from + 1 ? chaser.classIntervalSec : classGap(cars, leader, chaser);
  return gap === null ? null : { leader, chaser, gap };
}
