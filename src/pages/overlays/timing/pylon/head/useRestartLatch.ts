import { useState } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { useSessionReset } from '../../../../core/live/sessionHooks.ts';

interface Latch {
  readonly underCaution: boolean;
  /** The leader's lap at the last restart. */
  readonly restartedOn: number | null;
}

const none: Latch = { underCaution: false, restartedOn: null };

/** True on the first laps after a caution, if the tower's head is to tell them. */
export function useRestartLatch(
  { restart, restartLaps }: OvalPylon['headerStates'],
  flag: SimFlag,
  leaderLap: number,
): boolean {
  const [latch, setLatch] = useState(none);
  const next = stepRestartLatch(latch, flag, leaderLap);
  if (next !== latch) setLatch(next);
  useSessionReset(() => setLatch(none));
  const { restartedOn } = next;
  return restart && restartedOn !== null && leaderLap < restartedOn + restartLaps;
}

/** The same latch when nothing has changed. A caution that ends the race restarts nothing. */
export function stepRestartLatch(latch: Latch, flag: SimFlag, leaderLap: number): Latch {
  const underCaution = isCautionFlag(flag);
  if (underCaution === latch.underCaution) return latch;
  if (underCaution) return { underCaution, restartedOn: null };
  return { underCaution, restartedOn: flag === 'checkered' ? null : leaderLap };
}
