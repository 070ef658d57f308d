import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import { isFlagOut } from '#common/race/raceStates.ts';

/** The words for the end of practice or qualifying; null for a race, which has its own. */
export function endOfSessionKey(kind: SessionKind): string | null {
  if (kind === 'practice') return 'overlay.progress.endOfPractice';
  return kind === 'qualifying' ? 'overlay.progress.endOfQualifying' : null;
}

/** The same once the session has ended, else null. */
export function endOfSessionLabel(kind: SessionKind, phase: RacePhase, flag: SimFlag): string | null {
  return isFlagOut(phase, flag) ? endOfSessionKey(kind) : null;
}
