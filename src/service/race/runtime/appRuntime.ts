// Turns a ready service into a running broadcast: simulator, race model, hub and server, started and stopped in order.
import { once } from 'node:events';
import { emptySimState } from '../../../common/domain/live/simState.ts';
import { normaliseRegionClaim } from '../../../common/domain/regions.ts';
import type { SceneConfig } from '../../../common/domain/scene/sceneConfig.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';
import { createOverlayServer } from '../../hub/server/server.ts';
import { isLoopback } from '../../hub/ws/originGuard.ts';
import { createOverlayHub } from '../../hub/ws/overlayHub.ts';
import type { SourceStatus } from '../../sim/types.ts';
import { RaceModel } from '../model/raceModel.ts';
import { captureFinishReports } from '../store/captureFinishReports.ts';
import { DIAGNOSTICS_MS, HEALTH_MS, LEAGUE_SYNC_MS } from './constants.ts';
import type { AppRuntime, AppRuntimeOptions } from './contracts.ts';
import { diagnosticLine } from './diagnostics.ts';
import { createEnrichment } from './enrichState.ts';
import { createLiveries } from './liveries.ts';
import { loadMockDrivers } from './mockDrivers.ts';
import { onAirChangeNotice, onAirDifferences } from './onAirChanges.ts';
import { PerfSampler } from './perfSampler.ts';
import { findPublishedDoc } from './publishedDocs.ts';
import { createLinkReceiver } from './receiver.ts';
import { type AttachEvent, SimAttachTracker } from './simAttachTracker.ts';
import { createSimControls } from './simControls.ts';
import { watchStaleOverlays } from './staleOverlays.ts';
import { stopAll } from './stopAll.ts';
import { TelemetryWatchdog } from './telemetryWatchdog.ts';
import { themeLinkedDocIds } from './themeLinkedDocs.ts';
import { createRuntimeTick } from './tick.ts';

/** Resolves once the pages are served. */
export async function createAppRuntime(options: AppRuntimeOptions): Promise<AppRuntime> {
  const { env, port, settings, simulator, reportStore, lapRecorder, carImages, usage, log } = options;
  const { league = {}, now = Date.now } = options;
  const { telemetry, adapter, director, keys, mockField, mockModes } = simulator;
  const link = options.linkReceiver ? createLinkReceiver(options.linkReceiver) : null;
  // Asked anew at each use, because a link sender may become active or inactive while the service
  // runs. Null means that nothing is passed on, which is why callers write `sender()?.`.
  const sender = () => (league.linkSender?.active ? league.linkSender : null);
  const mockDrivers = mockModes.full || mockModes.demo ? await loadMockDrivers() : null;

  const { lanAccessKey, ...stored } = settings.get();
  const server = createOverlayServer({
    rendererDir: options.rendererDir,
    guardMode: env.originGuard,
    accessKey: lanAccessKey,
    // `runtime` is declared much further down. This callback and the next may name it only because
    // they run later: if one were called while the server is being created, it would throw a
    // ReferenceError.
    routes: () => options.routes?.(runtime) ?? [],
    status: () => runtime.status(),
    log,
  });
  // Without a listener, an 'error' event of the server would be thrown and could end the process.
  server.on('error', (error) => log.error(`[runtime] http server error: ${error.message}`));

  const hub = createOverlayHub({
    server,
    guardMode: env.originGuard,
    accessKey: lanAccessKey,
    log,
    ...(usage && { usage }),
    ...(link && { forwardClientMessage: (msg) => link.send({ t: 'client', msg }) }),
    hasLinkReceivers: () => (sender()?.status().receivers ?? 0) > 0,
    meta: {
      rosterLoaded: (league.rosters?.().csv.size ?? 0) > 0,
      theme: options.linkReceiver?.startMeta?.theme ?? stored.theme,
      sceneConfig: options.linkReceiver?.startMeta?.sceneConfig ?? stored.sceneConfig,
      seriesNames: stored.seriesNames,
      classNames: stored.classNames,
      classColors: stored.classColors,
      trackCorners: stored.trackCorners,
      subsessionFinishes: options.subsessionFinishes ?? [],
      telemetrySource: simulator.label,
      leagueId: stored.leagueId,
    },
    // The order matters: `refreshDesigns` puts the ids of the documents linked from the theme into
    // the hub's meta, and the push after it sends them along with the theme. It reads
    // `hub.meta.theme`, so the hub must hold the new theme before it calls this.
    onThemeChange(theme) {
      settings.setTheme(theme);
      refreshDesigns();
      sender()?.pushMeta(hub.meta);
    },
    onSceneConfigChange,
    onSeriesNamesChange: settings.setSeriesNames,
    onClassNamesChange: settings.setClassNames,
    onClassColorsChange: settings.setClassColors,
    onTrackCornersChange: settings.setTrackCorners,
    onPitLaneChange: () => sender()?.pushMeta(hub.meta),
    resolveOverlayDoc: (id) => findPublishedDoc(settings, id),
    resolveOverlayRegion: (id) => normaliseRegionClaim(settings.getPublishedOverlay(id)?.region),
    // Later entries win: `options.model` may replace what the hub passes in `links`, but not
    // `league`, `log` or `now`.
    createRaceModel: (links) =>
      new RaceModel({
        ...links,
        ...options.model,
        league,
        log: (level, message, fields) => log[level](message, { ...fields }),
        now,
      }),
  });
  const { publisher } = hub;
  const sceneConfig = () => hub.meta.sceneConfig;

  // The two checks and `stop` are held back for `status` and `stop` of the runtime below. All
  // other controls become part of the runtime as they are.
  const {
    isGoLiveStalled,
    isKeyBlocked,
    stop: stopControls,
    ...controls
  } = createSimControls({
    director,
    keys,
    state: () => publisher.latestState(),
    sceneConfig,
    shots: options.shots,
    now,
    log,
  });
  const enrichment = createEnrichment({
    settings,
    hub,
    league,
    mockProfiles: mockDrivers?.profiles ?? null,
    isReceiver: link !== null,
  });
  const liveries = createLiveries(
    carImages,
    (liveryCacheWarm) => hub.setRuntimeMeta({ liveryCacheWarm }),
    log,
  );
  // Without a report store this stays undefined, and `captureReport` in the tick does nothing.
  const reports =
    reportStore &&
    captureFinishReports({
      store: reportStore,
      seriesName: (id) => hub.meta.seriesNames[id] ?? null,
      now,
      cautionCount: () => publisher.displayedCautionCount(),
    });
  const tick = createRuntimeTick({
    hub,
    settings,
    league,
    enrichment,
    liveries,
    mockDrivers,
    mockField,
    isReceiver: link !== null,
    captureReport: (state) => reports?.onTick(state),
    recordLaps: (state) => lapRecorder?.onTick(state),
    grabShot: (moment) => controls.grabShot({ moment }),
    refreshChampionship,
    now,
    log,
  });

  // Only a source set up as 'other' is asked which simulator it has, through its snapshot. Until
  // there is one, the answer stays 'other'.
  const simName = () => (simulator.sim === 'other' ? telemetry.getSnapshot()?.sim : simulator.sim) ?? 'other';
  const attach = new SimAttachTracker({
    sessionKind: () => telemetry.getSnapshot()?.sessionKind ?? null,
    broadcastLive: hub.broadcastLive,
    sim: simName,
    now,
  });
  const watchdog = new TelemetryWatchdog(telemetry, { now });
  const perf = new PerfSampler({
    simPerf: () => telemetry.getSimPerf(),
    sessionKey() {
      const state = telemetry.getSnapshot();
      return state && historySessionKey(state);
    },
    now,
  });
  // An empty state takes the place of the last one, here and on linked receivers, so that pages
  // don't go on showing a race whose source has gone. The remembered liveries go with it.
  const staleOverlays = watchStaleOverlays((reason) => {
    log.info(`[runtime] ${reason} — clearing stale overlays`);
    const empty = emptySimState();
    hub.pushState(empty);
    sender()?.pushState(empty);
    liveries.forget();
  });
  const onAirSources = {
    league,
    enrichment,
    settings,
    isReceiver: link !== null,
    // Neither a mock race nor a source that is still searching counts as racing.
    isRacing: () => simulator.label !== 'mock' && telemetry.status !== 'searching',
  };

  // The push sends `hub.meta` and not `config`, so it relies on the hub having taken over the new
  // config before it calls this. Settings come first, so that whatever reads them in the later
  // steps finds the new config.
  function onSceneConfigChange(config: SceneConfig) {
    settings.replaceSceneConfig(config);
    configureSource(config);
    options.onSceneConfigChange(config);
    noteDirector(config);
    sender()?.pushMeta(hub.meta);
    league.refreshHistory?.();
  }

  // Both setters are optional, and a source without them keeps its own order and grid.
  function configureSource({ liveOrder, grid }: SceneConfig) {
    telemetry.setLiveOrder?.(liveOrder);
    telemetry.setGridInvert?.(grid.invert);
  }

  // A director that is armed but not enabled counts as not armed. A receiver notes nothing.
  function noteDirector({ autoDirector }: SceneConfig) {
    if (!link) usage?.noteDirectorArmed(autoDirector.enabled && autoDirector.armed);
  }

  function refreshDesigns() {
    hub.setRuntimeMeta({ themeLinkedDocIds: themeLinkedDocIds(hub.meta.theme, settings) });
  }

  function refreshChampionship() {
    const championship = settings.getChampionship();
    const all = settings.getAllChampionships();
    const id = settings.getActiveChampionshipId();
    const { meta } = hub;
    // Compares objects by identity, which is cheap enough to repeat often. A championship that was
    // changed in place would look the same here and not be published, so changes have to arrive as
    // new objects.
    const isSame =
      championship === meta.championship && all === meta.championshipsAll && id === meta.championshipId;
    if (!isSame) hub.setChampionship(championship, all, false, id);
  }

  function track(events: readonly AttachEvent[]) {
    for (const { name, props } of events) {
      usage?.trackEvent(name, props);
      if (name === 'sim_connected') usage?.noteSimAttached();
    }
  }

  function onStatus(status: SourceStatus) {
    log.info(`[telemetry] status: ${status}`);
    // The tracker is told of the status even without `usage`, since only the reporting inside
    // `track` is optional.
    track(attach.onStatus(status));
    sender()?.pushStatus(status);
    staleOverlays.onStatus(status);
  }

  // On a receiver the link's count of restarts replaces the watchdog's, because the later spread
  // wins. The health is written to the hub's meta before that meta is pushed, so receivers don't
  // get an older value with it.
  function pushHealth() {
    const health = { ...watchdog.health(), ...(link && { restarts: link.restarts() }) };
    hub.setRuntimeMeta({ health });
    usage?.noteHealth(health.restarts, health.status === 'stale' ? 1 : 0);
    sender()?.pushHealth(health);
    sender()?.pushMeta(hub.meta);
  }

  const timers: NodeJS.Timeout[] = [];
  // Intervals have to be started through here: `stop` clears those in `timers` and knows of no
  // others.
  function every(ms: number, action: () => void) {
    timers.push(setInterval(action, ms));
  }
  // Set only after the runtime has been built. Until then, and without `usage`, the stop step
  // finds undefined and does nothing.
  let forgetContext: (() => void) | undefined;

  const runtime: AppRuntime = {
    ...controls,
    hub,
    telemetry,
    director,
    server,
    settings,
    reportStore: reportStore ?? null,
    lapRecorder: lapRecorder ?? null,
    status: () => ({
      telemetry: telemetry.status,
      simKeyBlocked: isKeyBlocked(),
      goLiveStalled: isGoLiveStalled(),
      settingsRecovery: settings.recoveryNotice(),
      maxCarsLimit: telemetry.getMaxCarsLimit(),
      sessionParseFailing: telemetry.getSessionParseFailing(),
      perf: perf.status(),
    }),
    ...(link && {
      // `intent` is left out of the message when it is undefined, but null or false would be sent.
      forwardDirector: (action, params, intent) =>
        link.send({ t: 'director', action, params, ...(intent !== undefined && { intent }) }),
    }),
    lastField: tick.lastField,
    forgetSplit: tick.forgetSplit,
    refreshDesigns,
    refreshChampionship,
    // The id is read back after it was set, so the hub and the roster follow what the settings
    // hold, even where that differs from the argument.
    setLeagueId(leagueId) {
      settings.setLeagueId(leagueId);
      const stored = settings.get().leagueId;
      hub.setRuntimeMeta({ leagueId: stored });
      league.refreshLeagueRoster?.(stored);
    },
    onAirDifferences: () => onAirDifferences(onAirSources),
    onAirChangeNotice: () => onAirChangeNotice(onAirSources),
    dismissOnAirChangeNotice(leagueId) {
      if (leagueId) settings.markOnAirNoticeDone(leagueId);
    },
    // Files are cleared first, then what `liveries` remembers, and only then is the current field
    // warmed again. Warming earlier would fill a cache that is about to be emptied. Without an
    // image cache the result is 0, and without a snapshot nothing is warmed yet.
    async refreshCarImages() {
      link?.send({ t: 'refreshCarImages' });
      const cleared = (await carImages?.clear()) ?? 0;
      liveries.forget();
      const state = telemetry.getSnapshot();
      if (state) liveries.warm(state);
      log.info(`[runtime] car image cache cleared: ${cleared} files`);
      return cleared;
    },
    stop: () =>
      stopAll(
        {
          timers() {
            for (const timer of timers) clearInterval(timer);
            staleOverlays.cancel();
            stopControls();
          },
          league: () => league.stop?.(),
          watchdog: () => watchdog.stop(),
          perf: () => perf.stop(),
          link: () => link?.close(),
          telemetry: () => telemetry.stop(),
          adapter: () => adapter?.stop(),
          usage: () => forgetContext?.(),
          director: () => director.dispose?.(),
          keys: () => keys.dispose?.(),
          reports: () => reportStore?.dispose(),
          showcallerBests: () => options.showcallerBests?.dispose?.(),
          laps: () => lapRecorder?.dispose(),
          linkSender: () => league.linkSender?.stop(),
          hub: hub.stop,
          async server() {
            // A server that never listened, or has closed already, leaves nothing to wait for.
            if (!server.listening) return;
            // Listens for 'close' before closing, so the event can't be missed. It is awaited only
            // at the end, because it comes once the remaining connections have ended.
            const closed = once(server, 'close');
            server.close();
            // A browser source that plays a video would hold it open.
            server.closeAllConnections();
            await closed;
          },
          settings: settings.flushSave,
        },
        log,
      ),
  };

  refreshDesigns();
  hub.onShowcaller((payload) => sender()?.pushShowcaller(payload));
  hub.onRaceControl((block) => sender()?.pushRaceControl(block));
  if (options.showcallerBests) publisher.setShowcallerStore(options.showcallerBests);
  noteDirector(sceneConfig());
  if (!link) refreshChampionship();
  league.start?.(runtime);
  // A receiver doesn't sync the league itself. Elsewhere the first sync is called directly, since
  // an interval would let a whole `LEAGUE_SYNC_MS` pass before it.
  if (!link) {
    league.sync?.();
    every(LEAGUE_SYNC_MS, () => league.sync?.());
  }
  league.refreshHistory?.();
  every(LEAGUE_SYNC_MS, () => league.refreshHistory?.());
  // The values are worked out when the context is asked for, not now. An active sender without
  // receivers still reports 'none'.
  forgetContext = usage?.registerContext(() => ({
    sim: simName(),
    dataLink: link ? 'receiver' : sender()?.status().receivers ? 'sender' : 'none',
    leagueLinked: Boolean(settings.getChampionship()?.config.cloudSeason),
  }));

  // The handlers are attached before `telemetry.start()`, or ticks and statuses sent while it
  // starts would be lost. A tick first calls off a pending clearing of the overlays, so that a
  // source which is back in time keeps its picture.
  telemetry.on('tick', (state) => {
    staleOverlays.cancel();
    track(attach.onTick());
    tick.run(state);
  });
  telemetry.on('status', onStatus);
  // Live order and grid are set before the source starts, so its first state can already follow
  // them.
  configureSource(sceneConfig());
  // The source and then the adapter must have started before the hub does, and the pages are
  // served last. If either fails, the returned promise rejects and the port is not opened.
  await telemetry.start();
  await adapter?.start();
  hub.start();
  link?.connect({ hub, usage, refreshDesigns, log });
  watchdog.start();
  perf.start();
  every(HEALTH_MS, pushHealth);
  if (env.diagnosticLines)
    every(DIAGNOSTICS_MS, () => log.info(diagnosticLine(telemetry.status, publisher.latestState())));

  server.listen(port, env.bind);
  // `once` also rejects when the server emits 'error' first, as with a port already in use. The
  // caller then gets the error, and the handler near the top logs it.
  await once(server, 'listening');
  const isLocal = isLoopback(env.bind);
  const exposure = isLocal
    ? `loopback; origin guard: ${env.originGuard}; set QOR_BIND=0.0.0.0 for LAN`
    : `exposed on the LAN; origin guard: ${env.originGuard}`;
  log.info(`[runtime] http+ws listening on http://${env.bind}:${port} (${exposure})`);
  if (!isLocal) log.warn('[runtime] the whole network can watch; changes need the access key');
  return runtime;
}
