/*
 * Shows the hook's seconds as text while a mocked clock is moved by hand. The steps share one
 * component, so the gap learned by one check is where the next begins.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { usePace } from './usePace.ts';

afterEach(() => vi.restoreAllMocks());

test('dots take a little longer to their next places than the news of them, also after a pause', () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const Pace = ({ news }: { news: number }) => usePace(news);
  const { host, update } = show(<Pace news={0} />);
  let news = 0;
  const paceAfter = (...waits: readonly number[]) => {
    for (const ms of waits) {
      now += ms;
      update(<Pace news={++news} />);
    }
    return Number(host.textContent);
  };
  const isSteady = (seconds: number, apart: number) => seconds > 1.1 * apart && seconds < 1.4 * apart;

  expect(isSteady(paceAfter(250, 250), 0.25)).toBe(true);
  // Each message closes a third of the difference, so twelve bring 0.25 to about 0.498; times 1.2,
  // rounded up to a step, that is 0.6.
  expect(isSteady(paceAfter(...Array(12).fill(500)), 0.5)).toBe(true);
  expect(isSteady(paceAfter(60_000), 0.5)).toBe(true);
  expect(isSteady(paceAfter(500), 0.5)).toBe(true);
});
