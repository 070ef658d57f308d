/*
 * Turns flag and phase into at most one event per step, without changing the memory it is given.
 * The caller must keep the returned memory even when there is no event, since phases and silent
 * flags are learned that way too.
 */
import { isCautionFlag, type RacePhase, type SimFlag } from '#common/domain/enums.ts';
import { isUnderWay } from '#common/race/raceStates.ts';

export interface FlagMemory {
  readonly phaseSeen: boolean;
  readonly seenGreen: boolean;
  /**
   * Set by a caution flag and cleared by the next green; it tells a restart from a green that
   * means nothing new.
   */
  readonly stoppedSinceGreen: boolean;
  readonly prevFlag: SimFlag | null;
}

export type FlagEvent = 'green' | 'restart' | 'caution' | 'checkered' | 'red';

export const freshFlagMemory: FlagMemory = {
  phaseSeen: false,
  seenGreen: false,
  stoppedSinceGreen: false,
  prevFlag: null,
};

/** What a change of the flag means. The first flag only teaches. */
export function flagEdgeStep(
  before: FlagMemory,
  flag: SimFlag | null,
  phase: RacePhase,
): { memory: FlagMemory; event: FlagEvent | null } {
  const learnsPhase = !before.phaseSeen && phase !== 'unknown';
  // A race that is started again has its green flag once more.
  const memo = phase === 'pre' ? { ...before, seenGreen: false, stoppedSinceGreen: false } : before;
  // If the first known phase is already under way, the race's green is taken as seen, so a later
  // one can't pass for the start.
  const known = learnsPhase
    ? { ...memo, phaseSeen: true, seenGreen: memo.seenGreen || isUnderWay(phase) }
    : memo;
  if (!flag || flag === known.prevFlag) return { memory: known, event: null };
  const stopped = known.stoppedSinceGreen || isCautionFlag(flag);
  const memory = { ...known, prevFlag: flag, stoppedSinceGreen: stopped };
  // The memory already holds `stopped`: opened under caution in a running race, the next green is
  // a restart.
  if (known.prevFlag === null) return { memory, event: null };
  if (flag !== 'green') {
    return { memory, event: flag === 'caution' || flag === 'checkered' || flag === 'red' ? flag : null };
  }
  const started = { ...memory, stoppedSinceGreen: false };
  if (known.seenGreen) return { memory: started, event: stopped ? 'restart' : null };
  // While no phase is known, a green may be the start or not, so it fires nothing and `seenGreen`
  // stays false.
  return known.phaseSeen
    ? { memory: { ...started, seenGreen: true }, event: 'green' }
    : { memory: started, event: null };
}
