/*
 * Builds one project list from two designs, templates, packs and pictures, and checks its order,
 * its filters and which designs a league uses. The list is made once for all the tests, and they
 * compare ids only, so each fixture's id doubles as its name.
 */
import { expect, test } from 'vitest';
import type { SeriesProfile } from '#common/domain/settings.ts';
import type { HubDesign } from '../../designs/designList.ts';
import { allProjects, buildProjectList, filterProjects, isOfLeague } from './projectList.ts';

const entry = (id: string, updatedAt: string, state: HubDesign['state']) => ({
  key: id,
  id,
  name: id,
  updatedAt,
  state,
});
const look = { ...entry('look', '2026-03-02', 'published'), kind: 'broadcast', theme: { id: 'look' } };
const tower = { ...entry('tower', '2026-03-04', 'draft'), kind: 'graphic', def: { id: 'tower' } };
const designs = [look, tower] as unknown as readonly HubDesign[];
/** Made long ago. */
const bundle = (bundleId: string, importedAt?: string) =>
  ({ manifest: { bundleId, bundleName: bundleId }, importedAt, themes: 1, overlays: 0 }) as never;
/**
 * The revisions are dated one day apart in the order given, so the last address is the latest
 * picture. Without addresses there are no revisions, and thus neither a time nor a thumb.
 */
const picture = (id: string, ...dataUrls: string[]) =>
  ({
    id,
    name: id,
    tags: [],
    revisions: dataUrls.map((dataUrl, at) => ({ dataUrl, createdAt: `2026-03-0${at + 1}` })),
  }) as never;
const sharedId = 'mytpl-component-1';
/**
 * The group's `revisionId` equals the id of the template that holds it, which marks the template
 * as a shared group. It must not turn up in the list.
 */
const shared = { groups: [{ id: 'g', component: { revisionId: sharedId, slots: [] } }], elements: [] };

const projects = buildProjectList(designs, {
  templates: [
    { id: 'mine', name: 'Mine', createdAt: '2026-03-03', def: { elements: [] } },
    { id: sharedId, name: 'Shared', def: shared as never },
  ],
  bundles: [
    bundle('old'),
    bundle('new', '2026-03-05'),
    // Its one graphic is the tower.
    { manifest: { bundleId: 'file' }, themes: 0, overlays: 1, own: 1 } as never,
  ],
  pictures: [picture('two', 'data:image/png;base64,a', 'data:image/png;base64,b'), picture('none')],
  clips: [],
});
const ids = (list: typeof projects) => list.map(({ id }) => id);

test('all that was made and kept stands in one list, the latest first, and what has no time last', () => {
  // The dates run from 5 March down to 2 March. 'look' and 'two' share 2 March and keep the order
  // in which they were put together, designs before pictures; so do 'old' and 'none', which have
  // no time.
  expect(ids(projects)).toEqual(['new', 'tower', 'mine', 'look', 'two', 'old', 'none']);
  expect(projects.find(({ id }) => id === 'two')).toMatchObject({ thumb: 'data:image/png;base64,b' });
});

// Each filter is laid over `allProjects`, so only the named fields narrow. The last row finds
// nothing because the one draft is a graphic and the one broadcast is published.
test.each([
  [{ kind: 'pack' }, ['new', 'old']],
  [{ state: 'draft' }, ['tower']],
  [{ query: 'tow' }, ['tower']],
  [{ kind: 'broadcast', state: 'draft' }, []],
] as const)('%j finds %j', (filter, found) => {
  expect(ids(filterProjects(projects, { ...allProjects, ...filter }))).toEqual(found);
});

test('a league has its look, what stands in it, and what is switched on in its scenes', () => {
  // Only the fields that `isOfLeague` reads are filled in; each case overrides the theme or the
  // features.
  const setup = (theme: object, features: object) =>
    ({
      league: { id: 'gt' },
      theme: { customThemeId: '', sceneOverrides: {}, ...theme },
      sceneConfig: { features },
    }) as SeriesProfile;
  const of = (profile: SeriesProfile) => ids(projects.filter((project) => isOfLeague(project, profile)));
  // The tower's feature is listed but switched off, so being listed is not enough.
  expect(of(setup({ customThemeId: 'look' }, { 'custom:tower': false, 'custom:': true }))).toEqual(['look']);
  expect(of(setup({}, { 'custom:tower': true }))).toEqual(['tower']);
  // A graphic put in place of a scene counts without any feature being on.
  expect(of(setup({ sceneOverrides: { leaderboard: 'tower' } }, {}))).toEqual(['tower']);
});
