/*
 * Joins camera group, replay, session, covering graphics and single sources into one picture, with
 * defaults for topics that have not arrived.
 */
import equal from 'fast-deep-equal';
import type { LivePicture } from '#common/domain/scene/visibility.ts';
import { pictureOfSession } from '#common/race/sceneMoment.ts';
import { useCameraGroupName } from '../../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useCoveredOverlays, useSingleSources } from '../../monitor/obsSources.ts';

/**
 * Kept outside the hook so that the fallback is the same object on each render.
 */
const noSession = { raceOver: false, session: null };

/** What of the picture decides whether a graphic shows. */
export function useLivePicture(): Required<LivePicture> {
  const cameraGroup = useCameraGroupName();
  const replay = useTopic('director', (director) => director.replay.state !== 'live') ?? false;
  // `pictureOfSession` yields an object, so it is compared by content and not by identity.
  const { raceOver, session } = useTopic('session', pictureOfSession, equal) ?? noSession;
  const covered = useCoveredOverlays();
  return { cameraGroup, replay, raceOver, session, covered, sources: useSingleSources() };
}
