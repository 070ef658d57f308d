/*
 * Puts the web data client, its caches, the page routes and the lookups of drivers and grids
 * together into one part of the league service. Results, lap charts and split info first pass a
 * check that the event is an official one; standings and logos don't depend on an event and go
 * straight through. A change of account starts the lookups anew and tells the pages whether an
 * account is there. The runtime arrives only with start, so whatever reports to it before then is
 * dropped.
 */
import type { SimulatorBridge } from '#common/domain/bridge/simulator.ts';
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import { createLapChartResolver } from '../../race/store/lapChartResolver.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { cleanRows } from '../identity/cleanNames.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { createDriverContextResolver } from './driverContextResolver.ts';
import { createGridInvertReader } from './gridInvertReader.ts';
import { webDataRoutes } from './routes.ts';
import { createSimDataClient } from './simDataClient.ts';
import { createSimWebData } from './simWebData.ts';

export function webDataPart({
  account,
  hosted,
  settings,
  simulator,
  usage,
  links,
  log,
}: RoomDeps): LeaguePart {
  const client = createSimDataClient({
    hosted,
    account,
    noteServiceFailure: usage.noteServiceFailure,
    info: (line) => log.debug(`[iracing-data] ${line}`),
  });
  links.simData = client;
  const webData = createSimWebData(client);
  // Held here rather than inside the resolver, so a manual refresh can empty it.
  const lapCharts = new Map<number, LapChartDriver[]>();
  /** The events of other simulators and of made-up races have numbers that belong to somebody else's here. */
  const isOfficialEvent = () =>
    !simulator.mockField && (simulator.telemetry.getSnapshot()?.sim ?? simulator.sim) === 'iracing';
  // The same refusal shape that the client gives, so routes and resolver need no case of their
  // own.
  const notOfficial = { ok: false, reason: 'no-access' } as const;
  const results: typeof webData.results = async (id) =>
    isOfficialEvent() ? webData.results(id) : notOfficial;
  const lapChart = createLapChartResolver({
    fetchLapChart: async (id) => (isOfficialEvent() ? webData.lapChart(id) : notOfficial),
    cache: lapCharts,
    // Reads the setting on each call, so a change applies without building the resolver again.
    clean: (drivers) => (settings.get().cleanNames ? cleanRows(drivers, 'name') : drivers),
    log: log.debug,
  });
  let runtime: AppRuntime | null = null;
  const driverContext = createDriverContextResolver({
    client,
    onUpdate: (known) => runtime?.hub.setRuntimeMeta({ driverContext: known }),
  });

  const newGridReader = () =>
    createGridInvertReader({
      fetch: client.getHeatInvert,
      apply: (value) => runtime?.telemetry.setGridInvertApi?.(value),
      info: log.info,
    });
  // Replaced as a whole by askAgain, because a new reader remembers no event that was already
  // asked for.
  let observeGridInvert = newGridReader();

  /** Somebody else may be allowed to see what was refused. */
  function askAgain() {
    driverContext.reset();
    observeGridInvert = newGridReader();
    runtime?.forgetSplit();
  }
  function tellPages() {
    const { loggedIn, unavailable } = account.session();
    // Undefined when logged in; otherwise an unavailable account is told apart from one that is
    // merely signed out.
    const withoutAccount = loggedIn ? undefined : unavailable ? 'unavailable' : 'signedOut';
    runtime?.hub.setRuntimeMeta({ withoutAccount });
  }
  account.onChange(() => {
    askAgain();
    tellPages();
  });

  return {
    services: {
      start(started) {
        runtime = started;
        // Account changes before this point found no runtime, so the current state is sent once
        // now.
        tellPages();
      },
      observeGridInvert(subSessionId, hasRoundLabel) {
        // Without a telemetry that takes the grid there is no use for the answer, so the question
        // isn't asked.
        if (runtime?.telemetry.setGridInvertApi) observeGridInvert(subSessionId, hasRoundLabel);
      },
      driverContext,
      async getSplitInfo(subSessionId) {
        // The number would belong to a different event, so nothing is asked and the caller sees
        // the same null as after a refusal.
        if (!isOfficialEvent()) return null;
        const split = await client.getSplitInfo(subSessionId);
        return split.ok ? split.data : null;
      },
    },
    // The guarded results must come after the spread, or the unguarded ones would replace them.
    routes: () => webDataRoutes({ webData: { ...webData, results }, lapChart }),
    register: (bridge) =>
      bridge.register<SimulatorBridge>({
        refreshIracingData() {
          // Pauses and stored answers go first, so that the lookups restarted by askAgain don't
          // run into them.
          client.reset();
          webData.reset();
          lapCharts.clear();
          askAgain();
          log.info('[runtime] iRacing /data manual refresh — cooldown + caches cleared, enrichment reset');
        },
      }),
  };
}
