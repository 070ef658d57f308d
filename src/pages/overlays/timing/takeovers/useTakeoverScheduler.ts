import { useEffect, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import {
  createTakeoverSchedule,
  noPlay,
  type TakeoverInputs,
  type TakeoverPlay,
} from './takeoverSchedule.ts';

/** What the board shows now. Only for components that know the settings: the first ones that it sees fire nothing. */
export function useTakeoverScheduler(inputs: Omit<TakeoverInputs, 'reduced'>): TakeoverPlay {
  const [play, setPlay] = useState(noPlay);
  const [schedule] = useState(() => createTakeoverSchedule(setPlay));
  useEffect(() => schedule.update({ ...inputs, reduced: motionReduced() }));
  useEffect(() => schedule.stop, [schedule]);
  useSessionReset(schedule.reset);
  return play;
}
