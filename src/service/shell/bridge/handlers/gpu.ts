/*
 * Serves the graphics calls of the windows: reading the mode, storing another, naming the renderer
 * and restarting. The mode in force is worked out once, at registration, while the chosen one is
 * read from the settings at each request. Both go through usableGpuMode, so the state compares
 * like with like.
 */
import type { GpuState, GraphicsBridge } from '#common/domain/bridge/maintenance.ts';
import type { Settings } from '#common/domain/settings.ts';
import type { DesktopHost } from '../../host/desktopHost.ts';
import { usableGpuMode } from '../../host/gpuMode.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

export function registerGraphics(
  bridge: BridgeServer,
  deps: {
    settings: { get(): Pick<Settings, 'gpuMode'>; update(patch: Partial<Settings>): void };
    /** The mode that the environment fixes, "" for none. */
    fixedMode: string;
    host: Pick<DesktopHost, 'gpuInfo'>;
    /** Quits, and starts again. */
    restart(): void;
  },
): void {
  const { settings, fixedMode } = deps;
  // A non-empty fixedMode wins over the setting. Kept as a constant because setGpuMode changes
  // only what is stored, which state() then reports as restartPending.
  const activeMode = usableGpuMode(fixedMode || settings.get().gpuMode).mode;
  const state = (): GpuState => {
    const chosen = usableGpuMode(settings.get().gpuMode);
    return {
      ...chosen,
      activeMode,
      direct3d: process.platform === 'win32',
      envForced: fixedMode !== '',
      restartPending: chosen.mode !== activeMode,
      canRestart: true,
    };
  };
  bridge.register<GraphicsBridge>({
    getGpuMode: state,
    setGpuMode(_caller, mode) {
      // The page's argument is unknown input, so the usable mode is stored, not the raw text.
      settings.update({ gpuMode: usableGpuMode(asText(mode)).mode });
      return state();
    },
    async getGpuRenderer() {
      const info = await deps.host.gpuInfo();
      if (!info) throw new Error('no browser tells what draws the pages');
      return info;
    },
    restartForGpuMode: deps.restart,
  });
}
