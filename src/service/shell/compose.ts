// Builds all services in their order and hands each what it needs.
import { readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { documentsFolders } from '../lib/documentsFolders.ts';
import { readEnvironment } from '../lib/environment.ts';
import type { Folders } from '../lib/folders.ts';
import { guardRequests } from '../lib/guardRequests.ts';
import { iracingFolder } from '../lib/iracingFolder.ts';
import { appLog } from '../lib/log.ts';
import { createOriginGuard, isBlocked } from '../lib/originGuard.ts';
import { userFolder } from '../lib/userFolder.ts';
import type { LinkEnvSettings } from '../relay/datalink/linkEnvSettings.ts';
import { createAppRuntime } from '../runtime/appRuntime.ts';
import { openSecretBox } from '../settings/secretBox.ts';
import { openSettings } from '../settings/store.ts';
import { createSimulator } from '../sim/createSimulator.ts';
import { sendFeedback } from './account/feedback.ts';
import { openAccount } from './account/openAccount.ts';
import { describeAddresses, describeNetwork, networkAddress } from './addresses.ts';
import { registerAccount } from './bridge/handlers/account.ts';
import { registerApp } from './bridge/handlers/app.ts';
import { registerBackup } from './bridge/handlers/backup.ts';
import { registerGraphics } from './bridge/handlers/gpu.ts';
import { registerHotkeys } from './bridge/handlers/hotkeys.ts';
import { registerReports } from './bridge/handlers/reports.ts';
import { registerSetups } from './bridge/handlers/setups.ts';
import { registerSimulator } from './bridge/handlers/simulator.ts';
import { registerStudioAccess } from './bridge/handlers/studioAccess.ts';
import { registerWindows } from './bridge/handlers/windows.ts';
import { bridgeServer } from './bridge/server.ts';
import { describeSystem, publicSettings, saveDiagnostics } from './diagnostics.ts';
import { createHost } from './host/createHost.ts';
import { findBrowser } from './host/findBrowser.ts';
import { createGlobalHotkeys } from './hotkeys.ts';
import type { InstanceLock } from './instanceLock.ts';
import { joinRooms, openRooms } from './joinRooms.ts';
import { systemKeyHook } from './keyHook.ts';
import { writeNotices } from './notices.ts';
import { prepareConsole } from './prepareConsole.ts';
import { createQuit, STOP_SIGNALS } from './quit.ts';
import type { RoomDeps } from './room.ts';
import { rooms } from './rooms.ts';
import { createShowUsage } from './usage/showUsage.ts';
import { createUsage } from './usage/usage.ts';
import { createWindows } from './windows/windows.ts';
import { wipeAtNextStart } from './wipe.ts';

/**
 * The lock comes in from the caller, but its release is a step of the quit set up below.
 */
export interface ComposeOptions {
  packaged: boolean;
  folders: Folders;
  port: number;
  linkEnv: LinkEnvSettings;
  lock: InstanceLock;
}

/**
 * Three levels up from this folder is where package.json lies, so moving this module to another
 * depth breaks the path.
 */
const root = join(import.meta.dirname, '..', '..', '..');
/**
 * Read while the module loads: a missing or malformed package.json throws before compose is ever
 * called.
 */
const appVersion: string = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).version;

/** Resolves when the pages are served and the windows are on their way. */
export async function compose(options: ComposeOptions): Promise<{ focus(): void }> {
  const { packaged, folders, port, linkEnv, lock } = options;
  // For all that ask, libraries too.
  globalThis.fetch = guardRequests();
  const variables = readEnvironment(process.env, packaged);
  const documents = await documentsFolders(process.env, homedir());
  // The `||` lets an empty variable fall through to the simulator's own paint folder. An empty
  // text at the end means there is none, and createSimulator gets null for it.
  const paintFolder = variables.paintFolder || iracingFolder(documents, 'paint') || '';
  const env = { ...variables, paintFolder };
  const origin = `http://127.0.0.1:${port}`;
  const log = appLog;
  // Opened ahead of the first step that is handed the log or writes to it.
  log.open({ folder: folders.logs, level: env.logLevel, terminal: !packaged });
  if (process.platform === 'win32') {
    prepareConsole().catch((error) =>
      log.warn('[start] a click into the terminal can stop the show', { error }),
    );
  }
  // Comes before the settings, which are opened with it.
  const secretBox = await openSecretBox(folders.userData, log);
  const settings = await openSettings({ ...folders, secretBox, log });
  // Only the saved bounds are emptied, the other window settings stay. It has to happen before the
  // windows are restored further down.
  if (process.argv.includes('--reset-windows')) {
    settings.update({ windows: { ...settings.get().windows, bounds: {} } });
  }

  // The variable wins over the stored mode: with "off" in the environment and "gl" in the
  // settings, the host gets "off". The same variable goes to registerGraphics as fixedMode.
  const { host, missing } = createHost({
    browser: env.browser,
    windows: env.windows,
    sessionFolder: folders.session,
    hiddenFolder: folders.hiddenSession,
    origin,
    gpuMode: env.gpuMode || settings.get().gpuMode,
    gpuCrashTest: env.gpuCrashTest,
    fakeCameras: env.fakeCameras,
    log,
  });
  // False when windows are switched off and also when createHost reports something missing.
  // Hotkeys, the restoring of windows and focus all depend on it.
  const hasWindows = env.windows && !missing;
  const simulator = await createSimulator({
    env,
    settings: settings.get(),
    linkOf: settings.getSimulatorLink,
    log,
    port,
    profileFolder: folders.userData,
    eventsFolder: folders.events,
    paintsDir: env.paintFolder || null,
    documents,
    // Looks up runtime only when chat arrives. That const is set further down, and a call before
    // then would throw.
    onChatLines: (lines) => runtime.hearChat(lines),
  });
  const { account, hosted, backend } = await openAccount({
    env,
    settings,
    secretBox,
    folders,
    appVersion,
    log,
  });
  const usage = createUsage({
    // Asked through a function, so a changed consent counts from the next question on and needs no
    // restart.
    consent: () => settings.get().telemetryConsent,
    backend,
    mock: env.mock,
    appVersion,
  });
  const showUsage = createShowUsage(usage);

  const guard = createOriginGuard({
    mode: env.originGuard,
    label: 'bridge',
    // The guard is needed by the bridge before the server exists, so the address is looked up only
    // when the guard asks for it.
    address: () => runtime.server.address(),
    warn: (line) => log.warn(line),
  });
  const bridge = bridgeServer({
    appVersion,
    capabilities: host.capabilities,
    allowRequest: (request) => !isBlocked(guard, request, 'WS upgrade /bridge'),
    log,
  });
  const studioAccess = registerStudioAccess(bridge, { settings, role: account.role });
  // The studio access was given the account's role, so it has to hear when the account changes.
  account.onChange(studioAccess.changed);
  registerAccount(bridge, account);

  // Handed to the rooms empty. The backup handlers read roster and dataScopes from this same
  // object, and only when asked, so entries set after this point are seen.
  const links: RoomDeps['links'] = {};
  // fireCommand can be passed here because function declarations are hoisted, but it uses windows
  // and must not run before that const is set.
  const opened = await openRooms(rooms, {
    appVersion,
    env,
    folders,
    settings,
    secretBox,
    simulator,
    host,
    log,
    account,
    hosted,
    fireCommand,
    usage: showUsage,
    studioAccess: studioAccess.get,
    // The arrows put off the lookup: restart and isRestarting are consts that get their values
    // only after the runtime is there.
    restart: () => restart(),
    isRestarting: () => isRestarting(),
    linkEnv,
    links,
  });
  const { pictures, ...house } = joinRooms(opened, log);
  const { trackEvent } = usage;
  // The first change of the configuration can come while the runtime opens.
  const hotkeys = createGlobalHotkeys({
    openHook: systemKeyHook,
    // A hotkey counts as used only if a window was there to take the command.
    onFired(id) {
      if (fireCommand(id)) trackEvent('hotkey');
    },
    onStatus: (status) => bridge.publish('onGlobalHotkeyStatus', status),
    log,
  });
  // The last await of this function. Callbacks given to earlier services can rely on runtime only
  // once this has resolved.
  const runtime = await createAppRuntime({
    ...house.runtime,
    env,
    port,
    rendererDir: process.env.QOR_PAGES_DIR || join(root, 'build', 'pages'),
    settings,
    simulator,
    // The parameter hides the outer runtime, which has no value while the runtime is still being
    // created.
    routes: (runtime) => [house.routes(runtime, pictures)],
    usage: showUsage,
    onSceneConfigChange: ({ hotkeyBindings }) => void (hasWindows && hotkeys.sync(hotkeyBindings)),
    log,
  });
  house.register(bridge, runtime);
  // From here to the return nothing awaits, so no connection can come in before the remaining
  // handlers are registered. An await in between would let a client meet a bridge that lacks some
  // of them.
  runtime.server.on('upgrade', bridge.upgrade);

  // The steps are listed with users ahead of what they use: windows before the bridge and the
  // host, the usage summary before usage itself. The log comes last so that the others can still
  // write to it.
  const { quit, interrupt, terminate, isRestarting } = createQuit({
    save: settings.flushSave,
    // The windows are asked to close only after the question about reports was answered with yes;
    // a no leaves them open.
    mayQuit: async () => (await askAboutReports()) && (await windows.closeAll()),
    tellAsked: () =>
      console.log('QOR-TV waits for an answer in its window. Press Ctrl+C again to close it without one.'),
    steps: [
      { name: 'windows.stop', run: () => windows.stop() },
      { name: 'bridge.close', run: bridge.close },
      house.stop,
      { name: 'runtime.stop', run: runtime.stop, mostMs: 2500 },
      { name: 'hotkeys.stop', run: () => hotkeys.stop() },
      { name: 'usage.summarise', run: showUsage.summarise },
      { name: 'usage.stop', run: usage.stop },
      { name: 'host.close', run: host.close },
      { name: 'lock.release', run: lock.release },
      { name: 'log.close', run: log.close },
    ],
    exit: process.exit,
    log,
  });
  const restart = () => void quit({ restart: true });
  const windows = createWindows({
    host,
    bridge,
    settings,
    rally: env.rally,
    // Without a report store nothing can be pending.
    hasPendingReports: () => runtime.reportStore?.hasPending ?? false,
    // Viewers of a linked machine go on seeing its graphics without this one.
    isOnAir: () => runtime.hub.showsGraphics(),
    quit: () => void quit(),
    log,
  });

  /** Hands a command to the one window that runs it: the control window, else the panel used last. */
  function fireCommand(id: string): boolean {
    const open = windows.list();
    // Taking the last match gives the panel used last only as long as the list is ordered by use.
    // With "panel:a" and "panel:b" open and no control window, "panel:b" gets the command.
    const target =
      open.find(({ key }) => key === 'control') ?? open.findLast(({ key }) => key.startsWith('panel:'));
    // With neither a control window nor a panel open, nothing is published and the answer is
    // false.
    return target !== undefined && bridge.publish('onGlobalHotkeyFired', id, target.key);
  }

  // The access key is read once here, so a key changed later is not in this address until the next
  // start.
  const network = networkAddress(env.bind, port, settings.get().lanAccessKey);
  registerApp(bridge, {
    appVersion,
    networkAddress: network,
    writeNotices: () => writeNotices(root, folders.notices),
    settings,
    host,
    windows,
    usage,
    // Backend and access token are fetched for each feedback, as either may have changed since the
    // start.
    sendFeedback: async (feedback) =>
      sendFeedback({ backend: backend(), appVersion, accessToken: await account.getAccessToken() }, feedback),
    log,
  });
  registerBackup(bridge, {
    settings,
    roster: () => links.roster,
    leagues: () => links.dataScopes,
    // Unlike the shared restart, this one also passes force.
    restart: () => void quit({ force: true, restart: true }),
    // The sources run only when an archive is asked for. A failing gpuInfo becomes text, so the
    // rest of system.json survives it. The downloads folder is tried first, by its usual path if
    // the system names none, and the user data folder is the fallback.
    saveDiagnostics: async () =>
      saveDiagnostics({
        sources: {
          'system.json': async () => ({
            appVersion,
            packaged,
            ...describeSystem(),
            browser: findBrowser(env.browser),
            windows: host.capabilities,
            gpu: await host.gpuInfo().catch(String),
          }),
          'health.json': runtime.status,
          'services.json': () => ({ failures: showUsage.serviceFailures() }),
          'settings.json': () => publicSettings(settings.get()),
          'recent.txt': () => log.recent().join('\n'),
          ...house.diagnostics,
        },
        logFolder: folders.logs,
        folders: [(await userFolder('downloads')) ?? join(homedir(), 'Downloads'), folders.userData],
        now: new Date(),
      }),
    wipeAtNextStart: (scope) => wipeAtNextStart(folders, scope),
  });
  registerGraphics(bridge, { settings, fixedMode: env.gpuMode, host, restart });
  registerHotkeys(bridge, hotkeys);
  // mayQuit above calls this const, so it has to be set before the first quit can be asked for.
  const askAboutReports = registerReports(bridge, { store: runtime.reportStore, windows });
  registerSetups(bridge, settings);
  registerSimulator(bridge, { settings, restart });
  registerWindows(bridge, { settings, sceneConfig: () => runtime.hub.meta.sceneConfig, windows, trackEvent });

  // Closing the last window ends the whole service, by the same quit as any other way out.
  host.onEmpty(() => void quit());
  for (const signal of STOP_SIGNALS) process.on(signal, signal === 'SIGINT' ? interrupt : terminate);
  // A show goes on when one callback fails.
  process.on('uncaughtException', (error) => log.error('[service] uncaught error', { error }));

  if (hasWindows) {
    // Brings in the bindings that are already configured; later changes come through
    // onSceneConfigChange.
    void hotkeys.sync(runtime.hub.meta.sceneConfig.hotkeyBindings);
    void showWindows();
  } else {
    console.log(describeAddresses(origin, missing));
  }
  if (network) console.log(describeNetwork(network));
  // Without windows there is nothing to bring forward, and the call does nothing.
  return { focus: () => void (hasWindows && windows.open('control')) };

  async function showWindows() {
    if (settings.get().lastRunVersion !== appVersion) {
      // Awaited so that no window loads its page from a cache that is about to go. The version is
      // stored only after success, and since both outcomes are handled, the windows are restored
      // either way.
      await host.clearCache().then(
        () => settings.update({ lastRunVersion: appVersion }),
        // The windows tell what keeps them away; the next start tries again.
        (error) => log.debug('[windows] the cache was not cleared', { error: String(error) }),
      );
    }
    // When restore reports that it showed nothing, the addresses are the operator's way in.
    if (!(await windows.restore())) console.log(describeAddresses(origin, 'start'));
  }
}
