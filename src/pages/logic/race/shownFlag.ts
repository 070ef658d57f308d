import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isCooldown } from '#common/race/raceStates.ts';

/** The flag that the operator reads. The simulator takes the green one in after some seconds; the race goes on under it. */
export function shownFlag(
  { sessionKind, racePhase }: Pick<SessionPayload, 'sessionKind' | 'racePhase'>,
  flag: SimFlag,
): SimFlag {
  if (sessionKind !== 'race') return flag;
  if (isCooldown(racePhase)) return 'checkered';
  if (racePhase === 'pre') return 'none';
  return flag === 'none' ? 'green' : flag;
}
