/*
 * Picks the scheduled round for the track out of the scene's league schedule and has it worded;
 * with no such round the fallback name stands alone.
 */
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { roundTitle } from './roundTitle.ts';

/** The season's round at this track: "Round 3 · Ring". */
export function useRoundTitle(trackId: number, fallbackName: string): string {
  return useSceneValue(({ leagueSchedule }) =>
    roundTitle(roundForTrack(leagueSchedule.rounds, trackId), fallbackName),
  );
}
