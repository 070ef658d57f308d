// What the editors keep in files of their own.
import type { DesignKind } from '../../../common/domain/designVersions.ts';
import type { Folders } from '../../shell/folders.ts';
import type { Log } from '../../shell/log.ts';
import type { SettingsStore } from '../../shell/settings/store.ts';
import { type MediaStores, openMediaStores } from '../stores/openMediaStores.ts';

export function openHubStores(
  folders: Pick<Folders, 'versions' | 'mediaLibrary' | 'clips'>,
  settings: SettingsStore,
  log: Log,
): Promise<MediaStores> {
  const lives = (kind: DesignKind, id: string) =>
    kind === 'graphic'
      ? Boolean(settings.getOverlayDraft(id) ?? settings.getPublishedOverlay(id))
      : Boolean(settings.getDraft(id) ?? settings.getTheme(id));
  return openMediaStores(folders, log, lives);
}
