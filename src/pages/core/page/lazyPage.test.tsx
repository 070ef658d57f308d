import { Suspense } from 'react';
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { SceneErrorBoundary } from '../frame/SceneErrorBoundary.tsx';
import { lazyPage } from './lazyPage.ts';

test('code that can not be fetched is asked for once, and again when the overlay is tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const load = vi.fn().mockRejectedValue(new Error('gone'));
  // Whoever tries again doesn't draw what is around it.
  const Page = lazyPage(load);
  const { host } = show(
    <SceneErrorBoundary label="scene ticker" source="program-scene" report={() => {}}>
      <Suspense>
        <Page />
      </Suspense>
    </SceneErrorBoundary>,
  );
  await new Promise((done) => setTimeout(done, 300));
  expect(load).toHaveBeenCalledTimes(1);
  load.mockResolvedValue(() => 'ticker');
  await vi.waitFor(() => expect(host.textContent).toBe('ticker'), 3000);
  expect(load).toHaveBeenCalledTimes(2);
});
