/*
 * Checks with fake time that `useSettled` waits for a value to stand still, and that timers and
 * clock stop while `TimersPausedContext` is true. Fake time also moves `Date.now()`, which the
 * pausable timers and clock read.
 */
import { useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { TimersPausedContext } from './TimersPausedContext.ts';
import { usePausableClock } from './usePausableClock.ts';
import { usePausableTimers } from './usePausableTimers.ts';
import { useSettled } from './useSettled.ts';

test('a value settles once it has stood still', () => {
  vi.useFakeTimers();
  function Settled({ value, holdMs = 100 }: { value: string; holdMs?: number }) {
    return useSettled(value, holdMs);
  }
  const { host, update } = show(<Settled value="a" />);
  const after = (ms: number) => {
    vi.advanceTimersByTime(ms);
    return host.textContent;
  };
  expect(host.textContent).toBe('a');
  update(<Settled value="b" />);
  vi.advanceTimersByTime(60);
  // Restarts the wait: 120 ms after "b" came, "c" has stood for only 60, so "a" still shows.
  update(<Settled value="c" />);
  expect(after(60)).toBe('a');
  vi.advanceTimersByTime(40);
  update(<Settled value="c" />);
  expect(host.textContent).toBe('c');
  // Without a hold the new value shows in the same render, with no timer to wait for.
  update(<Settled value="d" holdMs={0} />);
  expect(host.textContent).toBe('d');
});

test('timers and clock of a held overlay stand still, also those that it sets meanwhile', () => {
  vi.useFakeTimers();
  const fired = vi.fn();
  let now = () => 0;
  function Popup() {
    const timers = usePausableTimers();
    now = usePausableClock();
    useEffect(() => void timers.setTimeout(fired, 5000), [timers]);
    return null;
  }
  const page = (held: boolean) => (
    <TimersPausedContext value={held}>
      <Popup />
    </TimersPausedContext>
  );
  // Held from the first render, so the 9000 ms that follow count for neither timer nor clock.
  const { update } = show(page(true));
  const start = now();
  vi.advanceTimersByTime(9000);
  update(page(false));
  vi.advanceTimersByTime(2000);
  update(page(true));
  vi.advanceTimersByTime(60_000);
  expect(now() - start).toBe(2000);
  update(page(false));
  // 2000 of the 5000 ms ran before the second hold, which leaves 3000.
  vi.advanceTimersByTime(2999);
  expect(fired).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(fired).toHaveBeenCalledOnce();
});
