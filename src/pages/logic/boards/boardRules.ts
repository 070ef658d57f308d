// What the boards of results, and the podium, ask of the session that they show.
import type { SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { classGap, classOrders } from '#common/race/carTables.ts';
import { type LapsMoment, lapsBehind } from '#common/race/lapsDown.ts';
import { isHome, isNonRace, isNotRunning } from '#common/race/raceStates.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import { lapsInPlace } from '#common/race/rowGaps.ts';
import type { PickedResults } from './pickedResults.ts';

export interface BoardSession {
  /** Null for the live session. */
  picked: Pick<PickedResults, 'kind'> | null;
  /** Of the live session. */
  sessionKind: SessionKind;
  /** The live race hasn't begun: many drivers aren't in their cars yet. */
  isForming?: boolean | undefined;
}

/** Outside races the best lap decides over places and gaps. */
export function bestLapDecides({ picked, sessionKind }: BoardSession): boolean {
  return picked ? picked.kind !== 'race' : isNonRace(sessionKind);
}

export function isQualifyingBoard({ picked, sessionKind }: BoardSession): boolean {
  return (picked?.kind ?? sessionKind) === 'qualifying';
}

/** Towed or retired. Of a finished race only the results tell: none of its cars is on the road any more. */
export function isOutOfRace(car: StandingsCar, session: BoardSession): boolean {
  if (bestLapDecides(session)) return false;
  if (session.picked) return car.finish?.status === 'retired';
  return !session.isForming && isNotRunning(car, false);
}

/** The operator may bring a board up before the end: then its first car only leads. */
export function hasWon(first: StandingsCar, isOver: boolean): boolean {
  return isOver || isHome(first);
}

export interface BehindFirst {
  lapsDown: number;
  /** Null while not known. */
  sec: number | null;
}

/** How far a car of a race is behind the first one of a board. `isOver`: the race is. */
export function behindFirst(board: readonly StandingsCar[], car: StandingsCar, isOver: boolean): BehindFirst {
  const [first = car] = board;
  const [own, ofFirst] = [isComing(car) ? null : gapToLeader(car), gapToLeader(first) ?? 0];
  const sec = own === null ? null : Math.max(0, own - ofFirst);
  return behind(first, car, sec, board, { isNonRace: false, isOver });
}

/** The same behind the winner of its class. */
export function behindClassWinner(
  winner: StandingsCar,
  car: StandingsCar,
  cars: readonly StandingsCar[],
  moment: LapsMoment,
): BehindFirst {
  const sec = isComing(car) ? null : classGap(cars, winner, car);
  return behind(winner, car, sec, classOrders(cars).get(car.classId) ?? [], moment);
}

function behind(
  first: StandingsCar,
  car: StandingsCar,
  sec: number | null,
  order: readonly StandingsCar[],
  moment: LapsMoment,
): BehindFirst {
  const lapsDown = lapsBehind(first, car, moment) ?? 0;
  return { lapsDown: lapsInPlace({ lapsDown, sec }, first, car, order), sec };
}

/** The winner is home, this car isn't: its gap is a forecast, and no result. */
function isComing({ finish }: StandingsCar): boolean {
  return finish?.status === 'running';
}
