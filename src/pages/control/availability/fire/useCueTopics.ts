import { useTopic } from '../../../core/live/topicHooks.ts';
import { historyOverlays } from '../availabilityContext.ts';

/** Has the window listen to what only this cue depends on: else it can't tell that there is nothing to show. */
export function useCueTopics(key: string): void {
  useTopic('leagueHistory', heard, Object.is, historyOverlays.includes(key));
  useTopic('championship', heard, Object.is, key === 'norvane-championship');
}

const heard = () => true;
