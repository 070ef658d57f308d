import { useState } from 'react';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

/** Whether the race has begun while the grid was on: viewers want to see the start. A grid of later plays to its end. */
export function useRaceHasBegun(isOn: boolean): boolean {
  const isAhead = useTopic(
    'session',
    (now) => isBeforeStart(now.sessionKind, now.racePhase),
    Object.is,
    isOn,
  );
  const [sawGrid, setSawGrid] = useState(false);
  const sees = isOn && (sawGrid || isAhead === true);
  if (sees !== sawGrid) setSawGrid(sees);
  return sees && isAhead === false;
}
