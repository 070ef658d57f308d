// The operator's clips, pictures and design versions, as the service opens them at its start.
import { dirname } from 'node:path';
import type { DesignKind } from '#common/domain/designVersions.ts';
import { mediaLibraryLimits } from '#common/domain/mediaLibrary.ts';
import { deleteBrokenWrites } from '../../lib/deleteBrokenWrites.ts';
import type { Folders } from '../../lib/folders.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { clipFileStorage } from './clipFiles.ts';
import type { ClipLibrary, MediaLibraryStore, VersionStore } from './contracts.ts';
import { openClipLibrary } from './openClipLibrary.ts';
import { openMediaLibrary } from './openMediaLibrary.ts';
import { openVersions } from './openVersions.ts';

export interface MediaStores {
  clips: ClipLibrary;
  mediaLibrary: MediaLibraryStore;
  versions: VersionStore;
}

/** `lives`: whether a draft or a published design has this id. */
export async function openMediaStores(
  folders: Pick<Folders, 'clips' | 'mediaLibrary' | 'versions'>,
  log: Pick<Log, 'warn'>,
  lives?: (kind: DesignKind, id: string) => boolean,
): Promise<MediaStores> {
  // A set, because the files may share a folder: with both JSON files in one place, it is cleaned
  // once and not twice at the same time.
  const written = new Set([folders.clips, dirname(folders.mediaLibrary), dirname(folders.versions)]);
  // Has to be finished before the stores open, since from then on they write into these folders
  // themselves.
  await Promise.all([...written].map(deleteBrokenWrites));
  // An unreadable clip index or picture library still gives a store, one that answers with an
  // error. `openVersions` can reject, for a file that is held, and then none of the stores is
  // handed out.
  const [clips, mediaLibrary, versions] = await Promise.all([
    openClipLibrary(clipFileStorage(folders.clips), log),
    openMediaLibrary(jsonFileStorage(folders.mediaLibrary, { maxBytes: mediaLibraryLimits.bytes }), log),
    openVersions({ storage: jsonFileStorage(folders.versions), log, ...(lives && { lives }) }),
  ]);
  return { clips, mediaLibrary, versions };
}
