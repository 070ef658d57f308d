/*
 * Checks the way from a league's set-up to a look and back: the source made from the set-up
 * carries the league in its id, and a look derived from that id gives the league back. A table
 * then checks where a look is published, by which league is live and which is edited.
 */
import { expect, test } from 'vitest';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { LeagueEntry } from '../../settings/setups/leagues.ts';
import { leagueLookSource, leagueOfLook } from './leagueDrafts.ts';
import { publishTarget } from './publishTarget.ts';

const league = { id: 'cup', name: 'Cup', dataScope: 'cup' };
const setup: SeriesProfile = {
  name: 'Cup',
  savedAt: '',
  sceneConfig: newProfileScene,
  localStorage: {},
  theme: { ...defaultThemeState, customThemeId: 'own', colors: { accent: '#123456' }, motionFeel: 'calm' },
};

test('a look that was begun from a set-up remembers its league, and has all that the set-up keeps', () => {
  const source = leagueLookSource({ ...setup, league });
  // Throwing narrows the type, so that `theme` can be taken from the source below.
  if (source?.kind !== 'custom') throw new Error('the set-up has a look');
  const { theme } = source;
  expect(theme).toMatchObject({
    base: defaultThemeState.themeId,
    colors: { accent: '#123456' },
    motionFeel: 'calm',
  });
  expect(Object.keys(theme)).not.toEqual(expect.arrayContaining(['customThemeId', 'controlMode']));
  // The id is "league:cup"; once it stands as a source, the prefix is cut off and "cup" is left.
  expect(leagueOfLook({ derivedFrom: { kind: 'custom', sourceId: theme.id } })).toBe('cup');
  expect(leagueOfLook({ derivedFrom: { kind: 'builtin', sourceId: 'qor' } })).toBeNull();
  expect(leagueLookSource(setup)).toBeNull();
});

test.each([
  [null, 'cup', 'league'],
  ['cup', 'cup', 'airAndLeague'],
  ['cup', null, 'air'],
  ['cup', 'gone', 'air'],
])('with %s live and %s edited a look goes to: %s', (liveId, editedId, kind) => {
  // The only entry is "cup", so "gone" finds no league and the look goes to air alone.
  const entry: LeagueEntry = {
    league,
    profileName: 'Cup',
    brand: {} as never,
    seriesIds: [],
    weekendLeagueIds: [],
  };
  const leagues = { entries: [entry], liveId, activeScope: 'default', profileNames: [] };
  expect(publishTarget(leagues, editedId).kind).toBe(kind);
});
