/*
 * Takes a lazy page through two failed loads and a good one, with the hub's listeners caught in a
 * set so that the test can announce the service itself.
 */
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { lazyPage } from './lazyPage.ts';

test('code that can not be fetched is asked for again, at once when the service is back; what is around it stays', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const waiting = new Set<(isOpen: boolean) => void>();
  vi.spyOn(getOverlayHubClient(), 'onOpenChange').mockImplementation((listener) => {
    waiting.add(listener);
    return () => void waiting.delete(listener);
  });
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
  // The first retry comes after 1000 ms, which the usual patience of waitFor would just miss.
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(2), 3000);
  load.mockResolvedValue(() => 'ticker, ');
  await vi.waitFor(() => expect(waiting.size).toBe(1));
  for (const hear of waiting) hear(true);
  // The second wait would last 2000 ms, longer than waitFor tries here, so only the listener can
  // bring the page in time.
  await vi.waitFor(() => expect(host.textContent).toBe('ticker, tower'));
  expect(load).toHaveBeenCalledTimes(3);
  expect(waiting.size).toBe(0);
});
