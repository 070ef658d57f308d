// What the editors keep in files of their own, and the folders that uploads go to.
import type { DesignKind } from '#common/domain/designVersions.ts';
import { deleteBrokenWrites } from '../../lib/deleteBrokenWrites.ts';
import type { Folders } from '../../lib/folders.ts';
import type { Log } from '../../lib/log.ts';
import type { SettingsStore } from '../../settings/store.ts';
import { type MediaStores, openMediaStores } from '../stores/openMediaStores.ts';

export async function openHubStores(
  folders: Pick<Folders, 'versions' | 'mediaLibrary' | 'clips' | 'bumpers' | 'carnum' | 'incidentCaptures'>,
  settings: SettingsStore,
  log: Log,
): Promise<MediaStores> {
  // The service may have ended in the middle of a film.
  await Promise.all([folders.bumpers, folders.carnum, folders.incidentCaptures].map(deleteBrokenWrites));
  const lives = (kind: DesignKind, id: string) =>
    kind === 'graphic'
      ? Boolean(settings.graphics.draft.get(id) ?? settings.graphics.published.get(id))
      : Boolean(settings.themes.draft.get(id) ?? settings.themes.published.get(id));
  return openMediaStores(folders, log, lives);
}
