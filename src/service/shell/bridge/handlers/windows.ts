/*
 * Serves the calls that open, list, close and fit windows, and three switches kept in the
 * settings. Windows are told apart by their keys: "panel:" starts that of a popped-out panel,
 * while "preview" and keys that start with "overlay:" count as previews. The open windows are
 * asked for at each call, so no list of them is kept here.
 */
import type { WindowBridge } from '#common/domain/bridge/windows.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Settings } from '#common/domain/settings.ts';
import type { Usage } from '../../usage/usage.ts';
import { largestPicture } from '../../windows/area.ts';
import type { Windows } from '../../windows/windows.ts';
import { windowEntry } from '../../windows/windowTable.ts';
import { asName, asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

type WindowSettings = Pick<Settings, 'previewsOnTop' | 'previewOverlay' | 'startMaximized'>;

const MAX_PREVIEWS = 12;

export function registerWindows(
  bridge: BridgeServer,
  deps: {
    settings: { get(): WindowSettings; update(patch: Partial<Settings>): void };
    /** Of the race that is shown here, also when it is another machine's. */
    sceneConfig(): SceneConfig;
    windows: Windows;
    trackEvent?: Usage['trackEvent'];
  },
): void {
  const { settings, windows } = deps;
  // A function, not a value: windows come and go between calls.
  const previews = () => windows.list().filter(({ key }) => isPreview(key));

  bridge.register<WindowBridge>({
    async showWindow(_caller, key) {
      await windows.open(asText(key));
    },
    async openCommentatorWindow() {
      await windows.open('commentator');
    },
    async popOutPanel(_caller, id, title) {
      // Without a usable name nothing opens and the call still resolves; a window that fails to
      // open rejects it instead.
      const panel = asName(id);
      if (!panel) return;
      deps.trackEvent?.('panel_popped_out', { panel });
      const window = await windows.open(`panel:${panel}`, asText(title));
      // The caller then keeps the panel where it was.
      if (!window) throw new Error('the window did not open');
    },
    async closeAllPreviews() {
      // All are closed side by side; if one close fails, the call rejects.
      await Promise.all(previews().map(({ window }) => window.close({ force: true })));
    },
    listPreviewWindows() {
      const config = deps.sceneConfig();
      // These are previews that could be opened, taken from the scene, not the windows that are
      // open now.
      const shown = overlayRegistry.filter(({ key }) => isOverlayOn(config, key));
      // "preview" comes first, so the cap of 12 never cuts it and leaves room for 11 overlays, in
      // the order of the registry.
      const keys = ['preview', ...shown.map(({ key }) => `overlay:${key}`)].slice(0, MAX_PREVIEWS);
      // A key without an entry in the window table serves as its own title.
      return keys.map((key) => ({ key, title: windowEntry(key)?.title ?? key }));
    },
    async fitPreviewToDisplay(caller) {
      // A preview fits only itself; a call from another kind of window, such as the control
      // window, fits all open previews.
      const wanted =
        caller.kind === 'preview' ? previews().filter(({ key }) => key === caller.key) : previews();
      for (const { window } of wanted) {
        // Each window is measured on its own display, as previews may be spread over several. The
        // maximized state is ended along with it, so that the new bounds count.
        await window.setBounds({ ...largestPicture(await window.display()), maximized: false });
      }
    },
    getPreviewsOnTop: () => settings.get().previewsOnTop,
    setPreviewsOnTop: (_caller, on) => settings.update({ previewsOnTop: on === true }),
    getPreviewOverlay: () => settings.get().previewOverlay,
    setPreviewOverlay: (_caller, on) => settings.update({ previewOverlay: on === true }),
    getStartMaximized: () => settings.get().startMaximized,
    setStartMaximized: (_caller, on) => settings.update({ startMaximized: on === true }),
  });
}

/**
 * Must match the keys that listPreviewWindows hands out, or closing and fitting would miss some of
 * them.
 */
function isPreview(key: string): boolean {
  return key === 'preview' || key.startsWith('overlay:');
}
