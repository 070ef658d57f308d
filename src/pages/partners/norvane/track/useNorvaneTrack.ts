import type { TrackProfile } from '#common/domain/tracks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useTrackProfile } from '../../../logic/trackMap/trackProfile.ts';

/** The track of the session, while the overlay is drawn in the look that has track graphics; null when it isn't drawn. */
export function useNorvaneTrack(): TrackProfile | null {
  const inLook = useOverlayThemeId() === 'norvane';
  const trackId = useTopic('session', (session) => session.trackId);
  return useTrackProfile(inLook ? trackId : null) ?? null;
}
