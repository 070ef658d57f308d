import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { lazyPage } from './lazyPage.ts';

test('code that can not be fetched is asked for again, and what is around it stays', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const load = vi.fn().mockRejectedValue(new Error('gone'));
  const Page = lazyPage(load, () => 'on its way, ');
  const { host } = show(
    <>
      <Page />
      tower
    </>,
  );
  await new Promise((done) => setTimeout(done, 300));
  expect(host.textContent).toBe('on its way, tower');
  expect(load).toHaveBeenCalledTimes(1);
  load.mockResolvedValue(() => 'ticker, ');
  await vi.waitFor(() => expect(host.textContent).toBe('ticker, tower'), 3000);
  expect(load).toHaveBeenCalledTimes(2);
});
