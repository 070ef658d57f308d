import { useMemo } from 'react';
import type { Topic } from '#common/domain/live/payloads.ts';
import { useCustomData } from '../data/customData.ts';
import { withSampleTables } from '../preview/race/sampleTables.ts';
import { raceTopics } from '../preview/race/usePreviewRace.ts';
import { type LiveSnapshot, useLiveSnapshot, useRaceSource } from '../values/liveSnapshot.ts';

const posted: readonly Topic[] = [...raceTopics, 'customData', 'calculatedData'];

/**
 * The race as it is, for pictures that leave the house: nothing is made up beside it. The operator's own tables are as he
 * edits them. Null while there is no race.
 */
export function usePostedRace(): LiveSnapshot | null {
  const race = useLiveSnapshot(posted, { isPlain: true });
  const isThere = useRaceSource() !== 'sample';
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
