// The road of a sample: simulator, race model, hub, pages.
import { once } from 'node:events';
import type { Server } from 'node:http';
import type { SceneConfig } from '../../common/domain/scene/sceneConfig.ts';
import type { OverlayHub } from '../hub/contracts.ts';
import { createOverlayServer } from '../hub/server/server.ts';
import { createOverlayHub } from '../hub/ws/overlayHub.ts';
import { RaceModel } from '../race/model/raceModel.ts';
import type { Simulator } from '../sim/types.ts';
import type { Environment } from './environment.ts';
import type { Log } from './log.ts';
import type { SettingsStore } from './settings/store.ts';

export interface RaceRuntimeOptions {
  env: Pick<Environment, 'bind' | 'originGuard'>;
  port: number;
  /** The built pages. */
  rendererDir: string;
  settings: SettingsStore;
  simulator: Simulator;
  onSceneConfigChange(config: SceneConfig): void;
  log: Log;
}

export interface RaceRuntime {
  hub: OverlayHub;
  server: Server;
  stop(): Promise<void>;
}

/** Resolves once it listens. */
export async function startRaceRuntime(options: RaceRuntimeOptions): Promise<RaceRuntime> {
  const { env, port, rendererDir, settings, simulator, log } = options;
  const { telemetry, adapter, director } = simulator;
  // Read once, as the starting state for the hub and the server. Later changes made through the
  // hub go back to the settings by the callbacks below.
  const { theme, sceneConfig, seriesNames, classNames, classColors, trackCorners, leagueId, lanAccessKey } =
    settings.get();
  // The picture module is loaded only when the simulator has a mock field; otherwise the list
  // stays empty.
  const routes = simulator.mockField ? [(await import('../sim/mock/carPictures.ts')).carPictureRoutes] : [];

  const server = createOverlayServer({
    rendererDir,
    guardMode: env.originGuard,
    accessKey: lanAccessKey,
    routes: () => routes,
    // A function, so that each call reads the telemetry status and recovery notice of that moment,
    // not those of the start.
    status: () => ({ telemetry: telemetry.status, settingsRecovery: settings.recoveryNotice() }),
    log,
  });
  const hub = createOverlayHub({
    server,
    guardMode: env.originGuard,
    accessKey: lanAccessKey,
    log,
    meta: {
      theme,
      sceneConfig,
      seriesNames,
      classNames,
      classColors,
      trackCorners,
      leagueId,
      telemetrySource: simulator.label,
    },
    onThemeChange: settings.setTheme,
    // The settings take the config first, so whoever is told by the option already finds it
    // stored.
    onSceneConfigChange(config) {
      settings.replaceSceneConfig(config);
      options.onSceneConfigChange(config);
    },
    onSeriesNamesChange: settings.setSeriesNames,
    onClassNamesChange: settings.setClassNames,
    onClassColorsChange: settings.setClassColors,
    onTrackCornersChange: settings.setTrackCorners,
    // The hub supplies the links; only the log is added here, turned from a level argument into a
    // call of the matching log method, with the fields copied into a fresh object.
    createRaceModel: (links) =>
      new RaceModel({ ...links, log: (level, message, fields) => log[level](message, { ...fields }) }),
  });

  // Both listeners are attached before the telemetry starts, so that nothing emitted during the
  // start is missed.
  telemetry.on('tick', (state) => hub.pushState(state));
  telemetry.on('status', (status) => log.info(`[telemetry] status: ${status}`));
  await telemetry.start();
  await adapter?.start();
  hub.start();
  server.listen(port, env.bind);
  // Rejects if the server emits an error first, for example because the port is taken; the
  // caller's start then fails with that error.
  await once(server, 'listening');

  return {
    hub,
    server,
    // Runs from source to output: telemetry and adapter stop before the hub they feed, and the
    // server goes after the hub. Each await finishes before the next begins, so a rejection ends
    // the sequence there.
    async stop() {
      await telemetry.stop();
      await adapter?.stop();
      await director.dispose?.();
      await hub.stop();
      server.close();
      // `close` only refuses new connections; open ones, such as a page's keep-alive, would
      // otherwise hold the server.
      server.closeAllConnections();
      // Comes last, so that settings changed while the rest was stopping are written too.
      await settings.flushSave();
    },
  };
}
