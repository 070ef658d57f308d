/*
 * Runs three reveal hooks side by side on one condition and prints the names of those that show.
 * Fake timers move the clock, and the context value pauses the timers that can be held.
 */
import { expect, test, vi } from 'vitest';
import { rendered } from '../../../../tests/setup/rendered.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { TimersPausedContext } from '../timers/TimersPausedContext.ts';
import { useCautionOrIntervalReveal, useHoldAfterEnd, useRevealOnRise } from './useTimedReveal.ts';

function Reveals({ on }: { on: boolean | undefined }) {
  const caution = { onCaution: true, everyMin: 1, holdSec: 5, cautionActive: on };
  const shown = {
    rise: useRevealOnRise(on, 5),
    hold: useHoldAfterEnd(on ?? false, 5),
    caution: useCautionOrIntervalReveal(caution),
  };
  return Object.entries(shown)
    .filter(([, isShown]) => isShown)
    .map(([name]) => name)
    .join();
}

test('reveals begin with a change, last their time, and stand still while the overlay is held', async () => {
  vi.useFakeTimers();
  const page = (on?: boolean, paused = false) => (
    <TimersPausedContext value={paused}>
      <Reveals on={on} />
    </TimersPausedContext>
  );
  // What is true as soon as it is known did not begin now.
  const { host, update } = show(page());
  update(page(true));
  // Rendering comes first, so that effects have started their timers before the clock moves, and
  // again afterwards, so that the text shows what the timers changed.
  const after = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
    return host.textContent;
  };
  expect(await after(0)).toBe('hold');
  update(page(false));
  expect([await after(4999), await after(1)]).toEqual(['hold', '']);
  update(page(true));
  expect(await after(3000)).toBe('rise,hold,caution');
  update(page(true, true));
  expect(await after(20_000)).toBe('rise,hold,caution');
  update(page(true));
  // 3000 ms had passed before the pause, so 2000 of the 5000 are left. The hold stays on, as its
  // condition is still true.
  expect([await after(1999), await after(1)]).toEqual(['rise,hold,caution', 'hold']);
  // The interval doesn't pause: 5000 + 3000 + 20,000 + 2000 + 29,000 make 59,000 ms, and the next
  // 2000 pass the minute.
  update(page(false));
  // A minute since the page opened.
  expect([await after(29_000), await after(2000)]).toEqual(['', 'caution']);
});
