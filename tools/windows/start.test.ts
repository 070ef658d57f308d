/*
 * Starts and stops the system twice in a row, and neither start may install packages.
 */
import { expect, test } from 'vitest';
import { startSystem } from '../../tests/lib/startSystem.ts';

test('the system starts again from the folder that it ran in', async () => {
  for (let start = 1; start <= 2; start++) {
    const system = await startSystem();
    expect(system.output).not.toMatch(/Installing packages/);
    await system.stop();
  }
});
