import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { builtInTrackCorners, type TrackCorner } from '#common/domain/tracks.ts';
import type { Log } from '../lib/log.ts';

/** The corners that come with the pages, read when a race needs them. Without them turns have no names. */
export function shippedCorners(
  rendererDir: string,
  log: Pick<Log, 'warn'>,
): (trackId: number) => TrackCorner[] | null {
  let file: unknown;
  return (trackId) => {
    file ??= readCorners(join(rendererDir, 'track_info_data', 'track_corners.json'), log);
    return builtInTrackCorners(file, trackId);
  };
}

function readCorners(path: string, log: Pick<Log, 'warn'>): unknown {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch (error) {
    log.warn('[runtime] the corners of the tracks could not be read', { error: String(error) });
    return {};
  }
}
