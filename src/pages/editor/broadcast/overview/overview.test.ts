/*
 * Checks the pure functions behind the overview, `sceneRows`, `filterScenes` and `firstSteps`, on
 * plain look objects without rendering.
 */
import { expect, test } from 'vitest';
import type { CustomTheme } from '../../state/look.ts';
import { firstSteps } from './firstStepsOf.ts';
import { filterScenes, isChanged, type SceneFilter, sceneRows } from './sceneRows.ts';

/**
 * An untouched copy: without its number the name equals `sourceName`, so not even the 'name' step
 * is done.
 */
const look: CustomTheme = {
  id: 'l',
  name: 'QOR Broadcast 2',
  base: 'qor-broadcast',
  fontId: 'inter',
  derivedFrom: { kind: 'builtin', sourceId: 'qor-broadcast', sourceName: 'QOR Broadcast' },
};

test('the lists of all graphics tell what the look does to each, and find it by that', () => {
  const changed: CustomTheme = {
    ...look,
    sceneOverrides: { leaderboard: 'mine', status: 'gone' },
    sceneStyles: { battle: { name: { color: 'red' } }, radio: {} },
    sceneVariants: { 'grid.style': 'lanes' },
  };
  // Knows 'mine' but not 'gone', which turns 'status' into a warning instead of a linked overlay.
  // The empty style of 'radio' changes nothing, and the variant 'grid.style' counts for 'grid'.
  const known = new Set(['mine']);
  // Labels equal the keys here, so the queries below search the keys.
  const rows = sceneRows(changed, known, (key) => key);
  const found = (filter: SceneFilter) => filterScenes(rows, filter).map(({ key }) => key);
  expect(rows.filter(isChanged).map(({ key, status }) => [key, status])).toEqual([
    ['leaderboard', 'linked'],
    ['battle', 'customised'],
    ['grid', 'customised'],
  ]);
  expect(found({ needsAttentionOnly: true })).toEqual(['status']);
  // The words match in any order and case, as parts of 'leaderboard'.
  expect(found({ query: ' BOARD lead', changedOnly: true })).toEqual(['leaderboard']);
  expect(found({ suite: 'driver', changedOnly: true })).toEqual(['battle']);
  expect(found({ editableOnly: true })).toHaveLength(
    rows.filter(({ status }) => status !== 'preview-only').length,
  );
  // While the graphics are being read, none is missing.
  expect(filterScenes(sceneRows(changed, null, String), { needsAttentionOnly: true })).toEqual([]);
});

test('first steps are done once something of the operator is in the look', () => {
  const done = (change: Partial<CustomTheme>, isPublished = false) =>
    firstSteps({ ...look, ...change }, isPublished).flatMap(({ id, isDone }) => (isDone ? [id] : []));
  // Empty values are no work of the operator: a cleared link or colour leaves its step open.
  expect(done({ sceneOverrides: { status: '' }, sceneStyles: {}, colors: { accent: '' } })).toEqual([]);
  expect(done({ name: ' ' })).toEqual([]);
  expect(done({ name: 'Harbour Cup', brand: { leagueName: 'Harbour' } }, true)).toEqual([
    'name',
    'brand',
    'publish',
  ]);
});
