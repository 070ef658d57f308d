import { useState } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { createStaleFreePassState, updateStaleFreePass } from '#common/race/freePass.ts';

export interface StaleFreePassBits {
  freePass: ReadonlySet<number>;
  waveAround: ReadonlySet<number>;
}

/** The cars (by index) whose marks date from before this caution. No flag: as last seen. */
export function useStaleFreePassBits(
  flag: SimFlag | null | undefined,
  cars: readonly StandingsCar[],
): StaleFreePassBits {
  const [state] = useState(createStaleFreePassState);
  if (flag) updateStaleFreePass(state, isCautionFlag(flag), cars);
  return { freePass: state.stale, waveAround: state.staleWave };
}
