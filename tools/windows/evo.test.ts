import { expect, onTestFinished, test } from 'vitest';
import { createEvo } from '../../src/service/sim/evo/createEvo.ts';
import { EvoStandIn } from '../../tests/lib/evoStandIn.ts';
import { shareMemory } from './shareMemory.ts';

test('EVO is read from the memory that it shares', async () => {
  const simulator = new EvoStandIn({ page: shareMemory });
  const timer = setInterval(() => simulator.step(), 20);
  const nothing = () => {};
  const { telemetry } = createEvo({
    log: { debug: nothing, info: nothing, warn: nothing, error: nothing },
    sessionStore: { load: () => null, save: nothing, flush: async () => {} },
  });
  onTestFinished(async () => {
    clearInterval(timer);
    await telemetry.stop();
  });
  await telemetry.start();
  // The snapshot may be missing at first, so it is asked for repeatedly.
  await expect
    .poll(() => telemetry.getSnapshot()?.cars[0]?.driverName, { timeout: 10_000 })
    .toBe('Jörg Größer');
});
