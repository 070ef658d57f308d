import { isSimId, type SimId } from '#common/domain/simulators.ts';
import { useTopic } from './topicHooks.ts';

/** Where the race comes from now: another simulator that was chosen counts after a restart. Null while nobody has told. */
export function useRunningSource(): SimId | 'sample' | null {
  const source = useTopic('session', (session) => session.source);
  if (source === 'mock') return 'sample';
  if (source === 'irsdk') return 'iracing';
  return isSimId(source) ? source : null;
}
