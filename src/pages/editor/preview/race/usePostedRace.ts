import { useMemo } from 'react';
import type { Topic } from '#common/domain/live/payloads.ts';
import { displayNumbersOf, remapDisplayNumbers } from '../../../core/live/remapNumbers.ts';
import { useCustomData } from '../../data/customData.ts';
import { type LiveSnapshot, useLiveSnapshot, useRaceSource } from '../../values/liveSnapshot.ts';
import { withSampleTables } from './sampleTables.ts';
import { raceTopics } from './usePreviewRace.ts';

const posted: readonly Topic[] = [...raceTopics, 'customData', 'calculatedData'];
const nothing: readonly Topic[] = [];

/** Cars carry the numbers that viewers know. */
function withAirNumbers(race: LiveSnapshot): LiveSnapshot {
  const numbers = race.session && displayNumbersOf(race.session);
  if (!numbers) return race;
  const payloads = Object.entries(race).map(([topic, payload]) => [
    topic,
    remapDisplayNumbers(payload, numbers),
  ]);
  return Object.fromEntries(payloads);
}

/**
 * The race as it is, for pictures that leave the house: nothing is made up beside it. The operator's own tables are as he
 * edits them. Null while there is no race, or nobody wants it.
 */
export function usePostedRace(isWanted = true): LiveSnapshot | null {
  const live = useLiveSnapshot(isWanted ? posted : nothing, { isPlain: true });
  const race = useMemo(() => withAirNumbers(live), [live]);
  const isThere = useRaceSource() !== 'sample' && isWanted;
  const { tables, revision } = useCustomData(({ working, stored }) => ({
    tables: working,
    revision: stored?.revision ?? 0,
  }));
  return useMemo(() => {
    if (!isThere) return null;
    if (!tables) return race;
    return withSampleTables(race, { tables, revision, isMadeUp: false, previewAs: null, names: new Map() })
      .race;
  }, [race, isThere, tables, revision]);
}
