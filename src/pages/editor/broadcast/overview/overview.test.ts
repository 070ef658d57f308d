import { expect, test } from 'vitest';
import type { LeagueEntry } from '../../../settings/setups/leagues.ts';
import type { PublishTarget } from '../../look/publishTarget.ts';
import type { CustomTheme } from '../../state/look.ts';
import { draftForPublishTarget } from '../start/draftForPublishTarget.ts';
import { firstSteps } from './firstStepsOf.ts';
import { filterScenes, isChanged, type SceneFilter, sceneRows } from './sceneRows.ts';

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
  const known = new Set(['mine']);
  const rows = sceneRows(changed, known, (key) => key);
  const found = (filter: SceneFilter) => filterScenes(rows, filter).map(({ key }) => key);
  expect(rows.filter(isChanged).map(({ key, status }) => [key, status])).toEqual([
    ['leaderboard', 'linked'],
    ['battle', 'customised'],
    ['grid', 'customised'],
  ]);
  expect(found({ needsAttentionOnly: true })).toEqual(['status']);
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
  expect(done({ sceneOverrides: { status: '' }, sceneStyles: {}, colors: { accent: '' } })).toEqual([]);
  expect(done({ name: ' ' })).toEqual([]);
  expect(done({ name: 'Harbour Cup', brand: { leagueName: 'Harbour' } }, true)).toEqual([
    'name',
    'brand',
    'publish',
  ]);
});

const league = (id: string) => ({ league: { id, name: id, dataScope: id }, profileName: id }) as LeagueEntry;
const of = (id: string) =>
  ({ ...look, id: `of ${id}`, derivedFrom: { kind: 'custom', sourceId: `league:${id}` } }) as CustomTheme;
const forLeague = (id: string): PublishTarget => ({ kind: 'league', entry: league(id) });
const forLive = (id: string): PublishTarget => ({ kind: 'airAndLeague', entry: league(id) });

// biome-ignore format: one case a line
const choices: readonly (readonly [string, CustomTheme, PublishTarget, readonly CustomTheme[], object])[] = [
  ['the show on air takes any look', of('a'), { kind: 'air' }, [], { kind: 'keep' }],
  ['a league keeps its own', of('a'), forLeague('a'), [], { kind: 'keep' }],
  ['another one has a draft', of('a'), forLeague('b'), [of('b')], { kind: 'load', id: 'of b' }],
  ['or begins from its set-up', of('a'), forLeague('b'), [], { kind: 'forkLeague' }],
  ['also in place of a look of nobody', look, forLeague('b'), [], { kind: 'forkLeague' }],
  ['which the live league can take', look, forLive('b'), [of('b')], { kind: 'keep' }],
  ['as it can that of a league that is gone', of('gone'), forLive('b'), [], { kind: 'keep' }],
  ['but not that of another', of('a'), forLive('b'), [], { kind: 'forkLive' }],
];

test.each(choices)('which look is open for a league: %s', (_, open, target, drafts, choice) => {
  expect(draftForPublishTarget(open, drafts, target, ['a', 'b'])).toEqual(choice);
});
