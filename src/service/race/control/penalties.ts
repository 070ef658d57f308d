// Penalties: those that the simulator shows on a car, and those that a steward gives by chat.
import type { CarFlag, PenaltyType } from '#common/domain/enums.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { calledNow } from '#common/race/calledNow.ts';
import { carByNumber } from '#common/race/carTables.ts';
import { flagOfPenalty, PENALTY_SHOWN_SEC } from '#common/race/openPenalties.ts';
import { CLOCK_SLACK_SEC } from './constants.ts';
import type { StewardCommand } from './stewardCommand.ts';

/** The others are no decisions: a meatball calls for repairs, a blue flag for courtesy. */
const typeOfFlag: Partial<Record<CarFlag, PenaltyType>> = {
  black: 'blackFlag',
  warning: 'warning',
  dsq: 'disqualified',
};

/** Remembers each car's flag; gives the cars whose new flag is a penalty that nobody has recorded yet. */
export function newlyFlagged(
  prevCarFlags: Map<number, CarFlag>,
  cars: readonly SimCar[],
  sessionTime: number,
  penalties: readonly PenaltyRecord[],
): { car: SimCar; type: PenaltyType }[] {
  const flagged: { car: SimCar; type: PenaltyType }[] = [];
  for (const car of cars) {
    const { carIdx, carFlag } = car;
    const before = prevCarFlags.get(carIdx);
    if (before === carFlag) continue;
    prevCarFlags.set(carIdx, carFlag);
    const type = typeOfFlag[carFlag];
    if (before === undefined || !type) continue;
    if (!isRecorded(penalties, car, sessionTime)) flagged.push({ car, type });
  }
  return flagged;
}

/** A steward gave the penalty that the car's flag shows. */
function isRecorded(
  penalties: readonly PenaltyRecord[],
  { carIdx, carFlag }: SimCar,
  sessionTime: number,
): boolean {
  return penalties.some(
    (penalty) =>
      penalty.carIdx === carIdx &&
      penalty.source !== 'sim' &&
      !penalty.cleared &&
      flagOfPenalty(penalty) === carFlag &&
      penalty.sessionTime >= sessionTime - PENALTY_SHOWN_SEC &&
      penalty.sessionTime <= sessionTime + CLOCK_SLACK_SEC,
  );
}

/** The one that stands: a car can't be disqualified again, unless the simulator has let it back in. */
export function findDisqualification(
  penalties: readonly PenaltyRecord[],
  { carIdx, carFlag }: SimCar,
  sessionTime: number,
): PenaltyRecord | undefined {
  return penalties.find(
    (penalty) =>
      penalty.carIdx === carIdx &&
      penalty.type === 'disqualified' &&
      !penalty.cleared &&
      (carFlag === 'dsq' || sessionTime - penalty.sessionTime < PENALTY_SHOWN_SEC),
  );
}

/** The car that a chat line names, by its number or its driver. */
export function findDriver(cars: readonly SimCar[], driver: string): SimCar | undefined {
  const name = driver.toLowerCase();
  return (
    carByNumber(cars, driver.replace(/^#/, '')) ??
    cars.find((car) => car.driverName.trim().replace(/\s+/g, '.').toLowerCase() === name)
  );
}

/** Names the drivers as the league does that is live. The same list when nothing has changed. */
export function renamePenalties(penalties: PenaltyRecord[], cars: readonly SimCar[]): PenaltyRecord[] {
  const renamed = penalties.map((penalty) => {
    const named = calledNow(penalty, cars);
    return named === penalty ? penalty : { ...named, revision: penalty.revision + 1 };
  });
  return renamed.some((penalty, index) => penalty !== penalties[index]) ? renamed : penalties;
}

/** The same list when there was nothing to clear. */
export function clearPenalties(
  penalties: PenaltyRecord[],
  cars: readonly SimCar[],
  { driver }: Extract<StewardCommand, { kind: 'clear' }>,
): PenaltyRecord[] {
  const carIdx = driver === null ? null : findDriver(cars, driver)?.carIdx;
  return markCleared(penalties, (penalty) => carIdx === null || penalty.carIdx === carIdx);
}

/** The same list when there was nothing to clear. */
export function markCleared(
  penalties: PenaltyRecord[],
  isMeant: (penalty: PenaltyRecord) => boolean,
): PenaltyRecord[] {
  const isOpen = (penalty: PenaltyRecord) => !penalty.cleared && isMeant(penalty);
  if (!penalties.some(isOpen)) return penalties;
  return penalties.map((penalty) =>
    isOpen(penalty) ? { ...penalty, cleared: true, revision: penalty.revision + 1 } : penalty,
  );
}
