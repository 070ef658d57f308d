// The drawn tracks. The files are written outside of the pages, which only read them, once.
import { useEffect, useMemo, useState } from 'react';
import { type TrackData, type TrackEntry, trackEntry } from '#common/domain/tracks.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { serviceBack } from '../../core/live/pageClient.ts';
import { isDemoPage } from '../../core/page/pageKind.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';

/** Null when they can't be had. */
let loaded: TrackData | null | undefined;
let loading: Promise<TrackData | null> | undefined;

/** Before a service that gave no answer is asked again; at once when it is back. */
const RETRY_MS = 5000;

/** Null when the service answers that the files can't be had: they aren't asked for again before the page is loaded anew. */
export function loadTrackData(): Promise<TrackData | null> {
  loading ??= fetchTrackData().then((data) => {
    loaded = data;
    return data;
  });
  return loading;
}

export function preloadTrackData(): void {
  void loadTrackData();
}

/** Null for a track that nobody has drawn; undefined until that is known. */
export function useTrackEntry(trackId: number | null | undefined): TrackEntry | null | undefined {
  const data = useTrackData();
  const id = Number.isInteger(trackId) ? Number(trackId) : 0;
  return useMemo(() => (id > 0 ? data && trackEntry(data, id) : null), [data, id]);
}

/** Null until the files are there. */
export function useTrackInfo(): TrackData['info'] | null {
  return useTrackData()?.info ?? null;
}

function useTrackData(): TrackData | null | undefined {
  const [data, setData] = useState(loaded);
  useEffect(() => {
    let gone = false;
    void loadTrackData().then((found) => {
      if (!gone) setData(found);
    });
    return () => {
      gone = true;
    };
  }, []);
  return data;
}

async function fetchTrackData(): Promise<TrackData | null> {
  if (typeof fetch === 'undefined' || isDemoPage()) return null;
  const files = ['track_info.json', 'track_settings.json'];
  try {
    const [info, settings] = await Promise.all(files.map(fetchTable));
    return { info: info as TrackData['info'], settings: settings as TrackData['settings'] };
  } catch (error) {
    console.warn('[QOR] the track maps could not be loaded:', error);
    return null;
  }
}

async function fetchTable(file: string): Promise<Readonly<Record<string, unknown>>> {
  const { ok, status, body } = await fetchAnswered(pageAssetUrl(`track_info_data/${file}`));
  if (!ok) throw new Error(`${file}: ${status}`);
  const table: unknown = JSON.parse(body);
  if (!isRecord(table)) throw new Error(`${file} holds no table`);
  return table;
}

/** A page in OBS lives for days: a service that was away for a moment must not cost it the track. */
export async function fetchAnswered(address: string) {
  for (;;) {
    try {
      const response = await fetch(address);
      return { ok: response.ok, status: response.status, body: await response.text() };
    } catch {
      await serviceBack(RETRY_MS);
    }
  }
}
