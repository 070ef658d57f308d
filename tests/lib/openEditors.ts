/*
 * Builds a complete hub for editor tests on top of a running test runtime: stores in its temporary
 * folder, the hub's routes over them, and two ways to ask the server. The runtime has to come
 * first, because the stores take its settings and the requests go to its server; the routes are
 * filled in afterwards. `send` hands back the bare answer, while `done` fails the test when
 * something was refused.
 */
import { join } from 'node:path';
import { expect } from 'vitest';
import { validateThemeDoc } from '#common/document/theme/validateThemeDoc.ts';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { createDataScopeStores } from '../../src/service/document/store/createDataScopeStores.ts';
import type { Route } from '../../src/service/hub/contracts.ts';
import { openHubStores } from '../../src/service/hub/server/openHubStores.ts';
import { type HubRouteOptions, hubRoutes } from '../../src/service/hub/server/routes.ts';
import { openRulings } from '../../src/service/hub/stores/openRulings.ts';
import { askServer } from './askServer.ts';
import { openRuntime } from './openRuntime.ts';

/** An installation with all stores of the editors, and the checks of the running product. */
export async function openEditors(options: Partial<HubRouteOptions> = {}) {
  // The function given to the runtime reads this variable when it is called, so it finds the
  // routes assigned further down. Handing over the array itself would pin the empty one.
  let routes: Route[] = [];
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const { runtime, mock, folder } = await openRuntime({
    race: { start: 'green', cars: 4 },
    routes: () => [routes],
  });
  const inFolder = (name: string) => join(folder, name);
  const uploads = { bumpers: folder, carnum: folder, incidentCaptures: folder };
  const files = {
    versions: inFolder('versions.json'),
    mediaLibrary: inFolder('media.json'),
    clips: inFolder('clips'),
  };
  const leagues = await createDataScopeStores({
    folder: inFolder('league-data'),
    settings: runtime.settings,
    documents: () => [],
    warn() {},
    log,
  });
  // Later entries win: `options` is spread last, so a test can swap a permission, a check or a
  // whole store.
  routes = hubRoutes({
    ...{ runtime, leagues, mockField: null, folders: uploads },
    ...(await openHubStores({ ...files, ...uploads }, runtime.settings, log)),
    canEdit: () => true,
    mayEditData: () => true,
    fireCommand: () => false,
    rulings: await openRulings(folder, log),
    noteFeatureUsed() {},
    checkLook: (look) => validateThemeDoc(look),
    checkGraphic: (graphic) => validateGraphicDoc(graphic),
    ...options,
  });
  const send = askServer(runtime.server);
  /** Fails with the answer of what was refused. */
  async function done<T = Record<string, unknown>>(path: string, body?: object): Promise<T> {
    const { json, status } = await send(path, body && { body });
    // Comes before the status, so that a refusal shows its path and whole answer and not just a
    // number.
    expect(json, `${path}: ${JSON.stringify(json)}`).not.toMatchObject({ ok: false });
    expect(status).toBe(200);
    return json as T;
  }
  return { settings: runtime.settings, hub: runtime.hub, mock, send, done };
}
