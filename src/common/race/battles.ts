// Who fights whom.
import { isPlaced, type SessionKind } from '../domain/enums.ts';
import type { StandingsCar } from '../domain/live/payloads.ts';
import { carByIdx } from './carTables.ts';
import { isNonRace } from './raceStates.ts';
import { gapToLeader } from './relativeGap.ts';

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

/** The fights of all classes, the one furthest ahead first. Outside races nobody fights for a place. */
export function findBattleGroups(
  cars: readonly StandingsCar[],
  closenessSec: number,
  kind: SessionKind,
): BattleGroup[] {
  if (isNonRace(kind)) return [];
  const running = cars.flatMap((car) => {
    const gap = gapToLeader(car);
    return gap !== null && canFight(car) ? [{ car, gap }] : [];
  });
  const groups: Runner[][] = [];
  for (const ofClass of Map.groupBy(running, ({ car }) => car.classId).values()) {
    let group: Runner[] = [];
    for (const runner of ofClass.sort((a, b) => a.gap - b.gap)) {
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

/** The focused car and the nearer one of its neighbours in class, however far away; ahead on a tie. */
export function closestClassBattle(
  cars: readonly StandingsCar[],
  carIdx: number | null | undefined,
): BattlePair | null {
  const focused = carByIdx(cars, carIdx);
  if (!focused) return null;
  const ofClass = cars
    .filter((car) => car.classId === focused.classId)
    .sort((a, b) => a.position - b.position);
  const place = ofClass.indexOf(focused);
  const pairs = [battlePair(ofClass[place - 1], focused), battlePair(focused, ofClass[place + 1])];
  return pairs.filter((pair) => pair !== null).sort((a, b) => a.gap - b.gap)[0] ?? null;
}

interface Runner {
  car: StandingsCar;
  gap: number;
}

/** Out on the track, and with a place to win or lose. */
export function canFight({ position, trackLoc, onPitRoad, carFlag }: StandingsCar): boolean {
  return isPlaced(position) && trackLoc !== 'not-in-world' && !onPitRoad && carFlag !== 'dsq';
}

/** Gaps are differences of decimals: 10.6 − 10.1 is a little more than 0.5. */
function isWithin(gap: number, closenessSec: number): boolean {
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

/** Null while one is missing or the gap isn't known. */
function battlePair(leader: StandingsCar | undefined, chaser: StandingsCar | undefined): BattlePair | null {
  const gap = chaser?.classIntervalSec ?? null;
  return leader && chaser && gap !== null ? { leader, chaser, gap } : null;
}
