/*
 * Runs the EVO source against simulated shared memory and checks its status and snapshot. Each
 * test fills the memory, starts the source through `start` and waits on real timers for the status
 * to change. The clock can be pushed ahead, so long silences take no real time.
 */
import { afterEach, expect, test } from 'vitest';
import { EvoStandIn } from '../../../../tests/lib/evoStandIn.ts';
import type { SharedObjects } from '../../lib/sharedMemory.ts';
import { createEvo } from './createEvo.ts';

const open: { stop(): unknown }[] = [];
afterEach(async () => {
  // Emptying the list while stopping leaves nothing for the next test to stop again.
  for (const one of open.splice(0).reverse()) await one.stop();
});

async function start(load: () => Promise<SharedObjects>) {
  const clock = { aheadMs: 0 };
  const nothing = () => {};
  const { telemetry } = createEvo({
    load,
    log: { debug: nothing, info: nothing, warn: nothing, error: nothing },
    sessionStore: { load: () => null, save: nothing, flush: async () => {} },
    // Real time still runs underneath; only the offset jumps.
    now: () => Date.now() + clock.aheadMs,
  });
  open.push(telemetry);
  await telemetry.start();
  return { telemetry, clock };
}

test('a build without car numbers shows the one car that it tells of, and a simulator that ended is noticed', async () => {
  const simulator = new EvoStandIn({ hasNumbers: false });
  simulator.step();
  const { telemetry, clock } = await start(async () => simulator.shared());
  await expect.poll(() => telemetry.status).toBe('connected');
  expect(telemetry.getSnapshot()).toMatchObject({
    cars: [{ driverName: 'Jörg Größer', carNumber: '1' }],
    capabilities: { derivedOrder: true, liveField: false, cameraControl: false },
  });

  // Its memory stays as it was.
  clock.aheadMs += 4000;
  await expect.poll(() => telemetry.status).toBe('stale');
  simulator.isRunning = false;
  clock.aheadMs += 27_000;
  await expect.poll(() => telemetry.status).toBe('searching');
  simulator.isRunning = true;
  simulator.step();
  clock.aheadMs += 3000;
  await expect.poll(() => telemetry.status).toBe('connected');
});

test('memory that is laid out in another way is never shown', async () => {
  const simulator = new EvoStandIn();
  simulator.step();
  // Written before the start, so the source doesn't get to see a sound reading first.
  simulator.pages.get('Local\\acevo_pmf_graphics')?.writeFloatLE(3.5, 1244);
  const { telemetry } = await start(async () => simulator.shared());
  // The status is 'searching' from the outset, so the check proves something only after reads have
  // had time to happen.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(telemetry.status).toBe('searching');
});
