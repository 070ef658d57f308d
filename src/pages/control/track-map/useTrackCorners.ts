import equal from 'fast-deep-equal';
import { useEffect, useMemo, useState } from 'react';
import { builtInTrackCorners, type TrackCorner } from '#common/domain/tracks.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';

export interface TrackCorners {
  /** In the order of the lap. */
  readonly corners: readonly TrackCorner[];
  /** The operator's own, not those that came with the track. */
  readonly isCustom: boolean;
  /** Null brings back those that came with the track. False when it could not be sent. */
  readonly change: (corners: readonly TrackCorner[] | null) => boolean;
}

const none: readonly TrackCorner[] = [];

/** The corners of the session's track. A change shows at once, and until the service tells of another list. */
export function useTrackCorners(): TrackCorners {
  const trackId = useTopic('session', (session) => session.trackId) ?? 0;
  const own = useTopic('session', (session) => session.cornerOverrides, equal) ?? null;
  const file = useCornersFile();
  const shipped = useMemo(() => builtInTrackCorners(file, trackId) ?? none, [file, trackId]);
  const stored = own ?? shipped;
  const [edited, setEdited] = useState({ stored, corners: stored });
  return {
    corners: edited.stored === stored ? edited.corners : stored,
    isCustom: own !== null,
    change(corners) {
      const isSent = getOverlayHubClient().setTrackCorners(trackId, corners && [...corners]);
      if (isSent) setEdited({ stored, corners: corners ?? shipped });
      return isSent;
    },
  };
}

let loading: Promise<unknown> | null = null;

function useCornersFile(): unknown {
  const [file, setFile] = useState<unknown>(null);
  useEffect(() => {
    let gone = false;
    loading ??= fetchCorners();
    void loading.then((found) => {
      if (!gone) setFile(found);
    });
    return () => {
      gone = true;
    };
  }, []);
  return file;
}

async function fetchCorners(): Promise<unknown> {
  try {
    const response = await fetch(pageAssetUrl('track_info_data/track_corners.json'));
    if (!response.ok) throw new Error(String(response.status));
    return await response.json();
  } catch (error) {
    console.warn('[QOR] the corners of the tracks could not be loaded:', error);
    loading = null;
    return null;
  }
}
