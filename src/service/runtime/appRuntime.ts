// Turns a ready service into a running broadcast: simulator, race model, hub and server, started and stopped in order.

import { broadcastMessage } from '#common/domain/chat.ts';
import { penaltyTypes } from '#common/domain/enums.ts';
import { listeners } from '#common/lib/listeners.ts';
import { isCautionTallyPartial } from '#common/race/raceStates.ts';
import { createOverlayServer } from '../hub/server/server.ts';
import { createOverlayHub } from '../hub/ws/overlayHub.ts';
import { captureFinishReports } from '../race/store/captureFinishReports.ts';
import { AWAIT_RACE_MS, DIAGNOSTICS_MS, LEAGUE_SYNC_MS } from './constants.ts';
import type { AppRuntime, AppRuntimeOptions } from './contracts.ts';
import { createRaceModel } from './createRaceModel.ts';
import { diagnosticLine } from './diagnostics.ts';
import { createEnrichment } from './enrichState.ts';
import { givenPenalties } from './givenPenalties.ts';
import { watchHealth } from './health.ts';
import { close, listen } from './listen.ts';
import { createLiveries } from './liveries.ts';
import { loadMockDrivers } from './mockDrivers.ts';
import { onAirChangeNotice, onAirDifferences } from './onAirChanges.ts';
import { createOperatorChoices } from './operatorChoices.ts';
import type { RuntimeParts } from './parts.ts';
import { createLinkReceiver } from './receiver.ts';
import { restingState } from './restingState.ts';
import { createSimControls } from './simControls.ts';
import { stopAll } from './stopAll.ts';
import { createRuntimeTick } from './tick.ts';

/** Resolves once the pages are served. */
export async function createAppRuntime(options: AppRuntimeOptions): Promise<AppRuntime> {
  const { env, settings, simulator, reportStore, lapRecorder, carImages, usage, log } = options;
  // Without league services an empty object stands in, so the code below can call each of them
  // with `?.` and needs no check of its own.
  const { league = {}, now = Date.now } = options;
  const { telemetry, adapter, director, keys, mockField, mockModes } = simulator;
  // A link exists only on a machine that shows another machine's race. `isReceiver` follows from
  // it, and with it what is left to the other machine, such as the league sync and the custom
  // tables.
  const link = options.linkReceiver ? createLinkReceiver(options.linkReceiver) : null;
  const isReceiver = link !== null;
  // Asked anew at each use, because `active` can change while the broadcast runs. Don't keep the
  // answer: whoever calls `sender()?.` sends nothing while the sender is inactive.
  const sender = () => (league.linkSender?.active ? league.linkSender : null);
  const mockDrivers = mockModes.full || mockModes.demo ? await loadMockDrivers() : null;
  const parts: RuntimeParts = { options, league, link, sender, now };
  // Read once, so that the server and the hub start with the same guard and the same key.
  const access = { guardMode: env.originGuard, accessKey: settings.get().lanAccessKey };

  const server = createOverlayServer({
    ...access,
    rendererDir: options.rendererDir,
    // `runtime` is declared further down. The arrow puts off reading it; called before that
    // declaration has run, it would throw a ReferenceError. The same holds for `status`.
    routes: () => options.routes?.(runtime) ?? [],
    status: () => runtime.status(),
    log,
  });
  // The choices need the hub, and the hub needs their `hubOptions`. The getter breaks this circle,
  // as long as nobody calls it before the next statement is done. `publish` is kept out of
  // `operator`, which is spread into the runtime as a whole.
  const { hubOptions, publish, ...operator } = createOperatorChoices(parts, () => hub);
  const hub = createOverlayHub({
    ...access,
    ...hubOptions,
    awaitRaceMs: AWAIT_RACE_MS,
    ...(options.onAirMemory && { onAirMemory: options.onAirMemory }),
    server,
    ...(usage && { usage }),
    ...(link && {
      forwardClientMessage: (msg) => void link.send({ t: 'client', msg }),
      onOwnSources: link.tellSources,
    }),
    createRaceModel: (links) => createRaceModel(parts, links),
    log,
  });
  const { publisher } = hub;

  // The two flags are taken out here and reach windows through `status()`; everything else in
  // `controls` becomes part of the runtime.
  const { isGoLiveStalled, isKeyBlocked, ...controls } = createSimControls({
    director,
    keys,
    state: () => publisher.latestState(),
    sceneConfig: () => hub.meta.sceneConfig,
    shots: options.shots,
    now,
    log,
  });
  const enrichment = createEnrichment({
    settings,
    hub,
    league,
    mockProfiles: mockDrivers?.profiles ?? null,
    isReceiver,
  });
  const liveries = createLiveries(
    carImages,
    (isWarm) => hub.setRuntimeMeta({ liveryCacheWarm: isWarm }),
    log,
  );
  const reports =
    reportStore &&
    captureFinishReports({
      store: reportStore,
      seriesName: (id) => hub.meta.seriesNames[id] ?? null,
      dataScope: settings.getActiveDataScope,
      // Null stands for "not known": without a state, or when the tally covers only part of the
      // race. A report can thus tell that from a race with 0 cautions.
      cautionCount: () => {
        const race = publisher.latestState();
        return race && !isCautionTallyPartial(race) ? publisher.displayedCautionCount() : null;
      },
      incidents: () => publisher.raceLists.lists.incidents.rows,
      now,
    });
  const tick = createRuntimeTick({
    hub,
    settings,
    league,
    enrichment,
    liveries,
    mockDrivers,
    mockField,
    isReceiver,
    now,
    log,
    captureReport: (state, simCars) => reports?.onTick(state, simCars),
    recordLaps: (state) => lapRecorder?.onTick(state),
    grabShot: (moment) => controls.grabShot({ moment }),
    refreshChampionship: operator.refreshChampionship,
  });
  // The last live state, brought to rest, goes to the hub and to an active sender alike, so that
  // this machine and the linked one show the same.
  const health = watchHealth(parts, hub, () => {
    const rest = restingState(tick.lastLive());
    hub.pushState(rest);
    sender()?.pushState(rest);
    liveries.forget();
  });
  const identities = {
    league,
    enrichment,
    settings,
    isReceiver,
    // A mock race never counts as racing, nor does a simulator that is still being searched for.
    isRacing: () => simulator.label !== 'mock' && telemetry.status !== 'searching',
  };
  const wordsToDrivers = listeners<string>();
  const penalties = givenPenalties(now, (seq) => publisher.takeBackPenalty(seq));
  const timers: NodeJS.Timeout[] = [];
  // Timers made here are collected, so the `timers` step of `stop` clears them all. A bare
  // `setInterval` would go on after it.
  const every = (ms: number, action: () => void) => void timers.push(setInterval(action, ms));

  const runtime: AppRuntime = {
    hub,
    telemetry,
    director,
    server,
    settings,
    ...controls,
    ...operator,
    reportStore: reportStore ?? null,
    lapRecorder: lapRecorder ?? null,
    rendererDir: options.rendererDir,
    lastField: tick.lastField,
    simNameOf: tick.simNameOf,
    lastFinish: tick.lastFinish,
    forgetSplit: tick.forgetSplit,
    status: () => ({
      telemetry: telemetry.status,
      simKeyBlocked: isKeyBlocked(),
      goLiveStalled: isGoLiveStalled(),
      settingsRecovery: settings.recoveryNotice(),
      saveFailure: settings.saveFailure(),
      damage: options.damage?.() ?? null,
      maxCarsLimit: telemetry.getMaxCarsLimit(),
      sessionParseFailing: telemetry.getSessionParseFailing(),
      perf: health.perf(),
    }),
    isGivenByAnother: penalties.isGivenByAnother,
    onAdminChatSent(line, { reason, penalty, car, ci, by, from }) {
      // The same words can be sent more than once, so the newest line with this text counts. A
      // line that isn't found goes on as if sent; only a failed one ends here, with nothing
      // recorded and nothing told to the drivers.
      const sent = hub.meta.chatLines.findLast((one) => one.line === line);
      if (sent?.status === 'failed') return;
      const type = penaltyTypes.find((known) => known === penalty);
      // Must be read before the penalty is recorded, since it tells new from old. With `lastSeq`
      // 4, a record with `seq` 5 belongs to this line, and one with `seq` 3 stood before. Without
      // a block the count starts from 0.
      const { lastSeq = 0 } = publisher.raceControlBlock() ?? {};
      // Only "none" skips the record. A missing or unknown penalty is still recorded, just without
      // a `type`. `ci` counts only together with `car`, and as it is text, car index "0" is truthy
      // and isn't lost.
      const recorded =
        penalty === 'none'
          ? null
          : hub.recordIssuedPenalty({
              line,
              reason: reason || null,
              ...(type && { type }),
              ...(car && { carNumber: car, ...(ci && { carIdx: Number(ci) }) }),
              source: by === 'auto' ? 'auto' : 'operator',
            });
      // A disqualification that stood before isn't this line's.
      const seq = recorded && recorded.seq > lastSeq ? recorded.seq : undefined;
      // Noted even without a `seq`; the numbers noted here are what a penalty can later be taken
      // back by.
      penalties.note({ line, reason, from }, { chatId: sent?.id, seq });
      // Lines from automatic race control or a guest carry `by` and are not passed on as an
      // operator's words. For an operator, null means that the line holds no message to all
      // drivers.
      const toDrivers = by ? null : broadcastMessage(line);
      if (toDrivers !== null) wordsToDrivers.emit(toDrivers);
    },
    // The lines go into the hub's meta first, which is where `onAdminChatSent` looks up the id and
    // status of a line.
    hearChat(chatLines) {
      hub.setRuntimeMeta({ chatLines });
      penalties.hearChat(chatLines);
    },
    onWordsToDrivers: wordsToDrivers.subscribe,
    ...(link && {
      forwardDirector: (action, params, intent) =>
        link.send({ t: 'director', action, params, ...(intent !== undefined && { intent }) }),
    }),
    driverOnAir: enrichment.driverOnAir,
    onAirDifferences: () => onAirDifferences(identities),
    onAirChangeNotice: () => onAirChangeNotice(identities),
    dismissOnAirChangeNotice(leagueId) {
      if (leagueId) settings.markOnAirNoticeDone(leagueId);
    },
    // The linked machine is told without waiting for it. Here the files go first, then what
    // `liveries` remembers, and only then are the current cars warmed again; warming earlier would
    // fetch pictures that are about to be deleted. Without a snapshot there is nothing to warm.
    async refreshCarImages() {
      void link?.send({ t: 'refreshCarImages' });
      const cleared = (await carImages?.clear()) ?? 0;
      liveries.forget();
      const state = telemetry.getSnapshot();
      if (state) liveries.warm(state);
      log.info(`[runtime] car image cache cleared: ${cleared} files`);
      return cleared;
    },
    // Each step is a function, so nothing ends before `stopAll` calls it, and parts that this run
    // doesn't have are passed over by `?.`.
    stop: () =>
      stopAll(
        {
          timers: () => timers.forEach(clearInterval),
          goLive: controls.stopGoingLive,
          league: () => league.stop?.(),
          health: health.stop,
          link: () => link?.close(),
          telemetry: () => telemetry.stop(),
          adapter: () => adapter?.stop(),
          director: () => director.dispose?.(),
          keys: () => keys.dispose?.(),
          reports: () => reportStore?.dispose(),
          showcallerBests: () => options.showcallerBests?.dispose?.(),
          laps: () => lapRecorder?.dispose(),
          raceMemory: () => options.raceMemory?.dispose(),
          raceLists: () => options.raceLists?.dispose(),
          onAirMemory: () => options.onAirMemory?.dispose(),
          linkSender: () => league.linkSender?.stop(),
          hub: hub.stop,
          server: () => close(server),
          settings: settings.flushSave,
        },
        log,
      ),
  };

  publish();
  // `onLive` reports only later changes, so the tables that are already there are set by hand
  // first.
  const customData = options.customData?.live();
  // A receiver fills its graphics from the other machine's tables.
  if (customData && !isReceiver) hub.setCustomData(customData);
  options.customData?.onLive((live) => {
    if (!isReceiver) hub.setCustomData(live);
    // The tables of another league come with its championships.
    operator.refreshChampionship();
  });
  options.customData?.onDraft(({ league, revision }) => hub.publisher.noteTableDraft(league, revision));
  // These subscriptions stay for the whole run and ask for the sender at each payload, so a sender
  // that becomes active later gets the next one.
  hub.onShowcaller((payload) => sender()?.pushShowcaller(payload));
  hub.onRaceControl((block) => sender()?.pushRaceControl(block));
  publisher.onRaceLists((lists) => sender()?.pushRaceLists(lists));
  if (options.showcallerBests) publisher.setShowcallerStore(options.showcallerBests);
  league.start?.(runtime);
  // A receiver doesn't sync the league itself, but its history is refreshed on either kind of
  // machine.
  function refreshLeagues() {
    if (!isReceiver) league.sync?.();
    league.refreshHistory?.();
  }
  // `setInterval` waits a full period before its first call, so without this line the leagues
  // would be 5 seconds late.
  refreshLeagues();
  every(LEAGUE_SYNC_MS, refreshLeagues);

  // Subscribed before `telemetry.start()`, so that no early tick is missed. Health hears of a tick
  // first and counts it even if `tick.run` throws.
  telemetry.on('tick', (state) => {
    health.onTick();
    tick.run(state);
  });
  telemetry.on('status', health.onStatus);
  // From here on the order matters: the sources run before the hub starts, and the link connects
  // to a hub that has started. The port opens last, so a start that fails in one of the awaited
  // steps rejects before any page is served.
  await telemetry.start();
  await adapter?.start();
  hub.start();
  const { onSceneConfigChange } = options;
  link?.connect({ hub, usage, refreshDesigns: operator.refreshDesigns, onSceneConfigChange, log });
  health.start();
  if (env.diagnosticLines)
    every(DIAGNOSTICS_MS, () => log.info(diagnosticLine(telemetry.status, publisher.latestState())));
  await listen(server, options);
  return runtime;
}
