import { expect, test, vi } from 'vitest';
import { show } from '../../../../../../tests/setup/show.tsx';
import { FerroFlagSting } from './FerroFlagSting.tsx';

test('at a restart the green flag takes the place of the safety car', async () => {
  const { host } = show(<FerroFlagSting kind="green" restart />);
  const panel = () => {
    const { dataset } = host.querySelector<HTMLElement>('.ferro-lt') ?? {};
    return [dataset?.tone, host.textContent?.startsWith('SC'), host.querySelector('.ferro-flag') !== null];
  };
  expect(panel()).toEqual(['yellow', true, false]);
  await vi.waitFor(() => expect(panel()).toEqual(['green', false, true]));
});
