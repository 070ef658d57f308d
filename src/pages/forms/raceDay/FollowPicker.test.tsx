/*
 * Renders FollowPicker in a browser on made-up standings and checks both what it displays and what
 * it reports when two cars share a number.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { FollowPicker } from './FollowPicker.tsx';

test('either of two cars with one number can be followed, and one that has left keeps its number', async () => {
  // Both cars carry number 7, so only the index, 0 or 1, and the driver's name tell them apart.
  const cars = ['Ana', 'Ivo'].map((driverName, index) => simCar(index, { carNumber: '7', driverName }));
  const onFollow = vi.fn();
  const following = (carNumber: string) => (
    <LiveDataOverrideContext value={{ ...demoTopicPayload, standings: { cars } }}>
      <FollowPicker live={{ follow: { mode: 'car', carNumber } }} design="pick" onFollow={onFollow} />
    </LiveDataOverrideContext>
  );
  const { update } = show(following('7'));
  // The first combobox is the mode; the second picks the driver.
  const picker = page.getByRole('combobox').nth(1);
  await expect.element(picker).toHaveDisplayValue('#7 Ana');
  await picker.selectOptions('#7 Ivo');
  // Comparing all calls also proves there was just one.
  expect(onFollow.mock.calls).toEqual([[{ mode: 'car', carNumber: '7', carIdx: 1 }]]);
  // No car in the standings has number 9, which stands for one that has left.
  update(following('9'));
  await expect.element(picker).toHaveDisplayValue('#9');
});
