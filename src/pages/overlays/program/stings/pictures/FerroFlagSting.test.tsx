/*
 * Draws the flag stings of this look and reads the finished markup. One test follows a restart
 * from the safety car to the green flag; the other gives standings by hand and looks for the gap
 * on the last lap.
 */
import { expect, test, vi } from 'vitest';
import { simCar } from '../../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../../tests/setup/show.tsx';
import { LiveDataOverrideContext } from '../../../../core/live/LiveDataOverrideContext.ts';
import { FerroFlagSting } from './FerroFlagSting.tsx';

test('at a restart the green flag takes the place of the safety car', async () => {
  const { host } = show(<FerroFlagSting kind="green" restart />);
  const panel = () => {
    const { dataset } = host.querySelector<HTMLElement>('.ferro-lt') ?? {};
    return [dataset?.tone, host.textContent?.startsWith('SC'), host.querySelector('.ferro-flag') !== null];
  };
  // Read right after mounting, before the timer of the swap can fire. The swap comes after 700 ms,
  // within the second that `waitFor` allows by default.
  expect(panel()).toEqual(['yellow', true, false]);
  await vi.waitFor(() => expect(panel()).toEqual(['green', false, true]));
});

test('the last lap tells the lead as the leader begins it, before the second car is there', () => {
  // The second car has one lap less on its count, yet is 0.02 of a lap behind (10.01 against
  // 9.99), so its gap must still be told in seconds.
  const cars = [
    simCar(0, { gapToLeaderSec: 0, lapsCompleted: 10, lapDistPct: 0.01 }),
    simCar(1, { gapToLeaderSec: 0.42, lapsCompleted: 9, lapDistPct: 0.99 }),
  ];
  const { host } = show(
    <LiveDataOverrideContext value={{ standings: { cars } }}>
      <FerroFlagSting kind="finalLap" />
    </LiveDataOverrideContext>,
  );
  expect(host.textContent).toContain('0.42');
});
