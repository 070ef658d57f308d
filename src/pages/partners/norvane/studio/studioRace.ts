// The race that the studio's pictures show: the live one, or an invented one while there is none.
import { useEffect, useMemo, useRef, useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { type Race, withSession } from '../../../editor/preview/race/field.ts';
import { raceTopics } from '../../../editor/preview/race/usePreviewRace.ts';
import { useLiveSnapshot } from '../../../editor/values/liveSnapshot.ts';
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
  const race = useRaceAsItIs();
  const isSampleTrack = useTrackProfile(race.session?.trackId) === null;
  return useMemo(() => {
    const { session } = race;
    const onTrack = isSampleTrack && session ? { ...race, session: { ...session, ...sampleTrack } } : race;
    return { race, onTrack, isSampleTrack };
  }, [race, isSampleTrack]);
}

/** Nothing is made up beside what the race tells: viewers would wait for it in vain. */
function useRaceAsItIs(): Race {
  const live = useLiveSnapshot(raceTopics);
  const latest = useRef(live);
  const [shown, setShown] = useState(live);
  useEffect(() => {
    latest.current = live;
  }, [live]);
  useEffect(() => {
    const timer = setInterval(() => setShown(latest.current), PERIOD_MS);
    return () => clearInterval(timer);
  }, []);
  // An advert that is on air plays there alone.
  return useMemo(() => withSession(shown, { activeBumper: null }), [shown]);
}
