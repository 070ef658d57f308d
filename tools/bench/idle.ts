// What the service takes from the simulator's machine while nobody looks.
import { execFile } from 'node:child_process';
import { setTimeout as sleep } from 'node:timers/promises';
import { promisify } from 'node:util';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { percentOfCore, usageIn, usageMeter } from '../serviceUsage.ts';

export const name = 'Idle: the service with a simulated race of 40 cars and no page open';

const MOST_MB = 150;
const MOST_PERCENT = 3;
/** By then the code that runs all the time is compiled. */
const SETTLE_MS = 45_000;
const MEASURE_MS = 30_000;

/** On a busy machine, or one whose processors sleep deeply, waking up costs more than the work. */
const emptyTimer = `const before = process.cpuUsage();
setInterval(() => {}, 100);
setTimeout(() => {
  const { user, system } = process.cpuUsage(before);
  console.log((user + system) / ${MEASURE_MS * 10});
  process.exit();
}, ${MEASURE_MS})`;

export async function run(): Promise<void> {
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '40', QOR_MOCK_START: 'green', ...usageMeter },
  });
  const latest = () => usageIn(system.output).at(-1);
  await sleep(SETTLE_MS);
  const before = latest();
  const empty = await promisify(execFile)(process.execPath, ['-e', emptyTimer]);
  const after = latest();
  await system.stop();

  const megabytes = after?.megabytes ?? Number.NaN;
  const percent = percentOfCore(before, after);
  console.log(`memory ${megabytes.toFixed(0)} MB (at most ${MOST_MB})`);
  console.log(`processor ${percent.toFixed(1)} % of one core (at most ${MOST_PERCENT})`);
  console.log(
    `  an empty timer of the same pace costs ${Number(empty.stdout).toFixed(1)} % here at the moment`,
  );
  if (!(megabytes <= MOST_MB && percent <= MOST_PERCENT)) process.exitCode = 1;
}
