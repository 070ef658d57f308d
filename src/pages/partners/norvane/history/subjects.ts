// Whom or what the cards are about at this moment.
import { isCautionFlag, isPacingMode, isRestartPace, type SimFlag } from '#common/domain/enums.ts';
import type { LeagueHistory, SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { closestClassBattle, isWithin } from '#common/race/battles.ts';
import { carByCustId, carByIdx } from '#common/race/carTables.ts';
import type { DriverPair } from '#common/race/leagueHistoryCards.ts';
import { isBeforeStart, isFlagOut, isRacing } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { Subject } from './cueSteps.ts';

type Cars = readonly StandingsCar[];

/** Whether the field races, and not behind a safety car. */
export function isGreenRacing(
  { sessionKind, racePhase }: Pick<SessionPayload, 'sessionKind' | 'racePhase'>,
  flag: SimFlag | undefined,
): boolean {
  return isRacing(sessionKind, racePhase) && !(flag && isCautionFlag(flag));
}

/** The driver in the picture, by customer id. */
export function careerSubjectKey(cars: Cars, focusedIdx: number | null): string | null {
  const custId = carByIdx(cars, focusedIdx)?.custId ?? 0;
  return custId > 0 ? String(custId) : null;
}

/** The fight of the car in the picture: the same for both orders of the two. */
export function battleSubjectKey(cars: Cars, focusedIdx: number | null, closenessSec: number): string | null {
  const battle = closestClassBattle(cars, focusedIdx);
  if (!battle || !isWithin(battle.gap, closenessSec)) return null;
  const { leader, chaser } = battle;
  return leader.custId > 0 && chaser.custId > 0 ? pairKey([leader.custId, chaser.custId]) : null;
}

export function pairKey(pair: DriverPair): string {
  return pair.toSorted((a, b) => a - b).join(':');
}

/** Who is ahead stands first. */
export function pairOfKey(key: string, cars: Cars): DriverPair | null {
  const [a = 0, b = 0] = key.split(':').map(Number);
  if (!(a > 0 && b > 0)) return null;
  const placeOf = (custId: number) => carByCustId(cars, custId)?.position ?? 0;
  const [placeA, placeB] = [placeOf(a), placeOf(b)];
  return placeA > 0 && placeB > 0 && placeB < placeA ? [b, a] : [a, b];
}

/** The race whose field lines up for its start. Simulators without a pace car tell no more than that it is still to come. */
export function preRaceSubject(session: SessionPayload): string | null {
  const { sessionKind, racePhase, paceMode } = session;
  const isLinedUp = paceMode === null || (isPacingMode(paceMode) && !isRestartPace(paceMode));
  return isBeforeStart(sessionKind, racePhase) && isLinedUp ? sessionKey(session) : null;
}

/** The race that has been flagged off. */
export function atFlagSubject(session: SessionPayload): string | null {
  const { sessionKind, racePhase } = session;
  const isOver = isFlagOut(racePhase);
  return sessionKind === 'race' && isOver ? sessionKey(session) : null;
}

/** Without a record there is no card, and none may spend its turn. Unknown while the past is still on its way. */
export function recordedSubject(
  key: Subject,
  history: LeagueHistory | null,
  hasRecord: (key: string) => boolean,
): Subject {
  if (!key || hasRecord(key)) return key;
  return !history || history.status === 'loading' ? undefined : null;
}
