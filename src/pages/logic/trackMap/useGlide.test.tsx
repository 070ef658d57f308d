/*
 * Renders a paragraph styled by the hook under a hand-driven clock and reads the `--glide` it
 * sets. The clock and the news count carry over, so each check builds on the pace left by those
 * before.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useGlide } from './useGlide.ts';

afterEach(() => vi.restoreAllMocks());

test('dots take a little longer to their next places than the news of them, also after a pause', () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const Glide = ({ news }: { news: number }) => <p style={useGlide(news)} />;
  const { host, update } = show(<Glide news={0} />);
  let news = 0;
  const glideAfter = (...waits: readonly number[]) => {
    for (const ms of waits) {
      now += ms;
      update(<Glide news={++news} />);
    }
    // Drops a unit after the number; a missing property becomes NaN, which fails both comparisons
    // in `isSteady`.
    return Number.parseFloat(host.querySelector('p')?.style.getPropertyValue('--glide') ?? '');
  };
  const isSteady = (seconds: number, apart: number) => seconds > 1.1 * apart && seconds < 1.4 * apart;

  expect(isSteady(glideAfter(250, 250), 0.25)).toBe(true);
  expect(isSteady(glideAfter(...Array(12).fill(500)), 0.5)).toBe(true);
  expect(isSteady(glideAfter(60_000), 0.5)).toBe(true);
  expect(isSteady(glideAfter(500), 0.5)).toBe(true);
});
