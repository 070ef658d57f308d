/*
 * Checks how a car's picture is addressed and named, and how long a failed address is left alone.
 * The tracker gets its times as arguments, so no clock has to be faked.
 */
import { expect, test } from 'vitest';
import { BLANK_IMAGE, carAssetUrl, carImageKey, carImageUrl, missTracker } from './carImage.ts';

test("a car's picture changes its address with the paint", () => {
  const car = { carIdx: 4, custId: 31, paintUrl: null };
  expect(carImageUrl(car)).toBe('http://localhost:7878/assets/car/4?cust=31&p=0');
  // The known FNV-1a value of "foobar", 0xbf9cf968.
  expect(carImageUrl({ ...car, paintUrl: 'foobar' })).toContain(`&p=${(0xbf9cf968).toString(36)}`);
  expect(carAssetUrl({ carRenderOverrides: { 31: 'assets/art/a.png' } }, car)).toBe(
    'http://localhost:7878/assets/art/a.png',
  );
  expect([car, { carIdx: 4, custId: 0 }].map(carImageKey)).toEqual(['c31', 'i4']);
  expect(BLANK_IMAGE).toMatch(/^data:image/);
});

test('a picture that fails is left alone for longer each time, half an hour at most', () => {
  const misses = missTracker();
  const minutes = (count: number) => count * 60_000;
  // Each round fails once more at time 0 and looks at both sides of the limit: the wait is over at
  // exactly its last millisecond. The fourth would be 40 minutes but is cut to 30.
  const waits = [5, 10, 20, 30, 30].map((wait) => {
    misses.failed('a', 0);
    return [misses.isWaiting('a', minutes(wait) - 1), misses.isWaiting('a', minutes(wait))];
  });
  expect(waits).toEqual(Array(5).fill([true, false]));
  misses.loaded('a');
  expect(misses.isWaiting('a', 0)).toBe(false);
});
