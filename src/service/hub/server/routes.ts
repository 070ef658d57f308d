// All that the local server answers beside pages: joined here, written in one file a group.
import { graphicClipIds } from '#common/document/graphicClipIds.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { asCounted } from '#common/league/points/countedResult.ts';
import type { DataScopeStores } from '../../document/store/createDataScopeStores.ts';
import type { Folders } from '../../lib/folders.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { findPublishedGraphic } from '../../settings/publishedGraphics.ts';
import type { MockField } from '../../sim/types.ts';
import { ensureOverlayClips, withDeliveredClips } from '../bundles/bundleParts.ts';
import type { Route } from '../contracts.ts';
import type { EditorDesk } from '../editorTools/createEditorDesk.ts';
import { soundProbe } from '../probes/soundProbe.ts';
import { stingProbe } from '../probes/stingProbe.ts';
import type { ClipLibrary, DataFeeds, MediaLibraryStore, VersionStore } from '../stores/contracts.ts';
import type { Rulings } from '../stores/openRulings.ts';
import { bumperRoutes } from './bumperMedia.ts';
import { bundleRoutes } from './bundleRoutes.ts';
import { checkDesign } from './checkDesign.ts';
import { clipRoutes } from './clipRoutes.ts';
import { controlSurfaceRoutes } from './controlSurface.ts';
import { customDataRoutes } from './customDataRoutes.ts';
import { type DesignCheck, type DesignRouteOptions, guardWrites } from './designStore.ts';
import { directorRoutes, type NoteDirectorRequest } from './director.ts';
import { feedRoutes } from './feedRoutes.ts';
import type { SendFromElsewhere } from './files.ts';
import { graphicRoutes } from './graphicRoutes.ts';
import { incidentCaptureRoutes } from './incidentCaptures.ts';
import { lookRoutes } from './lookRoutes.ts';
import { mediaLibraryRoutes } from './mediaLibraryRoutes.ts';
import { mockStateRoutes } from './mockState.ts';
import { numberArtRoutes } from './numberArt.ts';
import { type PictureOptions, pictureRoutes } from './pictures.ts';
import { getJson, succeed } from './replies.ts';
import { versionRoutes } from './versionRoutes.ts';

/** An absent store answers that it is not there. */
export interface HubRouteOptions {
  runtime: AppRuntime;
  folders: Pick<Folders, 'bumpers' | 'carnum' | 'incidentCaptures'>;
  mockField: MockField | null;
  /** Whether the user may change looks and graphics. */
  canEdit(): boolean;
  /** Whether the user may change the tables of the show. */
  mayEditData(): boolean;
  /** Hands a command to the window that runs it; false when none is open. */
  fireCommand(id: string): boolean;
  rulings: Rulings;
  noteFeatureUsed(feature: string): void;
  noteDirectorRequest?: NoteDirectorRequest;
  pictures?: Omit<PictureOptions, 'cars'>;
  versions?: VersionStore;
  mediaLibrary?: MediaLibraryStore;
  clips?: ClipLibrary;
  leagues?: DataScopeStores;
  feeds?: DataFeeds;
  editor?: EditorDesk;
  /** Where uploaded files may be that this machine hasn't got. */
  elsewhere?: SendFromElsewhere | undefined;
  /** What a look or a graphic must be, beyond an id and a name. */
  checkLook?: DesignCheck;
  checkGraphic?: DesignCheck;
}

export function hubRoutes(options: HubRouteOptions): Route[] {
  const { runtime, folders, noteFeatureUsed, versions, mediaLibrary, leagues, editor: desk } = options;
  const { hub, settings } = runtime;
  const clips = options.clips && withDeliveredClips(options.clips, settings);
  const none = (names: readonly string[]) => Object.fromEntries(names.map((name) => [name, null]));
  const designs: DesignRouteOptions = {
    store: settings,
    checkLook: options.checkLook ?? checkDesign,
    checkGraphic: options.checkGraphic ?? checkDesign,
    ...(versions && { versions }),
    ensureClips: (documents) => ensureOverlayClips(documents, clips, settings),
    ...(desk && { noteScenesReplaced: desk.usage.noteScenesReplaced }),
    refreshDesigns: runtime.refreshDesigns,
    isSwitchedOn: (id) => isOverlayOn(hub.meta.sceneConfig, graphicKey(id)),
    startOffAir(ids) {
      if (runtime.forwardDirector) return;
      const early = ids.filter((id) => designs.isSwitchedOn(id) && !findPublishedGraphic(settings, id));
      if (early.length > 0) hub.setSceneConfig({ features: none(early.map(graphicKey)) });
    },
    forgetGraphics(ids) {
      // A receiver's graphics are its own, the settings are those of the race that it shows.
      if (runtime.forwardDirector) return;
      hub.setSceneConfig({ features: none(ids.map(graphicKey)), customGraphicLive: none(ids) });
      hub.forgetDesignStings(ids);
    },
  };
  const clipsInUse = () =>
    graphicClipIds([
      ...settings.graphics.draft.list(),
      ...settings.graphics.published.list(),
      // Of the machine whose race is shown here: its operator may have one on air.
      ...settings.received.graphics.list(),
      ...settings.templates.list(),
    ]);
  const editor = [
    ...lookRoutes(designs),
    ...graphicRoutes(designs),
    ...bundleRoutes({
      ...designs,
      mediaLibrary,
      clips,
      show: settings.get,
      tables() {
        const tables = leagues?.customData.get();
        return tables?.ok ? tables.state.draft : [];
      },
    }),
    ...versionRoutes(designs),
    ...mediaLibraryRoutes(mediaLibrary, noteFeatureUsed),
    ...clipRoutes({ clips, clipsInUse, noteFeatureUsed }),
  ];
  const all = [
    ...directorRoutes(runtime, options.rulings, options.noteDirectorRequest),
    ...controlSurfaceRoutes(options),
    ...bumperRoutes({
      folder: folders.bumpers,
      elsewhere: options.elsewhere,
      probes: { sting: stingProbe, sound: soundProbe },
    }),
    ...numberArtRoutes(folders.carnum, {
      elsewhere: options.elsewhere,
      users: () => [hub.meta.sceneConfig, settings.get()],
    }),
    ...incidentCaptureRoutes(folders.incidentCaptures),
    ...pictureRoutes({ ...options.pictures, cars: () => hub.publisher.latestState()?.cars ?? [] }),
    ...mockStateRoutes(options.mockField),
    // For pictures that tell a result when the next session already runs.
    getJson('/api/editor/last-finish', async () => {
      const finish = await runtime.reportStore?.latest(settings.getActiveDataScope());
      return succeed({ finish: asCounted(finish ?? null, hub.meta) });
    }),
    ...guardWrites(editor, options.canEdit),
    ...(desk?.routes(runtime, {
      designs,
      canEdit: options.canEdit,
      ...{ tables: leagues?.customData, mockField: options.mockField },
    }) ?? []),
    ...guardWrites(
      [...customDataRoutes({ leagues, noteFeatureUsed }), ...feedRoutes(options.feeds)],
      options.mayEditData,
    ),
  ];
  return desk ? desk.counted(all) : all;
}
