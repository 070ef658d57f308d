/*
 * Checks which icon wins when several readings compete, each case changing only some values of a
 * clear noon.
 */
import { expect, test } from 'vitest';
import { skyIconKey } from './skyIconKey.ts';

const noon = { skies: 0, precipitation: 0, fogLevel: 0, solarAltitudeRad: 1 };

// Readings above 1 count as per cent: rain of 2 becomes 0.02, past the 0.01 limit, and fog of 25
// becomes 0.25, past 0.2.
test.each([
  ['a trace of rain is none', { precipitation: 0.005 }, 'clear-day'],
  ['rain in per cent', { precipitation: 2 }, 'rainy-2-day'],
  ['rain as a fraction', { precipitation: 0.5 }, 'rainy-2-day'],
  ['rain hides fog', { precipitation: 0.3, fogLevel: 0.9, solarAltitudeRad: -0.2 }, 'rainy-2-night'],
  ['fog in per cent hides clouds', { fogLevel: 25, skies: 1 }, 'fog-day'],
  ['clouds look the same at night', { skies: 3, solarAltitudeRad: 0 }, 'cloudy'],
  ['the sun counts as up while its height is unknown', { solarAltitudeRad: null }, 'clear-day'],
  ['nothing known', { skies: null, precipitation: null, fogLevel: null }, null],
])('%s', (_, change, key) => {
  expect(skyIconKey({ ...noon, ...change })).toBe(key);
});
