/*
 * Checks how the band functions pick the field, place cars in bands, age the shares and name the
 * neediest band. Most cases share one band set of two bands, places 1 to 3 wanting 0.4 of the air
 * time and the rest 0.6, so their expected numbers rest on those two targets. The set comes from
 * `activeBands` itself, which is also tested with its own table of selections.
 */
import { expect, test } from 'vitest';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  activeBands,
  assignBands,
  type BandStatus,
  bandShareEma,
  bandStatus,
  bandsSignature,
  hungriestBand,
  selectionShareBelowBias,
} from './airTimeBands.ts';

const { autoDirector } = defaultSceneConfig;
const positionBands = {
  basis: 'overall',
  bands: [
    { from: 1, to: 3, share: 0.4 },
    { from: 4, to: null, share: 0.6 },
  ],
} as const;
const selection = { ...autoDirector.selection, carNumbers: ['7'] };

/**
 * `bias` is taken out of the patch because it belongs in `config`; a `config` in the patch would
 * be overwritten.
 */
function settings({ bias = 0.5, ...patch }: Partial<AutoDirector> & { bias?: number } = {}): AutoDirector {
  return {
    ...autoDirector,
    ...patch,
    config: { ...autoDirector.config, positionBands, selectionBias: bias },
  };
}
const bandSet = activeBands(settings());
// The throw also narrows `bandSet` to non-null for the tests below.
if (!bandSet) throw new Error('the bands are valid');

test.each<[string, Parameters<typeof settings>[0], boolean]>([
  ['the whole field', { favourWholeField: false, selectionScope: 'constrain' }, true],
  ['favourites in the whole field', { selection }, true],
  ['favourites that always win', { selection, bias: 1 }, false],
  ['favourites alone', { selection, favourWholeField: false }, false],
  ['the selected cars', { selection, selectionScope: 'constrain' }, false],
])('bands count for %s: %s', (_, patch, isActive) => {
  expect(activeBands(settings(patch)) !== null).toBe(isActive);
});

test('a car keeps its band one place beyond its end', () => {
  // Car 1 at place 4 stays in band 0, since 3 + 1 still holds it, while car 2 at place 5 moves on.
  // Car 3 at place 3 stays in band 1 because 4 - 1 reaches it. Place 999 gets no band, though the
  // last band has no end.
  const places = [3, 4, 5, 3, 999].map((position, i) => simCar(i, { position }));
  const before = new Map([
    [0, 0],
    [1, 0],
    [2, 0],
    [3, 1],
  ]);
  expect([...assignBands(places, bandSet, before)]).toEqual([
    [0, 0],
    [1, 0],
    [2, 1],
    [3, 1],
  ]);
  expect([...assignBands(places, bandSet, before, (car) => car.carIdx > 0, 0)]).toEqual([[0, 0]]);
});

test('shares follow the air time of the last minutes', () => {
  expect(bandShareEma(0, true, 180_000)).toBeCloseTo(1 - 1 / Math.E);
  expect(bandShareEma(0.3, true, 0)).toBe(0.3);
  // The bands lack 0.3 and 0.1, so band 0 wins unless it has no car to show. With shares of 0.4
  // and 0.7 the lacks are 0 and -0.1, and only a lack above zero counts.
  expect(hungriestBand(bandSet, [0.1, 0.5], new Set([0, 1]))).toBe(0);
  expect(hungriestBand(bandSet, [0.1, 0.5], new Set([1]))).toBe(1);
  expect(hungriestBand(bandSet, [0.4, 0.7], new Set([0, 1]))).toBeNull();
  expect(bandsSignature(bandSet)).toBe('overall|1-3:0.4,4-end:0.6');
  const isOwed = (share: number, bias: number) => selectionShareBelowBias('favour', selection, bias, share);
  expect([isOwed(0.4, 0.5), isOwed(0.5, 0.5), isOwed(0.4, 1)]).toEqual([true, false, false]);
});

// The tolerance for 0.4 is 0.02, so a band turns "under" below 0.38 and "over" above 0.42. Coming
// from "under" or "over" it has to get back to 0.4 itself, which is why 0.385 has two answers.
test.each<[number, BandStatus | undefined, BandStatus]>([
  [0.385, undefined, 'on'],
  [0.385, 'under', 'under'],
  [0.379, undefined, 'under'],
  [0.4, 'under', 'on'],
  [0.415, 'over', 'over'],
  [0.421, 'on', 'over'],
])('a share of %d of the wanted 0.4, %s before, is %s', (share, before, status) => {
  expect(bandStatus(bandSet, [share, 0.6], before && [before])[0]).toBe(status);
});
