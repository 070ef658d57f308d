import { useState } from 'react';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

/**
 * Whether the race has begun while the grid was on, or its lights have come on: viewers want to see the start. A grid of
 * later plays to its end.
 */
export function useRaceHasBegun(isOn: boolean): boolean {
  const isAhead = useTopic('session', (now) => isBeforeStart(now.sessionKind, now.racePhase));
  const isStanding = useTopic('session', ({ standingStart }) => standingStart);
  // Also before the grid is on: the light that the page last heard of could be an old one.
  const light = useTopic('liveData', ({ startLight }) => startLight, Object.is, isAhead === true);
  const isLit = light === 'set' || (light === 'ready' && isStanding === true);
  const [saw, setSaw] = useState({ grid: false, dark: false });
  const grid = isOn && (saw.grid || isAhead === true);
  // Who calls the grid up under the lights wants to see it.
  const dark = isOn && (saw.dark || (isAhead === true && light !== undefined && !isLit));
  if (grid !== saw.grid || dark !== saw.dark) setSaw({ grid, dark });
  return grid && (isAhead === false || (dark && isLit));
}
