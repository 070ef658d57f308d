// What the editors keep in files of their own.
import type { DesignKind } from '../../../common/domain/designVersions.ts';
import { mediaLibraryLimits } from '../../../common/domain/mediaLibrary.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Folders } from '../../shell/folders.ts';
import type { Log } from '../../shell/log.ts';
import type { SettingsStore } from '../../shell/settings/store.ts';
import { clipFileStorage } from '../stores/clipFiles.ts';
import { openClipLibrary } from '../stores/openClipLibrary.ts';
import { openMediaLibrary } from '../stores/openMediaLibrary.ts';
import { openVersions } from '../stores/openVersions.ts';
import type { HubRouteOptions } from './routes.ts';

export async function openHubStores(
  folders: Pick<Folders, 'versions' | 'mediaLibrary' | 'clips'>,
  settings: SettingsStore,
  log: Log,
): Promise<Required<Pick<HubRouteOptions, 'versions' | 'mediaLibrary' | 'clips'>>> {
  const lives = (kind: DesignKind, id: string) =>
    kind === 'graphic'
      ? Boolean(settings.getOverlayDraft(id) ?? settings.getPublishedOverlay(id))
      : Boolean(settings.getDraft(id) ?? settings.getTheme(id));
  const [versions, mediaLibrary, clips] = await Promise.all([
    openVersions({ storage: jsonFileStorage(folders.versions), lives, log }),
    openMediaLibrary(jsonFileStorage(folders.mediaLibrary, { maxBytes: mediaLibraryLimits.bytes }), log),
    openClipLibrary(clipFileStorage(folders.clips), log),
  ]);
  return { versions, mediaLibrary, clips };
}
