// Chooses, once at start, whose race is shown: another machine's, the simulated one, or a simulator's on this machine.
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { Settings, SimulatorLink } from '#common/domain/settings.ts';
import type { LinkedSim } from '#common/domain/simulators.ts';
import type { Environment } from '../lib/environment.ts';
import type { Log } from '../lib/log.ts';
import { WorkerStateStore } from '../race/store/workerStateStore.ts';
import { idleDirector, idleKeys } from './idleDirector.ts';
import { LinkSource } from './link/linkSource.ts';
import type { Simulator } from './types.ts';

export interface SimulatorOptions {
  env: Environment;
  settings: Pick<Settings, 'simulator' | 'simulatorChosen' | 'dataLink'>;
  /** Where a simulator is found over the network; asked again whenever it is looked for. */
  linkOf(sim: LinkedSim): SimulatorLink;
  log: Log;
  /** Of this service's own server. */
  port: number;
  profileFolder: string;
  /** Keeps what a restart in the middle of an event goes on from. */
  eventsFolder: string;
  /** Where the simulator keeps the drivers' paints. */
  paintsDir: string | null;
  /** Where the user's documents may lie. */
  documents: readonly string[];
  onChatLines: (lines: ChatLine[]) => void;
}

/** Nothing runs yet; a simulator that isn't chosen isn't even loaded. */
export async function createSimulator(given: SimulatorOptions): Promise<Simulator> {
  const { env, settings, eventsFolder, log } = given;
  if (settings.dataLink.receiver) {
    const link = new LinkSource(log);
    return {
      telemetry: link,
      link,
      adapter: null,
      director: idleDirector,
      keys: idleKeys,
      label: 'link',
      sim: 'other',
      mockField: null,
      mockModes: { full: false, demo: false },
    };
  }
  if (env.mock) return createMock(given, 'full');
  if (!env.sim && !env.packaged && !settings.simulatorChosen) return createMock(given, 'demo');

  const sim = env.sim ?? settings.simulator;
  const options = { ...given, sessionStore: await WorkerStateStore.open(eventsFolder, log) };
  const addressOf = (linked: LinkedSim) => () => ({
    ...options.linkOf(linked),
    ...env.simulatorLinks[linked],
  });
  if (sim === 'iracing') {
    const { createIracing } = await import('./iracing/createIracing.ts');
    return createIracing(options);
  }
  if (sim === 'acc') {
    const { createCompetizione } = await import('./competizione/createCompetizione.ts');
    return createCompetizione({ ...options, address: addressOf('acc') });
  }
  if (sim === 'assetto-corsa') {
    const { createAssettoCorsa } = await import('./assettoCorsa/createAssettoCorsa.ts');
    return createAssettoCorsa({ ...options, address: addressOf('assetto-corsa') });
  }
  const { createEvo } = await import('./evo/createEvo.ts');
  return createEvo(options);
}

async function createMock(options: SimulatorOptions, mode: 'full' | 'demo'): Promise<Simulator> {
  const { env, log, port, profileFolder, onChatLines } = options;
  const { createMockSimulator } = await import('./mock/createMockSimulator.ts');
  return createMockSimulator({
    log,
    port,
    profileFolder,
    mode,
    onChatLines,
    cars: env.mockCars,
    event: env.mockEvent,
    start: env.mockStart,
    speed: env.mockSpeed,
    seed: env.mockSeed,
    heats: env.mockHeat !== null,
    trackLimits: env.mockTrackLimits,
  });
}
