import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';

/** The words for the end of practice or qualifying; null for a race, which has its own. */
export function endOfSessionKey(kind: SessionKind): string | null {
  if (kind === 'practice') return 'overlay.progress.endOfPractice';
  return kind === 'qualifying' ? 'overlay.progress.endOfQualifying' : null;
}

/** The same once the session has ended, else null. */
export function endOfSessionLabel(kind: SessionKind, phase: RacePhase, flag: SimFlag): string | null {
  const hasEnded = flag === 'checkered' || phase === 'checkered' || phase === 'cooldown';
  return hasEnded ? endOfSessionKey(kind) : null;
}

/** What stands below it: from the flag on, whoever is on a lap may still finish it, and take pole with it. */
export function endOfSessionNoteKey(phase: RacePhase): string {
  // The phase comes a moment after the flag.
  const isRunningOut = phase === 'racing' || phase === 'checkered';
  return isRunningOut ? 'overlay.flags.sub.finalLaps' : 'overlay.flags.sub.sessionComplete';
}
