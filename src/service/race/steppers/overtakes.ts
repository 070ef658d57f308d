// Passes on the track: two cars of a class that swap places on the same lap under green.
import { isPlaced } from '#common/domain/enums.ts';
import type { OvertakeBlock, OvertakeEvent } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { isRacing } from '#common/race/raceStates.ts';
import { FRAME_GAP_SEC, MAX_SWAPS } from './constants.ts';

/**
 * Lap and track position are left out: they change all the time without changing anybody's place.
 */
type Standing = Pick<SimCar, 'classId' | 'classPosition' | 'position' | 'onPitRoad'>;

export interface OvertakeTracker {
  sessionKey: string;
  /** How each car stood on the previous call; the same map until one of them stands elsewhere. */
  prev: ReadonlyMap<number, Standing>;
  /**
   * Moves on with every call, also with those that report nothing, so the gap is measured between
   * neighbouring frames.
   */
  prevTime: number;
  /**
   * The newest pass and its number; null until the session has one.
   */
  block: OvertakeBlock | null;
}

export interface OvertakeInput extends Pick<SimState, 'sessionKind' | 'racePhase' | 'sessionTime' | 'cars'> {
  /** `epochSessionKey`. */
  sessionKey: string;
  underCaution: boolean;
}

export function createOvertakeTracker(): OvertakeTracker {
  return { sessionKey: '', prev: new Map(), prevTime: 0, block: null };
}

/** Changes the tracker; gives the new passes. */
export function stepOvertakes(tracker: OvertakeTracker, input: OvertakeInput): OvertakeEvent[] {
  const { sessionKey, cars, sessionTime } = input;
  // Both are read before the tracker is overwritten. It has to be up to date before any of the
  // early returns below, or a swap under caution would be reported as a pass once the race is
  // green again.
  const { prev: before, prevTime } = tracker;
  tracker.prevTime = sessionTime;
  // The size shows that a car has gone, which the loop over the present cars can't.
  const hasMoved =
    before.size !== cars.length || !cars.every((car) => isSameStanding(before.get(car.carIdx), car));
  if (hasMoved) tracker.prev = standingsOf(cars);
  // A new session has no earlier places of its own, so its first call only stores them, and the
  // numbering starts again at 1.
  if (tracker.sessionKey !== sessionKey) {
    tracker.sessionKey = sessionKey;
    tracker.block = null;
    return [];
  }
  if (!hasMoved) return [];
  if (!isRacing(input.sessionKind, input.racePhase) || input.underCaution) return [];
  // During a replay places also change in the pits, and whatever happened is no news any more.
  if (sessionTime - prevTime > FRAME_GAP_SEC) return [];
  const passes = findPasses(before, cars);
  // So many swaps in one frame are a new order of the field; none of them is reported.
  if (passes.length > MAX_SWAPS) return [];
  // Numbers run on through the session: three passes after number 4 become 5, 6 and 7, and the
  // block keeps 7.
  const lastSeq = tracker.block?.seq ?? 0;
  const events = passes.map(([attacker, defender], i) => ({
    seq: lastSeq + i + 1,
    attackerCarIdx: attacker.carIdx,
    attackerCarNumber: attacker.carNumber,
    defenderCarIdx: defender.carIdx,
    defenderCarNumber: defender.carNumber,
    classId: attacker.classId,
    classPosition: attacker.classPosition,
    lap: attacker.lap,
    sessionTime,
  }));
  const latest = events.at(-1);
  if (latest) tracker.block = { seq: latest.seq, latest };
  return events;
}

function standingsOf(cars: readonly SimCar[]): OvertakeTracker['prev'] {
  return new Map(
    cars.map(({ carIdx, classId, classPosition, position, onPitRoad }) => [
      carIdx,
      { classId, classPosition, position, onPitRoad },
    ]),
  );
}

function isSameStanding(before: Standing | undefined, now: Standing): boolean {
  return (
    before !== undefined &&
    before.position === now.position &&
    before.classPosition === now.classPosition &&
    before.classId === now.classId &&
    before.onPitRoad === now.onPitRoad
  );
}

/**
 * Looks from the side of the cars that gained a place, so a swap is found once and gives at most
 * one pair per attacker.
 */
function findPasses(before: ReadonlyMap<number, Standing>, cars: readonly SimCar[]): [SimCar, SimCar][] {
  /** The place before; null when the car wasn't racing then or isn't now. */
  const placeBefore = (car: SimCar): number | null => {
    const was = before.get(car.carIdx);
    // Both frames have to qualify: a car that was in the pits before, or is now, neither passes
    // nor is passed.
    const isRacing = was && isRacingFor(was) && isRacingFor(car) && was.classId === car.classId;
    return isRacing ? was.classPosition : null;
  };
  return cars.flatMap((attacker): [SimCar, SimCar][] => {
    const from = placeBefore(attacker);
    if (from === null || attacker.classPosition >= from) return [];
    // The defender is the car that held the attacker's new place and has dropped behind it. A car
    // that goes from fifth to third is paired with the former third, not with the former fourth.
    const defender = cars.find(
      (car) =>
        car.classId === attacker.classId &&
        car.lap === attacker.lap &&
        car.trackLoc !== 'not-in-world' &&
        placeBefore(car) === attacker.classPosition &&
        car.classPosition > attacker.classPosition,
    );
    return defender ? [[attacker, defender]] : [];
  });
}

function isRacingFor({ position, classPosition, onPitRoad }: Standing): boolean {
  return isPlaced(position) && classPosition > 0 && !onPitRoad;
}
