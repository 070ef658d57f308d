/*
 * Stages patches one after another and compares the outcome with merging the same patches straight
 * into the running configuration. The fold passes what already waits into the next stagePatch
 * call, so the order of the patches counts. Later tests cover what drops out again, and what
 * happens when the running show changes after something was staged.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { StagedChanges } from '../state/look.ts';
import { stagedPatch, stagePatch, withStaged } from './staged.ts';

const onAir = defaultSceneConfig;
const [first, second] = onAir.stings.takeoverPresets;
// Narrows both to defined presets for the type checker.
if (!first || !second) throw new Error('The show begins with presets');

const withPresets = (...takeoverPresets: SceneConfig['stings']['takeoverPresets']): ScenePatch => ({
  stings: { takeoverPresets },
});
/**
 * A patch carries the whole preset list, and one that is left out counts as removed, so these must
 * go along each time.
 */
const others = onAir.stings.takeoverPresets.slice(2);
const stageAll = (patches: readonly ScenePatch[], config = onAir): StagedChanges =>
  patches.reduce<StagedChanges>((staged, patch) => stagePatch(config, staged, 'sting', patch), {});

// Rows with two patches let the second meet what already waits: the grid ends with x 7 and y 2,
// and the null band takes the place of the waiting logo.
test.each<[string, ScenePatch[]]>([
  ['a setting', [{ stings: { holdMs: 3000 } }]],
  [
    'a map entry that comes and goes in part',
    [{ layout: { grid: { x: 5 } } }, { layout: { grid: { x: 7, y: 2 } } }],
  ],
  ['a style of the band', [{ stings: { band: { moments: { green: { label: 'GO' } } } } }]],
  ['a part, then the whole', [{ stings: { band: { logo: 'qor' } } }, { stings: { band: null } }]],
  ['a preset that is new', [withPresets(first, second, ...others, { ...first, id: 'mine', name: 'Mine' })]],
  ['a preset that goes', [withPresets(second, ...others)]],
  ['a list that is written whole', [{ ticker: { columns: ['pos', 'name'] } }]],
])('%s waits, and goes on air as it was made', (_, patches) => {
  const wanted = patches.reduce(mergeSceneConfig, onAir);
  // Staged changes are kept in localStorage as JSON, so nothing in them may get lost on the way
  // through text.
  const staged = JSON.parse(JSON.stringify(stageAll(patches))) as StagedChanges;
  expect(withStaged(onAir, staged)).toEqual(wanted);
  expect(mergeSceneConfig(onAir, stagedPatch(onAir, staged))).toEqual(wanted);
});

test('what is set back waits no more, and nothing of the running show ever waits', () => {
  const band = { stings: { band: { logo: 'qor' } } } as const;
  // An entry whose value equals its base is dropped, and an area without entries is left out,
  // hence the bare empty object.
  expect(
    stageAll([band, { stings: { holdMs: 3000 } }, { stings: { band: null, holdMs: onAir.stings.holdMs } }]),
  ).toEqual({});
  // Fewer rows take fixed ones away, which are back when the rows are.
  const rows = (maxRows: number): ScenePatch => ({ leaderboard: { maxRows } });
  // The patch names only maxRows, so only that waits; the merge works out the 4 anew.
  expect(withStaged(onAir, stageAll([rows(5)])).leaderboard.cycleTopRows).toBe(4);
  expect(stageAll([rows(5), rows(onAir.leaderboard.maxRows)])).toEqual({});
  expect(stageAll([{ stings: { previewFire: { id: 'a', nonce: 1 } }, overlaysHidden: true }])).toEqual({});
  expect(stagedPatch(onAir, {})).toEqual({});
});

test('two windows change two presets, and both changes stay', () => {
  const staged = stageAll([withPresets({ ...first, name: 'Ours' }, second, ...others)]);
  // The second preset is renamed on air after the first was staged. If the whole list waited, its
  // old name would overwrite "Theirs".
  const meanwhile = mergeSceneConfig(onAir, withPresets(first, { ...second, name: 'Theirs' }, ...others));
  expect(
    withStaged(meanwhile, staged)
      .stings.takeoverPresets.map(({ name }) => name)
      .slice(0, 2),
  ).toEqual(['Ours', 'Theirs']);
  // A preset that is gone can't be changed any more, and doesn't come back.
  const without = mergeSceneConfig(onAir, withPresets(second, ...others));
  expect(stagedPatch(without, staged)).toEqual({});
});
