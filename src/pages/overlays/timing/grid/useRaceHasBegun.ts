import { useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';

/** Whether the race has begun while the grid was on: viewers want to see the start. A grid of later plays to its end. */
export function useRaceHasBegun(isOn: boolean): boolean {
  const phase = useTopic('session', ({ racePhase }) => racePhase, Object.is, isOn);
  const [sawGrid, setSawGrid] = useState(false);
  const sees = isOn && (sawGrid || phase === 'pre');
  if (sees !== sawGrid) setSawGrid(sees);
  return sees && phase !== undefined && phase !== 'pre';
}
