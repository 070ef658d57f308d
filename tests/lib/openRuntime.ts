/*
 * Starts the application's runtime against a simulated race, on the loopback address with a port
 * the system picks, and with its files in a temporary folder. Settings and simulator are made
 * first, since the runtime takes both; once it is up the race is halted. From then on a test moves
 * time itself, because each tick adds 100 ms to the clock that the runtime reads. Log lines of all
 * levels land in one array.
 */
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { createAppRuntime } from '../../src/service/runtime/appRuntime.ts';
import type { AppRuntime, AppRuntimeOptions } from '../../src/service/runtime/contracts.ts';
import { openSettings } from '../../src/service/settings/store.ts';
import { createMockSimulator, type MockOptions } from '../../src/service/sim/mock/createMockSimulator.ts';
import type { MockSimulator } from '../../src/service/sim/mock/simulator.ts';
import { tempFolder } from '../setup/tempFolder.ts';

export interface TestRuntime {
  runtime: AppRuntime;
  /** Stands still: `advance` it. The runtime's clock goes with it. */
  mock: MockSimulator;
  /** Wall clock of the runtime. */
  now(): number;
  lines: string[];
  folder: string;
}

/** The whole runtime on a free port and a profile of its own, with the simulated race. */
export async function openRuntime(
  options: Partial<AppRuntimeOptions> & { race?: Partial<MockOptions> } = {},
): Promise<TestRuntime> {
  const { race, ...others } = options;
  const folder = tempFolder();
  const lines: string[] = [];
  const note = (line: string) => void lines.push(line);
  const log = { debug: note, info: note, warn: note, error: note };
  const settings = await openSettings({
    settings: join(folder, 'settings.json'),
    designs: join(folder, 'designs'),
    secretBox: { available: () => false, encrypt: () => null, decrypt: () => null },
    log,
  });
  const simulator = createMockSimulator({ log, port: 0, profileFolder: folder, mode: 'demo', ...race });
  // Begins at the real time but moves only with ticks: ten of them make one second, however long
  // the test takes.
  let clock = Date.now();
  simulator.telemetry.on('tick', () => {
    clock += 100;
  });
  const runtime = await createAppRuntime({
    env: { bind: '127.0.0.1', originGuard: 'block' },
    port: 0,
    rendererDir: folder,
    settings,
    simulator,
    onSceneConfigChange() {},
    log,
    // Still replaceable through `others`; the `now` that is returned goes on answering this clock
    // even then.
    now: () => clock,
    ...others,
  });
  // Ticks that came before this have already moved the clock, so compare with `now()` and not with
  // the time of the start.
  await simulator.telemetry.stop();
  // Vitest takes this hook only while a test runs, so `openRuntime` cannot be called from
  // `beforeAll`.
  onTestFinished(runtime.stop);
  return { runtime, mock: simulator.telemetry, now: () => clock, lines, folder };
}
