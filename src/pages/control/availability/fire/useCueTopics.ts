import { useTopic } from '../../../core/live/topicHooks.ts';

const tellsPast: ReadonlySet<string> = new Set([
  'norvane-career',
  'norvane-head-to-head',
  'norvane-last-here',
]);

/** Has the window listen to what only this cue depends on: else it can't tell that there is nothing to show. */
export function useCueTopics(key: string): void {
  useTopic('leagueHistory', heard, Object.is, tellsPast.has(key));
  useTopic('championship', heard, Object.is, key === 'norvane-championship');
}

const heard = () => true;
