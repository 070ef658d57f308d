/*
 * Gathers in one object what a guest's command may refer to. Overlays, cues, popouts and themes
 * come from fixed registries, the rest from the runtime at each call, so a check needs a fresh
 * result. Before the first state the camera groups are an empty list.
 */
import { popoutKeys } from '#common/domain/columns/surfaces.ts';
import { OVERLAY_CUES } from '#common/domain/control/cues.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { graphicLiveState } from '../../hub/server/controlSurface.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';

/** What guests may choose from. The same lists tell whether a command names something that exists. */
export function showLists(runtime: Pick<AppRuntime, 'hub' | 'settings'>) {
  const { hub } = runtime;
  return {
    overlays: overlayRegistry.map(({ key }) => key),
    cues: OVERLAY_CUES.map(({ key }) => key),
    bumpers: hub.listBumpers(),
    stings: hub.listStings(),
    popouts: popoutKeys,
    themes: themeList.map(({ id }) => id),
    cameraGroups: hub.publisher.latestState()?.cameraGroups ?? [],
    graphics: graphicLiveState(runtime).customGraphics,
  };
}
