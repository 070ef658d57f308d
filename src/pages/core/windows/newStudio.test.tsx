/*
 * Takes the flag through its default, a change from another window and a change from this one,
 * while a rendered component follows.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { newStudioFlag, setNewStudioFlag, useNewStudioFlag } from './newStudio.ts';

const KEY = 'qor.labs.newStudio.v1';

test('the new studio is on until it is switched off, here or in another window', async () => {
  localStorage.removeItem(KEY);
  const Flag = () => String(useNewStudioFlag()[0]);
  const { host } = show(<Flag />);
  expect(host.textContent).toBe('true');
  localStorage.setItem(KEY, 'off');
  // Browsers send this event only to other documents, so the write above needs it by hand.
  dispatchEvent(new StorageEvent('storage', { key: KEY }));
  await expect.poll(() => host.textContent).toBe('false');
  setNewStudioFlag(true);
  await expect.poll(() => host.textContent).toBe('true');
  // Neither 'on' nor 'off', so the value last set in memory decides: true.
  localStorage.setItem(KEY, 'maybe');
  expect(newStudioFlag()).toBe(true);
  localStorage.removeItem(KEY);
});
