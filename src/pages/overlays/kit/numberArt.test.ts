/*
 * Checks how a car's number finds its picture: the order of lookup, the addresses built from it,
 * and what happens after a picture fails. The cases share one art table, and failures go through
 * the page-wide record in pictures.ts, so the last test changes state that the lookups read.
 */
import { expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import {
  allNumberArtPaths,
  builtInNumberArt,
  lookupActiveNumberArt,
  numberArtCandidates,
} from './numberArt.ts';
import { markPictureFailed } from './pictures.ts';

const art = {
  ...defaultSceneConfig.ovalPylon.numberArt,
  enabled: true,
  activeProfileId: 'p1',
  byEntryKey: { 'p1:123:7': 'https://art.test/entry.png' },
  byProfileNumber: {
    'p1:7': 'HTTPS://art.test/seven.png',
    'p1:8': '//art/eight.png',
    'p2:9': '/art/other-profile.png',
  },
};

// Numbers are normalised before the key is built, so "007" finds the entry under "p1:123:7".
test.each([
  ["the entry's own art wins", 123, '007', 'https://art.test/entry.png'],
  ['others with the number share its art', 5, '7', 'HTTPS://art.test/seven.png'],
  ['a car without a driver has the art of its number', 0, '8', '//art/eight.png'],
  ['art of another profile is left alone', 0, '9', null],
])('%s', (_, entryId, carNumber, path) => {
  expect(lookupActiveNumberArt(art, entryId, carNumber)).toBe(path);
});

test('pictures are tried in order, on the address where they can be had', () => {
  const withBuiltIn = true;
  expect(numberArtCandidates(art, 5, '8', { withBuiltIn })).toEqual([
    'http://localhost:7878/art/eight.png',
    builtInNumberArt('8'),
  ]);
  expect(numberArtCandidates(art, 5, '42', { withBuiltIn })).toEqual([expect.stringContaining('42')]);
  // Built-in pictures end at 99, so 142 without an upload leaves no candidate.
  expect(numberArtCandidates(art, 5, '142', { withBuiltIn })).toEqual([]);
  expect(numberArtCandidates({ ...art, enabled: false }, 5, '8', { withBuiltIn })).toEqual([]);
  expect(allNumberArtPaths(art)).toHaveLength(4);
});

// The failed entry picture is still the one chosen, and only then turned down, so the lookup gives
// null instead of going on to "p1:7".
test("art that failed is skipped, and not replaced by another driver's", () => {
  // Fake timers must be in place before the failure is marked, because marking it starts the
  // five-minute retry.
  vi.useFakeTimers();
  markPictureFailed('https://art.test/entry.png');
  expect(lookupActiveNumberArt(art, 123, '7')).toBeNull();
  expect(lookupActiveNumberArt(art, 5, '7')).toBe('HTTPS://art.test/seven.png');
  // It may only have been late.
  vi.advanceTimersByTime(5 * 60_000);
  expect(lookupActiveNumberArt(art, 123, '7')).toBe('https://art.test/entry.png');
});
