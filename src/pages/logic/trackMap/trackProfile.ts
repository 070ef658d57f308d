// The descriptions that tracks are drawn from: a file a track, read once for the life of the page.
import { useEffect, useState } from 'react';
import { parseTrackProfile } from '#common/domain/trackProfile.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { isDemoPage } from '../../core/page/pageKind.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';
import { fetchAnswered } from './trackData.ts';

/** Null: there is none for the track. */
const known = new Map<number, TrackProfile | null>();
const loading = new Map<number, Promise<TrackProfile | null>>();

/** Null for a track that isn't drawn; never rejects. */
export function loadTrackProfile(trackId: number): Promise<TrackProfile | null> {
  const found = known.get(trackId);
  if (found !== undefined) return Promise.resolve(found);
  if (!isWholeWithin(trackId, 1) || typeof fetch === 'undefined' || isDemoPage())
    return Promise.resolve(null);
  const pending = loading.get(trackId) ?? fetchProfile(trackId).finally(() => loading.delete(trackId));
  loading.set(trackId, pending);
  return pending;
}

/** Null for a track that isn't drawn; undefined until that is known. */
export function useTrackProfile(trackId: number | null | undefined): TrackProfile | null | undefined {
  const id = trackId ?? 0;
  const [loaded, setLoaded] = useState<{ id: number; profile: TrackProfile | null }>();
  useEffect(() => {
    let gone = false;
    void loadTrackProfile(id).then((profile) => {
      if (!gone) setLoaded({ id, profile });
    });
    return () => {
      gone = true;
    };
  }, [id]);
  return loaded?.id === id ? loaded.profile : known.get(id);
}

async function fetchProfile(trackId: number): Promise<TrackProfile | null> {
  const { ok, body } = await fetchAnswered(pageAssetUrl(`track_info_data/profiles/${trackId}.json`));
  const profile = ok ? readProfile(body) : null;
  const own = profile?.trackId === trackId ? profile : null;
  known.set(trackId, own);
  return own;
}

function readProfile(body: string): TrackProfile | null {
  try {
    return parseTrackProfile(JSON.parse(body));
  } catch {
    return null;
  }
}
