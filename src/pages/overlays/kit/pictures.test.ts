import { expect, test, vi } from 'vitest';
import { markPictureFailed } from './pictures.ts';

/**
 * Hoisted, since the mock factory below runs before ordinary constants exist.
 */
const service = vi.hoisted(() => ({ isBack: () => {} }));
vi.mock('../../core/live/pageClient.ts', () => ({
  onServiceBack: (listener: () => void) => {
    service.isBack = listener;
    return () => {};
  },
}));

test('a picture that stays missing is asked for once in five minutes, however often the service was away', () => {
  vi.useFakeTimers();
  const asked = vi.fn();
  vi.stubGlobal(
    'Image',
    class {
      onerror = () => {};
      set src(address: string) {
        asked(address);
        this.onerror();
      }
    },
  );
  for (let times = 0; times < 3; times++) {
    markPictureFailed('/gone.png');
    service.isBack();
  }
  markPictureFailed('/gone.png');
  vi.advanceTimersByTime(10 * 60_000);
  // Each new failure replaces the address's timer, so four marks leave one: it asks at five
  // minutes, fails, and asks again at ten.
  expect(asked).toHaveBeenCalledTimes(2);
});
