// What the service takes from the simulator's machine while nobody looks.
import { execFile } from 'node:child_process';
import { setTimeout as sleep } from 'node:timers/promises';
import { promisify } from 'node:util';
import { startSystem } from '../../tests/lib/startSystem.ts';

export const name = 'Idle: the service with a simulated race of 40 cars and no page open';

const MOST_MB = 150;
const MOST_PERCENT = 3;
/** By then the code that runs all the time is compiled. */
const SETTLE_MS = 45_000;
const MEASURE_MS = 30_000;

/** Runs inside the service and prints its figures once a second. */
const meter = `if (process.argv[1]?.endsWith('main.js')) setInterval(() => {
  const { user, system } = process.cpuUsage();
  console.log('usage', process.memoryUsage.rss(), user + system, performance.now());
}, 1000).unref()`;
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
    env: {
      QOR_MOCK: '1',
      QOR_MOCK_CARS: '40',
      QOR_MOCK_START: 'green',
      NODE_OPTIONS: `--import=data:text/javascript,${encodeURIComponent(meter)}`,
    },
  });
  const latest = () => {
    const [line = ''] = system.output.match(/^usage .*$/gm)?.slice(-1) ?? [];
    const [bytes = 0, cpuUs = 0, atMs = 0] = line.split(' ').slice(1).map(Number);
    return { bytes, cpuUs, atMs };
  };
  await sleep(SETTLE_MS);
  const before = latest();
  const empty = await promisify(execFile)(process.execPath, ['-e', emptyTimer]);
  const after = latest();
  await system.stop();

  const megabytes = after.bytes / 2 ** 20;
  const percent = (after.cpuUs - before.cpuUs) / (after.atMs - before.atMs) / 10;
  console.log(`memory ${megabytes.toFixed(0)} MB (at most ${MOST_MB})`);
  console.log(`processor ${percent.toFixed(1)} % of one core (at most ${MOST_PERCENT})`);
  console.log(
    `  an empty timer of the same pace costs ${Number(empty.stdout).toFixed(1)} % here at the moment`,
  );
  if (megabytes > MOST_MB || percent > MOST_PERCENT) process.exitCode = 1;
}
