import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { isCooldown } from '#common/race/raceStates.ts';

/** Whether the first `rows` places of the race can no longer change, in any class: the tower may show each of them. */
export function isRaceLatched(
  { sessionKind, racePhase }: Pick<SessionPayload, 'sessionKind' | 'racePhase'>,
  field: readonly StandingsCar[],
  rows: number,
): boolean {
  if (sessionKind !== 'race') return false;
  const first = field.filter(({ classPosition }) => classPosition >= 1 && classPosition <= rows);
  return isCooldown(racePhase) || (first.length > 0 && first.every(isSettled));
}

/** From the winner's finish on cars that still race have a record of theirs, too. */
function isSettled({ finish }: StandingsCar): boolean {
  return finish !== undefined && finish.status !== 'running';
}
