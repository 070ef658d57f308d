/*
 * Feeds each render's inputs to one sequence kept in state and returns its latest wipe.
 */
import { useEffect, useState } from 'react';
import { useSessionReset } from '../../../../core/live/sessionHooks.ts';
import { createFlagSequence, type WipeInputs, type WipeState } from './flagSequence.ts';

/** The wipe that runs over the tower now; null without one. */
export function usePylonFlagSequence(inputs: WipeInputs): WipeState | null {
  const [wipe, setWipe] = useState<WipeState | null>(null);
  const [sequence] = useState(() => createFlagSequence(setWipe));
  // Without a dependency list this follows each render; inputs equal to the last ones play
  // nothing.
  useEffect(() => sequence.update(inputs));
  useEffect(() => sequence.stop, [sequence]);
  useSessionReset(sequence.reset);
  return wipe;
}
