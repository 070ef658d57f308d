// How long an operator waits for the pages, once packages and pages are there.
import { startSystem } from '../../tests/lib/startSystem.ts';

export const name = 'Start: from the command to the first page';

const MOST_SEC = 3;

export async function run(): Promise<void> {
  // Builds the pages when their sources changed.
  await (await startSystem()).stop();
  const begunAt = performance.now();
  const system = await startSystem();
  const seconds = (performance.now() - begunAt) / 1000;
  await system.stop();
  console.log(`${seconds.toFixed(1)} s (at most ${MOST_SEC})`);
  if (seconds > MOST_SEC) process.exitCode = 1;
}
