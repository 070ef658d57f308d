import { expect, test } from 'vitest';
import { reloadDelay } from './reload.ts';
import { findRoute, type PageRoute } from './routes.ts';
import { seedStorageDefaults, storageDefaults } from './storageDefaults.ts';

/**
 * findRoute only hands the loader on, so this rejection never happens unless something starts to
 * call it.
 */
const load = () => Promise.reject(new Error('not drawn here'));
const pages: PageRoute[] = [
  { path: '/program', stage: true, load },
  { path: '/panel/', load },
  { path: '/rally', exact: true, load },
];

test.each([
  ['/overlay/lower-third', 'driver-card'],
  ['/overlay/battle-card?preview', 'battle-card'],
  ['/overlay/driver-cam-card-2', 'driver-cam-card-2'],
  ['/overlay/pitlane', 'pit-popup'],
  ['/overlay/custom/ab%20c?draft=1', { kind: 'custom', id: 'ab c', draft: true }],
  ['/overlay/custom/%zz', { kind: 'custom', id: '%zz', draft: false }],
  ['/overlay/nothing-here', { kind: 'unknown' }],
  ['/rally?x=1', { kind: 'page', page: pages[2] }],
  ['/rallyx', { kind: 'control' }],
  ['/panel/clips', { kind: 'page', page: pages[1] }],
  ['/something', { kind: 'control' }],
  ['', { kind: 'control' }],
])('the address #%s', (route, target) => {
  // A bare string in the table is short for an overlay with that key.
  const expected = typeof target === 'string' ? { kind: 'overlay', overlayKey: target } : target;
  expect(findRoute(route, pages)).toEqual(expected);
});

test('a new profile gets every default, and keeps what it has', () => {
  // The empty string is the case that matters: a check for falsy values instead of null would
  // overwrite it.
  const kept = new Map([['qor.tour.v1', '']]);
  const storage = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => void kept.set(key, text),
  };
  seedStorageDefaults(() => storage);
  expect(kept.size).toBe(Object.keys(storageDefaults).length);
  expect(kept.get('qor.tour.v1')).toBe('');
  expect(() =>
    seedStorageDefaults(() => {
      throw new Error('no storage');
    }),
  ).not.toThrow();
});

test('a page that keeps failing loads itself again ever later', () => {
  // Five failures give 1000 * 2 ** 5 = 32,000 ms. Six would give 64,000, so the limit of 60,000
  // holds from there on, also for 400.
  expect([0, 1, 5, 6, 400].map(reloadDelay)).toEqual([1000, 2000, 32_000, 60_000, 60_000]);
});
