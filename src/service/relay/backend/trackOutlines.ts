/*
 * Answers track lookups at once from memory while two JSON files load in the background, so
 * callers ask again later instead of waiting.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type TrackData, type TrackEntry, trackEntry } from '#common/domain/tracks.ts';
import type { Log } from '../../lib/log.ts';

/** The outlines that come with the pages, read at the first question: until then, and without the files, null. */
export function trackOutlines(rendererDir: string, log: Pick<Log, 'warn'>) {
  // Undefined before the first question, null while loading or after a failure.
  let data: TrackData | null | undefined;
  let latest: { trackId: number; entry: TrackEntry | null } | null = null;

  async function load() {
    const read = async (file: string) =>
      JSON.parse(await readFile(join(rendererDir, 'track_info_data', file), 'utf8'));
    try {
      const [info, settings] = await Promise.all(['track_info.json', 'track_settings.json'].map(read));
      data = { info, settings };
    } catch (error) {
      log.warn('[relay] guests see no track map', { error: String(error) });
    }
  }

  return (trackId: number): TrackEntry | null => {
    if (data === undefined) {
      // Set before loading starts, so questions meanwhile don't start a second read. After a
      // failure it stays null and isn't tried again.
      data = null;
      void load();
    }
    if (!data) return null;
    // Looked up again only when the track changes; a null entry is remembered as well.
    if (latest?.trackId !== trackId) latest = { trackId, entry: trackEntry(data, trackId) };
    return latest.entry;
  };
}
