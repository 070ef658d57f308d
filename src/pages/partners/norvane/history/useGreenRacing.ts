/*
 * Feeds the flag of one live topic into the selector of another, so both decide.
 */
import { useTopic } from '../../../core/live/topicHooks.ts';
import { isGreenRacing } from './subjects.ts';

/** Undefined while no session is known. */
export function useGreenRacing(): boolean | undefined {
  const flag = useTopic('liveData', (live) => live.flag);
  return useTopic('session', (session) => isGreenRacing(session, flag));
}
