/*
 * Shows two tracks against a fetch that first fails, then hangs, then answers, and reads the three
 * results of the hook as text.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useTrackEntry } from './trackData.ts';

function Track({ id }: { id: number }) {
  const entry = useTrackEntry(id);
  return entry === undefined ? 'on its way' : (entry?.path ?? 'undrawn');
}

test('a track counts as undrawn only once the drawings are here, also when the service was away at first', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const files = Promise.withResolvers<void>();
  let isAway = true;
  vi.stubGlobal('fetch', async () => {
    if (isAway) throw new TypeError('Failed to fetch');
    await files.promise;
    // Both files get this same table, so track 7 has its path and its settings in one record, and
    // 8 has neither.
    return Response.json({ 7: { activePath: 'M0 0H9', offset: 0, direction: 1 } });
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const tracks = [7, 8].map((id) => show(<Track id={id} />).host);
  const seen = () => tracks.map(({ textContent }) => textContent);
  expect(seen()).toEqual(['on its way', 'on its way']);
  isAway = false;
  // As long as the retry pause: the second try now gets through but waits for the files, so
  // nothing is known yet.
  await vi.advanceTimersByTimeAsync(5000);
  expect(seen()).toEqual(['on its way', 'on its way']);
  files.resolve();
  await vi.waitFor(() => expect(seen()).toEqual(['M0 0H9', 'undrawn']));
});
