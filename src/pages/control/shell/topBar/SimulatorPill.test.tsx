import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { SimulatorPill } from './SimulatorPill.tsx';

afterEach(() => replaceBridges(null));

const button = (words: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.startsWith(words));
const press = (words: string) => flushSync(() => button(words)?.click());

test('the operator leaves the simulator for the sample race, and only after a second yes', async () => {
  const did: unknown[] = [];
  const qor: Partial<QorBridge> = {
    getSimulator: async () => 'iracing',
    setSimulator: async (id) => void did.push(id),
    restartForSimulator: async () => void did.push('restart'),
  };
  replaceBridges({ ...buildBridges([], null), qor });
  show(<SimulatorPill />);
  press('Simulator');
  await expect.poll(() => button('iRacing')?.ariaChecked).toBe('true');
  press('iRacing');
  expect(button('Switch')).toBeUndefined();

  press('Simulator');
  press('Sample race');
  press('Cancel');
  expect(did).toEqual([]);
  press('Simulator');
  press('Sample race');
  press('Switch');
  await expect.poll(() => did).toEqual([null, 'restart']);
});
