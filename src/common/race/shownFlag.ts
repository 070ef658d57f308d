import type { SimFlag } from '../domain/enums.ts';
import type { SessionPayload } from '../domain/live/payloads.ts';
import { isBeforeStart, isCooldown } from './raceStates.ts';

/** The flag that the race is under. The simulator takes the green one in after some seconds; the race goes on under it. */
export function shownFlag(
  { sessionKind, racePhase }: Pick<SessionPayload, 'sessionKind' | 'racePhase'>,
  flag: SimFlag,
): SimFlag {
  if (sessionKind !== 'race') return flag;
  if (isCooldown(racePhase)) return 'checkered';
  if (isBeforeStart(sessionKind, racePhase)) return 'none';
  return flag === 'none' ? 'green' : flag;
}
