// What the hub keeps for the pages: operators' designs and media, the tables of the show, pictures of cars.
import { validateThemeDoc } from '#common/document/theme/validateThemeDoc.ts';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import type { AppBridge } from '#common/domain/bridge/app.ts';
import { operatorAllowed } from '#common/domain/operatorAllowed.ts';
import { type DamageablePart, damageableParts } from '#common/domain/profileFaults.ts';
import { createDataScopeStores } from '../document/store/createDataScopeStores.ts';
import { encodeShot } from '../race/store/encodeShot.ts';
import { SimShotImporter } from '../race/store/simShotImporter.ts';
import { registerDataScopes } from '../shell/bridge/handlers/dataScopes.ts';
import type { Room, RoomDeps } from '../shell/room.ts';
import { createEditorDesk } from './editorTools/createEditorDesk.ts';
import { createCarPaints } from './images/carPaints.ts';
import { createImageCache } from './images/createImageCache.ts';
import { absentDriverUrl } from './images/simRenderer.ts';
import { openHubStores } from './server/openHubStores.ts';
import { artFinder } from './server/pictures.ts';
import { hubRoutes } from './server/routes.ts';
import { openRulings } from './stores/openRulings.ts';

/**
 * Everything kept on disk is opened before the room is handed back, and a failure to open the
 * stores or the rulings rejects the whole call. The routes and the bridge then close over the same
 * stores, so both work on one state.
 */
export async function hubRoom(deps: RoomDeps): Promise<Room> {
  const { env, folders, settings, simulator, usage, log, links, studioAccess } = deps;
  const stores = await openHubStores(folders, settings, log);
  const rulings = await openRulings(folders.events, log);
  /** Another league's tables are on air in place of those that can't be read. */
  let isLeagueReplaced = false;
  const leagues = await createDataScopeStores({
    folder: folders.leagueData,
    settings,
    // Drafts first, then published designs, listed afresh at each call.
    documents: () => [...settings.graphics.draft.list(), ...settings.graphics.published.list()],
    // The flag is never taken back, so the tables count as damaged for as long as this room lives.
    warn(line) {
      console.error(line);
      isLeagueReplaced = true;
    },
    log,
  });
  const images = createImageCache({
    folder: folders.carImages,
    // An empty folder name counts as not known, hence `||` and not `??`.
    paintsDir: () => env.paintFolder || null,
    // Looked up at each call, so a link that is set later still counts. Null makes the cache ask
    // the simulator on this machine.
    linkRenderUrl: (paintUrl) => links.linkRenderUrl?.(paintUrl) ?? null,
    log,
  });
  // Asked only for a driver who is neither in the field nor remembered, while all cars share one
  // model. Null leaves the car without a paint.
  const carPaints = createCarPaints((custId, carPath) =>
    absentDriverUrl(custId, carPath, env.paintFolder || null),
  );
  /** They open again at the next start, if somebody has mended their files. */
  const isClosed = (part: DamageablePart) =>
    (part === 'tables' && (isLeagueReplaced || !leagues.customData.live())) ||
    (part === 'drivers' && links.roster?.isDamaged() === true) ||
    (part === 'media' && !stores.mediaLibrary.get().ok) ||
    (part === 'clips' && !stores.clips.list().ok) ||
    (part === 'history' && stores.versions.hasLostFile);
  const editor = createEditorDesk(deps);
  // `links.art` can't be set here with the others: it needs the pictures that arrive with
  // `routes`.
  links.dataScopes = leagues;
  links.images = images;
  links.clips = stores.clips;

  return {
    runtime: {
      customData: leagues.customData,
      // Worked out anew at each call. A part is named once, even if its designs are damaged and
      // its store is closed too; null means that nothing is.
      damage() {
        const parts = damageableParts.filter((part) => settings.damagedDesigns.has(part) || isClosed(part));
        return parts.length > 0 ? { parts, folder: folders.userData } : null;
      },
      carImages: { observe: carPaints.observe, prewarm: images.prewarm, clear: images.clear },
      shots: new SimShotImporter({
        store: stores.mediaLibrary,
        screenshotsDir: () => simulator.shotsFolder?.() ?? null,
        encode: encodeShot,
        log,
      }),
    },
    routes(runtime, pictures) {
      // This room's own entries come after the spread, so they win over entries of the same name
      // in `pictures`. The art finder and the routes share this one object.
      const shown = { ...pictures, images, carPaints, linkArt: links.linkArt };
      links.art = artFinder(shown);
      return hubRoutes({
        runtime,
        folders,
        mockField: simulator.mockField,
        // Access is asked for at each check, not once when the routes are built, so a change
        // counts from the next request.
        canEdit: () => studioAccess().canEdit,
        mayEditData: () => operatorAllowed(studioAccess()),
        fireCommand: deps.fireCommand,
        rulings,
        noteFeatureUsed: usage.feature,
        noteDirectorRequest: usage.noteDirectorRequest,
        ...stores,
        leagues,
        feeds: links.feeds,
        pictures: shown,
        elsewhere: links.linkMedia,
        editor,
        checkLook: (look) => validateThemeDoc(look),
        checkGraphic: (graphic) => validateGraphicDoc(graphic),
      });
    },
    register(bridge) {
      registerDataScopes(bridge, leagues);
      bridge.register<AppBridge>({
        // The caller plays no part: a milestone is reported the same way whoever sends it.
        reportEditorMilestone: (_caller, report) => editor.usage.reportEditorMilestone(report),
      });
    },
    stop: { name: 'editor.stop', run: editor.stop },
  };
}
