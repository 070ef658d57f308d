import { useTopic } from '../live/topicHooks.ts';

/** There are drivers, but the simulator tells nobody's member ID: nothing can be kept for a single one of them. */
export function useLacksMemberIds(): boolean {
  return (
    useTopic('standings', ({ cars }) => cars.length > 0 && cars.every(({ custId }) => !(custId > 0))) ?? false
  );
}
