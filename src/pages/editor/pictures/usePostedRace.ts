import type { Topic } from '#common/domain/live/payloads.ts';
import { raceTopics } from '../preview/race/usePreviewRace.ts';
import { type LiveSnapshot, useLiveSnapshot, useRaceSource } from '../values/liveSnapshot.ts';

const posted: readonly Topic[] = [...raceTopics, 'customData'];

/** The race as it is, for pictures that leave the house: nothing is made up beside it. Null while there is none. */
export function usePostedRace(): LiveSnapshot | null {
  const race = useLiveSnapshot(posted, { isPlain: true });
  return useRaceSource() === 'sample' ? null : race;
}
