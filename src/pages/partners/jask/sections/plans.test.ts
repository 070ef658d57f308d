/*
 * Tests the plain rules behind these sections without rendering anything: stage plans, names on
 * air, the order of the driver list, rehearsals and the parts offered by race cards. Most cases
 * are tables of input and expected result, and the last group runs the real card table over a
 * default scene with a small patch merged in. A new card or part can therefore fail here without a
 * change to this code.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { cardParts, raceCards, switchOf } from './cards/raceCardTable.ts';
import { driverRows, onAirName } from './drivers/driverRows.ts';
import { rehearsalOf } from './sponsors/rehearsal.ts';
import { evenStages, readPlan } from './tower/stagePlan.ts';

// Texts are trimmed and sorted by number, so '60' and ' 30 ' give 30, 60. An end at the last lap,
// 90 of 90, is not inside the race, and '030' repeats '30'. With null for the laps there is no
// upper end to check, so 500 passes.
test.each([
  [['60', ' 30 '], 90, { laps: [30, 60] }],
  [[], 90, { laps: [] }],
  [['30', ''], 90, { fault: 'number' }],
  [['30.5'], 90, { fault: 'number' }],
  [['0'], null, { fault: 'number' }],
  [['30', '90'], 90, { fault: 'inside' }],
  [['30', '030'], 90, { fault: 'twice' }],
  [['500'], null, { laps: [500] }],
])('stages that end after %j of %s laps: %j', (texts, raceLaps, plan) => {
  expect(readPlan(texts, raceLaps)).toEqual(plan);
});

test('an even split is always a plan that can be stored', () => {
  // 100 laps in three would end at 33.3 and 66.7, which are rounded to 33 and 67; the finish
  // itself is not listed as an end.
  expect(evenStages(100, 3)).toEqual([33, 67]);
  // Also covers races with fewer laps than stages, such as 1 lap in 10. Whatever evenStages gives
  // there must still be read back unchanged, without a fault.
  for (let laps = 1; laps < 40; laps++) {
    for (let stages = 2; stages <= 10; stages++) {
      const ends = evenStages(laps, stages);
      expect(readPlan(ends.map(String), laps)).toEqual({ laps: ends });
    }
  }
});

const sim = { name: 'Ada Lind', inSession: true };
const away = { name: '#7', inSession: false };
const own = { displayName: 'Ada “Fox” Lind' };
// The columns are row, profile, name in the list, expected name, source and isOverridden. "Ada
// Lind | TTR" counts as the same name because its tag is taken off before comparing, and a list
// name of one blank counts as none.
test.each([
  [sim, own, 'Ada Lind', 'Ada Lind', 'roster', false],
  [sim, own, 'A. Lind', 'Ada Lind', 'sim', true],
  [sim, own, 'Ada Lind | TTR', 'Ada Lind', 'roster', false],
  [{ ...sim, name: own.displayName }, own, '', own.displayName, 'profile', false],
  [away, own, 'A. Lind', 'A. Lind', 'roster', false],
  [away, own, ' ', own.displayName, 'profile', false],
  [away, null, '', '#7', 'sim', false],
])('%j with %j and “%s” in the list is %s', (row, profile, listed, name, source, isOverridden) => {
  expect(onAirName(row, profile, listed)).toEqual({ name, source, isOverridden });
});

test('the list is used only until there is a field, and cameras without a driver stand last', () => {
  const car = (custId: number, carNumber: string) => ({
    custId,
    carNumber,
    driverName: `D${custId}`,
    classColor: '',
  });
  const listed = [
    { custId: 4, name: 'Listed' },
    { custId: 4, name: 'Again' },
  ];
  const ids = (...rows: Parameters<typeof driverRows>) => driverRows(...rows).map(({ custId }) => custId);
  // Id 0 is dropped and the second car of driver 2 is ignored, so number 9 (driver 3) comes before
  // number 10 (driver 2). The camera of driver 3 adds no row, and driver 8 has nothing but a
  // camera.
  expect(ids([car(2, '10'), car(3, '9'), car(0, '1'), car(2, '5')], listed, { 3: {}, 8: {} })).toEqual([
    3, 2, 8,
  ]);
  // The second entry of driver 4 and the key x add nothing. Both rows are outside the session and
  // have no number, so "#8" and "Listed" are ordered by name.
  expect(ids([], listed, { 8: {}, x: {} })).toEqual([8, 4]);
});

test('a rehearsal is played also after the last one was forgotten, and when the clock was set back', () => {
  const what = { kind: 'state', state: 'green' } as const;
  const first = rehearsalOf(what, null, 1000);
  // The clock reads 400 after a rehearsal made at 1000, and the nonce must still grow.
  expect(rehearsalOf(what, first, 400).nonce).toBeGreaterThan(first.nonce);
  // Its preset was deleted meanwhile.
  expect(rehearsalOf(what, null, 2000).nonce).toBeGreaterThan(first.nonce);
});

const look = { themeId: 'kelp', isReplaced: false };
const partsOf = (patch: ScenePatch, overlay: string) => {
  const config = mergeSceneConfig(defaultSceneConfig, patch);
  const rows = raceCards.find((card) => card.overlay === overlay)?.rowsOf(() => config) ?? [];
  // Keeps the order of cardParts, so the expected arrays below depend on that order too.
  return cardParts.filter((part) => switchOf(rows, part, config, look));
};

test('each card of the race offers the parts that its own settings have', () => {
  for (const { overlay, hintKey } of raceCards) {
    // A card with a hintKey may offer no parts; any other must offer at least one with default
    // settings. The overlay is given as message to tell which card failed.
    if (!hintKey) expect(partsOf({}, overlay), overlay).not.toEqual([]);
  }
  expect(partsOf({ positionChart: { mode: 'single' } }, 'position-chart')).toEqual([
    ...['photo', 'team', 'car', 'camera'],
  ]);
  expect(partsOf({ positionChart: { mode: 'compare' } }, 'position-chart')).toEqual([]);
  expect(partsOf({ grid: { style: 'featured' } }, 'grid')).toEqual([]);
  expect(partsOf({ grid: { style: 'cards' } }, 'grid')).toEqual(['team', 'track']);
  // Same style as the case before; turning off the grouping by class is what adds 'class' to the
  // parts.
  const mixed = { style: 'cards', groupByClass: false } as const;
  expect(partsOf({ grid: mixed }, 'grid')).toEqual(['team', 'class', 'track']);
});
