// The race that the studio's pictures show: the live one, or an invented one while there is none.
import { useMemo } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { type Race, withSession } from '../../../editor/preview/race/field.ts';
import { usePacedRace } from '../../../editor/preview/race/usePreviewRace.ts';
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
  // Not in another moment or with more than it tells: viewers would wait for that in vain.
  const now = usePacedRace(true, PERIOD_MS);
  // An advert that is on air plays there alone.
  const race = useMemo(() => withSession(now, { activeBumper: null }), [now]);
  const isSampleTrack = useTrackProfile(race.session?.trackId) === null;
  return useMemo(() => {
    const { session } = race;
    const onTrack = isSampleTrack && session ? { ...race, session: { ...session, ...sampleTrack } } : race;
    return { race, onTrack, isSampleTrack };
  }, [race, isSampleTrack]);
}
