/*
 * Checks which icon a sky gets: each row changes a few readings of one base day, and unknown skies
 * must give null.
 */
import { expect, test } from 'vitest';
import { skyIcon } from './skyIcon.ts';

const day = { skies: 0, precipitation: 0, fogLevel: 0, solarAltitudeRad: 1, trackWetness: 1 };

test.each([
  ['sun', {}],
  ['partly-cloudy', { skies: 2 }],
  ['cloud', { skies: 3 }],
  ['cloud', { fogLevel: 0.5 }],
  ['rain', { precipitation: 0.3, trackWetness: 4 }],
  ['heavy-rain', { precipitation: 0.3, trackWetness: 7 }],
  [null, { skies: null }],
])('%s for %j', (icon, weather) => {
  expect(skyIcon({ ...day, ...weather })).toBe(icon);
});
