// Builds all services in their order and hands each what it needs.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createOriginGuard, isBlocked } from '../hub/ws/originGuard.ts';
import { registerRace } from '../race/bridge.ts';
import { createAppRuntime } from '../race/runtime/appRuntime.ts';
import { FinishReportStore } from '../race/store/finishReportStore.ts';
import { LapLog } from '../race/store/lapLog.ts';
import { LapRecorder } from '../race/store/lapRecorder.ts';
import { PendingFinishStore } from '../race/store/pendingFinishStore.ts';
import { WorkerStateStore } from '../race/store/workerStateStore.ts';
import { createSimulator } from '../sim/createSimulator.ts';
import { registerApp } from './bridge/handlers/app.ts';
import { registerBackup } from './bridge/handlers/backup.ts';
import { registerChampionships } from './bridge/handlers/championships.ts';
import { registerGraphics } from './bridge/handlers/graphics.ts';
import { registerProfiles } from './bridge/handlers/league.ts';
import { registerReports } from './bridge/handlers/reports.ts';
import { registerSetups } from './bridge/handlers/setups.ts';
import { registerSimulator } from './bridge/handlers/simulator.ts';
import { registerStudioAccess } from './bridge/handlers/studioAccess.ts';
import { registerWindows } from './bridge/handlers/windows.ts';
import { bridgeServer } from './bridge/server.ts';
import { readEnvironment } from './environment.ts';
import type { Folders } from './folders.ts';
import { createHost } from './host/createHost.ts';
import type { InstanceLock } from './instanceLock.ts';
import { appLog } from './log.ts';
import { createQuit } from './quit.ts';
import { openSecretBox } from './settings/secretBox.ts';
import { openSettings } from './settings/store.ts';
import { createWindows } from './windows/windows.ts';

export interface ComposeOptions {
  packaged: boolean;
  folders: Folders;
  port: number;
  lock: InstanceLock;
}

const root = join(import.meta.dirname, '..', '..', '..');
const appVersion: string = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).version;

/** Resolves when the pages are served and the windows are on their way. */
export async function compose({ packaged, folders, port, lock }: ComposeOptions): Promise<{ focus(): void }> {
  const env = readEnvironment(process.env, packaged);
  const origin = `http://127.0.0.1:${port}`;
  const log = appLog;
  log.open({ folder: folders.logs, level: env.logLevel, terminal: !packaged });
  const secretBox = await openSecretBox(folders.userData, log);
  const settings = await openSettings({ ...folders, secretBox, log });
  if (process.argv.includes('--reset-windows')) {
    settings.update({ windows: { ...settings.get().windows, bounds: {} } });
  }

  const { host, missing } = createHost({
    browser: env.browser,
    windows: env.windows,
    sessionFolder: folders.session,
    hiddenFolder: folders.hiddenSession,
    origin,
    gpuMode: env.gpuMode || settings.get().gpuMode,
    log,
  });
  const simulator = await createSimulator({
    env,
    settings: settings.get(),
    log,
    port,
    profileFolder: folders.userData,
    sessionStore: await WorkerStateStore.open(folders.events, log),
    paintsDir: env.paintFolder || null,
    onChatLines: (chatLines) => runtime.hub.setRuntimeMeta({ chatLines }),
  });
  const mockRoutes = simulator.mockField
    ? [(await import('../sim/mock/carPictures.ts')).carPictureRoutes]
    : [];
  const runtime = await createAppRuntime({
    env,
    port,
    rendererDir: process.env.QOR_PAGES_DIR || join(root, 'build', 'pages'),
    settings,
    simulator,
    routes: () => mockRoutes,
    reportStore: new FinishReportStore(folders.events, log),
    lapRecorder: new LapRecorder(new LapLog(folders.events, log)),
    subsessionFinishes: await new PendingFinishStore(folders.events, log).load(),
    onSceneConfigChange: () => {},
    log,
  });

  const guard = createOriginGuard({
    mode: env.originGuard,
    label: 'bridge',
    address: () => runtime.server.address(),
    warn: (line) => log.warn(line),
  });
  const bridge = bridgeServer({
    appVersion,
    capabilities: host.capabilities,
    allowRequest: (request) => !isBlocked(guard, request, 'WS upgrade /bridge'),
    log,
  });
  runtime.server.on('upgrade', bridge.upgrade);

  const quit = createQuit({
    save: settings.flushSave,
    mayQuit: () => windows.closeAll(),
    steps: [
      { name: 'runtime.stop', run: runtime.stop },
      { name: 'windows.stop', run: () => windows.stop() },
      { name: 'host.close', run: host.close },
      { name: 'lock.release', run: lock.release },
      { name: 'log.close', run: log.close },
    ],
    exit: process.exit,
    log,
  });
  const windows = createWindows({
    host,
    bridge,
    settings,
    rally: env.rally,
    hasPendingReports: () => false,
    quit: () => void quit(),
    log,
  });
  const restart = () => void quit({ restart: true });

  registerApp(bridge, {
    appVersion,
    notices: join(root, 'THIRD-PARTY-NOTICES.md'),
    settings,
    host,
    windows,
    log,
  });
  registerBackup(bridge, { settings, host, restart: () => void quit({ force: true, restart: true }) });
  registerChampionships(bridge, { settings, changed: runtime.refreshChampionship });
  registerGraphics(bridge, { settings, fixedMode: env.gpuMode, host, restart });
  registerProfiles(bridge, { settings, changed: () => {} });
  registerRace(bridge, runtime);
  registerReports(bridge);
  registerSetups(bridge, settings);
  registerSimulator(bridge, { settings, restart });
  registerStudioAccess(bridge, { settings, role: () => null });
  registerWindows(bridge, { settings, windows });

  host.onEmpty(() => void quit());
  process.on('SIGINT', () => void quit());
  for (const signal of ['SIGTERM', 'SIGHUP', 'SIGBREAK'])
    process.on(signal, () => void quit({ force: true }));

  if (env.windows && !missing) void windows.restore();
  else console.log(addresses(origin, missing));
  return { focus: () => void windows.open('control') };
}

function addresses(origin: string, missing: 'browser' | 'display' | null): string {
  const reason = {
    browser:
      'There is no Chrome, Edge or Chromium to show windows with: install one, or set QOR_BROWSER to it.',
    display: 'This machine has no display to show windows on.',
  };
  return `${missing ? `${reason[missing]}\n` : ''}For OBS: ${origin}/#/program shows the whole programme, ${origin}/#/overlay/<name> a single graphic.`;
}
