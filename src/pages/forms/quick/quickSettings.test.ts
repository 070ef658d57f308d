/*
 * Checks that the quick settings rows and the scene configuration agree, by running their real
 * getters and setters against a small store in memory. A row writes through the scene setters, the
 * store merges the patch into its configuration, and the row's getter then reads the result back.
 * The first test does this for each row of the table; the others pin single rules such as bounds,
 * units and side effects.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { createSceneSetters } from '../../core/scene/sceneSetters.ts';
import type { QuickSettingRow } from '../kit/rows.ts';
import { hasQuickSettings } from './overlayForms.ts';
import { quickSettingsOf, quickSettingsTable } from './quickSettingsTable.ts';

/**
 * Merges the patch over the defaults. Read through `read()` after a change, because each change
 * replaces `config` instead of altering it.
 */
function configOf(patch: ScenePatch) {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const store = {
    read: () => config,
    subscribe: () => () => {},
    change(next: ScenePatch) {
      config = mergeSceneConfig(config, next);
      return true;
    },
  };
  return { read: () => config, setters: createSceneSetters(store) };
}

/** Values that the row offers beside the one that stands. */
function valuesOf(row: QuickSettingRow): (boolean | number | string)[] {
  if (row.kind === 'check') return [true, false];
  if (row.kind === 'select') return row.options.map(({ value }) => value);
  // Takes both bounds and one step above the lower one; rounding drops float tails, so 0.2 + 0.1
  // gives 0.3.
  return [row.min, row.max, Number((row.min + (row.step ?? 1)).toFixed(2))];
}

test.each(Object.entries(quickSettingsTable))('what is set for %s is what shows', (_, rows) => {
  for (const row of rows) {
    // A fresh configuration for each row keeps one row's side effects out of the next.
    const { read, setters } = configOf({});
    for (const value of valuesOf(
      row.depends ? ({ ...row, ...row.depends(read()) } as QuickSettingRow) : row,
    )) {
      row.set(value as never, setters);
      expect(row.get(read())).toBe(value);
    }
  }
});

const rowOf = (overlay: string, labelKey: string) =>
  quickSettingsOf(overlay).find((row) => row.labelKey === labelKey) as QuickSettingRow;

test('the full field has room for every class', () => {
  const { read, setters } = configOf({ leaderboard: { classOnly: 4, top3PerClass: true } });
  const cycle = rowOf('leaderboard', 'control.ob.cfg.cycleFullField');
  cycle.set(true as never, setters);
  expect(read().leaderboard).toMatchObject({ cycleBottom: true, classOnly: null, top3PerClass: false });
  // A class chosen later must survive switching the full field off.
  setters.setLeaderboard({ classOnly: 2 });
  cycle.set(false as never, setters);
  expect(read().leaderboard).toMatchObject({ cycleBottom: false, classOnly: 2 });
});

test('at least one row of the tower turns', () => {
  const fixed = rowOf('leaderboard', 'control.ovf.lb.fixedTopRows');
  const maxWith = (maxRows: number) => fixed.depends?.(configOf({ leaderboard: { maxRows } }).read());
  // 0 stands for the fallback of 17 rows, hence 16.
  expect([3, 20, 0].map(maxWith)).toEqual([{ max: 2 }, { max: 19 }, { max: 16 }]);
  expect(fixed.show?.(configOf({}).read(), { themeId: 'qor-mono', isReplaced: false })).toBe(false);
});

test('times and brightness read in their own units', () => {
  const { read } = configOf({ sponsors: { intervalMs: 7500 }, flagBoard: { brightness: 1.35 } });
  expect(rowOf('sponsors', 'control.ovf.sponsor.rotateEvery').get(read())).toBe(8);
  expect(rowOf('flag-board', 'control.ovf.fb.brightness').get(read())).toBe(135);
});

test('an overlay without settings offers none', () => {
  expect(['leaderboard', 'custom:7', 'series-logo'].map(hasQuickSettings)).toEqual([true, true, false]);
});
