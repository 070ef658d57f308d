// The race that the studio's pictures show: the live one, or an invented one while there is none.
import { useMemo } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { Race } from '../../../editor/preview/race/field.ts';
import { usePreviewRace } from '../../../editor/preview/race/usePreviewRace.ts';
import { useTrackProfile } from '../../../logic/trackMap/trackProfile.ts';

/** Pictures are judged, not driven by. */
const PERIOD_MS = 1000;

/** A track that comes with the program, for pictures on one that isn't drawn. */
const sampleTrack = {
  trackId: 990002,
  trackName: 'Veldmoor Circuit',
  trackCity: 'Veldmoor',
  trackCountry: 'Belgium',
  trackLengthM: 3600,
  trackNumTurns: 13,
  sectorStartPct: [],
} satisfies Partial<SessionPayload>;

export interface StudioRace {
  readonly race: Race;
  /** The same on a track that is drawn. */
  readonly onTrack: Race;
  /** That track is a sample. */
  readonly isSampleTrack: boolean;
}

export function useStudioRace(): StudioRace {
  const { race } = usePreviewRace(true, PERIOD_MS, null);
  const isSampleTrack = useTrackProfile(race.session?.trackId) === null;
  return useMemo(() => {
    const { session } = race;
    const onTrack = isSampleTrack && session ? { ...race, session: { ...session, ...sampleTrack } } : race;
    return { race, onTrack, isSampleTrack };
  }, [race, isSampleTrack]);
}
