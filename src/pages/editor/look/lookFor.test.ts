/*
 * Runs one table of wishes through `lookFor`, each against a made-up situation of live theme,
 * drafts, saved looks and leagues. The small builders give each look and league an accent made
 * from its id, and what is on air a red one, so the expected text shows where a new look got its
 * colours. The last test covers what the table can't: a wish that finds nothing, and whether the
 * open look itself comes back.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { LeagueEntry } from '../../settings/setups/leagues.ts';
import type { BundleTheme, CustomTheme } from '../state/look.ts';
import { type Asked, type LookSituation, lookFor } from './lookFor.ts';

const red = { accent: '#ff0000' };
/**
 * The id is also name and accent, so "#own own 2" reads as: colours copied from "own", and its
 * name counted up because "own" is taken. `more` comes last and replaces any of it.
 */
const look = (id: string, more: Partial<CustomTheme> = {}): CustomTheme => ({
  ...{ id, name: id, base: 'road', fontId: 'saira', colors: { accent: `#${id}` }, updatedAt: '2026-01-01' },
  ...more,
});
/**
 * The league stands in its own field of the origin here, which `madeFor` reads before it tries the
 * "league:" form of the source.
 */
const forLeague = (id: string, league: string, more: Partial<CustomTheme> = {}) =>
  look(id, { derivedFrom: { kind: 'custom', sourceId: 'x', league }, ...more });
/**
 * Its theme id is that of the default theme unless `theme` says otherwise. Asking for that theme
 * while "gt" is edited therefore finds the set-up's own theme and keeps its accent: "#gt QOR
 * Broadcast 2". The cast allows an entry with just the fields that `lookFor` reads.
 */
const league = (id: string, theme: Partial<ThemeState> = {}) =>
  ({
    league: { id, name: `League ${id}`, dataScope: id },
    profileName: id,
    theme: { ...defaultThemeState, colors: { accent: `#${id}` }, ...theme },
  }) as LeagueEntry;
const onAir = (more: Partial<ThemeState>): ThemeState => ({ ...defaultThemeState, colors: red, ...more });

/**
 * Without leagues and with `liveId` null, whatever opens here is for "nobody".
 */
const plain: LookSituation = {
  live: onAir({ themeId: 'road' }),
  open: look('open'),
  drafts: [],
  saved: [],
  leagues: { entries: [], liveId: null },
  edited: null,
};
/** "cup" is live with a look of its own, "gt" isn't. */
const two = (edited: string, more: Partial<LookSituation> = {}): LookSituation => ({
  ...plain,
  live: onAir({ themeId: 'road', customThemeId: 'own' }),
  drafts: [look('own')],
  leagues: { entries: [league('cup', { customThemeId: 'own' }), league('gt')], liveId: 'cup' },
  edited,
  ...more,
});
/**
 * Times are compared as text, so "1" to "3" are enough. With "elsewhere" on air, "other" is the
 * latest but comes from "road" and drops out; of the two that remain "2" beats "1", and "new"
 * opens.
 */
const workedOn = (id: string, sourceId: string, updatedAt: string) =>
  look(id, { updatedAt, derivedFrom: { kind: 'custom', sourceId, wasOnAir: true } });
const pack: BundleTheme = { theme: look('night'), bundleId: 'pack', bundleName: 'Pack' };
/**
 * Source and bundle must both match for the pack's look to go on here. That is why "mine" opens
 * even where a look with the pack's own id, "night", is stored beside it.
 */
const ofPack = look('mine', { derivedFrom: { kind: 'bundle', sourceId: 'night', bundleId: 'pack' } });

const air: Asked = { for: 'air' };
/**
 * "gt" isn't the live league in the cases that ask for this, so they look among its own looks and
 * its set-up, not at what is on air.
 */
const gt: Asked = { for: 'league', id: 'gt' };
/**
 * Names a look that is in neither drafts nor saved, so `onAir` has to go on with earlier work on
 * it or build a new one from the live theme.
 */
const elsewhere = onAir({ themeId: 'road', customThemeId: 'elsewhere' });

/** What opens: the id of a stored look, or the accent and the name of a new one; and the league that it is for. */
// biome-ignore format: one case a line
const cases: readonly (readonly [string, Asked, LookSituation, string, string])[] = [
  ['what was pressed', { look: 'a' }, { ...plain, drafts: [look('a'), look('b')] }, 'a', 'nobody'],
  ['also while a league is edited that it is not for: the league follows', { look: 'own' }, two('gt'), 'own', 'cup'],
  ['to the league that it was begun for', { look: 'a' }, two('cup', { drafts: [forLeague('a', 'gt')] }), 'a', 'gt'],
  ['or whose set-up has it', { look: 'a' }, two('cup', { saved: [look('a')], leagues: { entries: [league('cup'), league('gt', { customThemeId: 'a' })], liveId: 'cup' } }), 'a', 'gt'],
  ['a look of nobody is for the show', { look: 'a' }, two('gt', { saved: [look('a')] }), 'a', 'cup'],
  ['as is that of a league that is gone', { look: 'a' }, two('gt', { saved: [forLeague('a', 'gone')] }), 'a', 'cup'],
  ['"the look" is the one on air itself', air, { ...plain, live: onAir({ customThemeId: 'own' }), saved: [look('own')], drafts: [look('copy', { updatedAt: '2027' })] }, 'own', 'nobody'],
  ['not stored here, it is made from what viewers have', air, { ...plain, live: elsewhere }, '#ff0000 Road 2', 'nobody'],
  ['beside another look of the league it is called by its theme, too', air, { ...plain, live: { ...plain.live, brand: { ...plain.live.brand, leagueName: 'Cup' } }, saved: [look('a', { name: 'Cup' })] }, '#ff0000 Cup Road', 'nobody'],
  ['and then goes on', air, { ...plain, live: elsewhere, drafts: [workedOn('old', 'elsewhere', '1'), workedOn('new', 'elsewhere', '2'), workedOn('other', 'road', '3')] }, 'new', 'nobody'],
  ['so does the work on a theme as it comes', air, { ...plain, drafts: [workedOn('new', 'road', '2')] }, 'new', 'nobody'],
  ['but not that for another league', air, two('cup', { live: elsewhere, drafts: [{ ...workedOn('new', 'elsewhere', '2'), derivedFrom: { kind: 'custom', sourceId: 'elsewhere', wasOnAir: true, league: 'gt' } }] }), '#ff0000 League cup', 'cup'],
  ['a league that is not live has its own', gt, two('gt', { drafts: [look('own'), forLeague('a', 'gt'), forLeague('b', 'gt', { updatedAt: '2027' })] }), 'b', 'gt'],
  ['or begins from its set-up', gt, two('gt'), '#gt League gt', 'gt'],
  ['under another name than a look that is called like it', gt, two('gt', { drafts: [look('own'), look('a', { name: 'League gt' })] }), '#gt League gt QOR Broadcast', 'gt'],
  ['never from the one on air, which its set-up may name too', gt, two('gt', { leagues: { entries: [league('cup'), league('gt', { customThemeId: 'own' })], liveId: 'cup' } }), '#gt League gt', 'gt'],
  ['a live league has what is on air', { for: 'league', id: 'cup' }, two('cup'), 'own', 'cup'],
  ['a theme comes as it is', { theme: 'qor-gt' }, plain, ' QOR GT 2', 'nobody'],
  ['the one on air with what was changed about it', { theme: 'road' }, plain, '#ff0000 Road 2', 'nobody'],
  ['unless it is to be blank', { theme: 'road', isBlank: true, name: 'Mine' }, plain, ' Mine', 'nobody'],
  ['for another league nothing of it', { theme: 'road' }, two('gt', { live: onAir({ themeId: 'road' }) }), ' Road 2', 'gt'],
  ['but what its set-up has', { theme: defaultThemeState.themeId }, two('gt'), '#gt QOR Broadcast 2', 'gt'],
  ['a copy has all of its own, also of the look on air', { copy: look('own', { name: 'Cup 7' }) }, two('cup'), '#own Cup 7', 'cup'],
  ['its number counts on', { copy: look('own', { name: 'Formula 3' }) }, two('cup', { drafts: [look('own', { name: 'Formula 3' })] }), '#own Formula 4', 'cup'],
  ['and is for the same league', { copy: look('own') }, two('gt'), '#own own 2', 'cup'],
  ['a new one beside the look on air never is that look itself', { beside: 'own' }, two('cup'), '#own own 2', 'cup'],
  ['what comes from elsewhere is for the one that is edited', { copy: forLeague('a', 'cup') }, two('gt'), '#a a', 'gt'],
  ['also what left here as a file', { copy: look('own'), pack: 'file' }, two('gt'), '#own own 2', 'gt'],
  ['a look of a pack is begun once', { pack }, plain, '#night night', 'nobody'],
  ['and then goes on', { pack }, { ...plain, drafts: [ofPack, look('night')] }, 'mine', 'nobody'],
];

test.each(cases)('%s', (_, asked, situation, opened, forWhom) => {
  const found = lookFor(asked, situation);
  const { id, name, colors } = found?.look ?? look('none');
  // A new look is told by accent and name, as its id can't be known beforehand. One without an
  // accent leaves the space in front, as in " QOR GT 2".
  expect(found?.isStored ? id : `${colors?.accent ?? ''} ${name}`).toBe(opened);
  expect(found?.league ?? 'nobody').toBe(forWhom);
});

test('nothing opens for a look that has gone, and one that is only looked at stays the same', () => {
  expect(lookFor({ look: 'gone' }, plain)).toBeNull();
  // The open look has another origin, so this one is made anew from the live theme.
  const first = lookFor(air, plain)?.look ?? plain.open;
  // `toBe` asks for the same object, not an equal one: origin and fingerprint match, so the open
  // look is handed back. The name plays no part in that comparison.
  expect(lookFor(air, { ...plain, open: first })?.look).toBe(first);
  // The theme on air is still "road", so the origin stays equal; the new accent alone changes the
  // fingerprint, and a look with the colours now on air takes the place of the open one.
  const changed = { ...plain, open: first, live: onAir({ themeId: 'road', colors: { accent: '#00ff00' } }) };
  expect(lookFor(air, changed)?.look.colors).toEqual({ accent: '#00ff00' });
});
