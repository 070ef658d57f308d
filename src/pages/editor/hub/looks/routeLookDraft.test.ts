/*
 * Tests routeLookDraft as a table. Each case names a rule, changes a few fields of one base
 * situation and states the expected route: keep the open look, open a draft by id, or fork a
 * source. No look is really opened, since the function only decides.
 */
import { expect, test } from 'vitest';
import type { LeagueEntry } from '../../../settings/setups/leagues.ts';
import type { CustomTheme } from '../../state/look.ts';
import { type LookSituation, routeLookDraft } from './routeLookDraft.ts';

/**
 * Builds only the fields that the routing reads, hence the cast. Dates are compared as text, which
 * works because year, month and day stand in that order with fixed widths.
 */
const look = (id: string, updatedAt: string, from?: string, kind: 'builtin' | 'custom' = 'custom') =>
  ({ id, name: id, updatedAt, ...(from && { derivedFrom: { kind, sourceId: from } }) }) as CustomTheme;
const league = (id: string) => ({ league: { id, name: id, dataScope: id }, profileName: id }) as LeagueEntry;

/**
 * Open in the base situation but not in its drafts, so it counts as a look that was only looked
 * at.
 */
const fresh = look('fresh', '2026-01-01', 'qor-broadcast', 'builtin');
const own = look('own', '2026-02-01', 'qor-broadcast', 'builtin');
/**
 * Its source id ties it to the league "cup". Dated after "own", it wins when that league is live,
 * but a target of plain "air" passes over it as another league's.
 */
const ofCup = look('cup look', '2026-03-01', 'league:cup');
const cupSource = { kind: 'custom', theme: look('league:cup', '') } as const;

const situation: LookSituation = {
  live: { themeId: 'qor-broadcast', customThemeId: '' },
  open: fresh,
  drafts: [],
  saved: [],
  bundled: [],
  lastPublishedId: null,
  leagueSource: null,
  target: { kind: 'air' },
  leagueIds: ['cup', 'gt'],
};
const forCup = { target: { kind: 'league', entry: league('cup') }, leagueSource: cupSource } as const;
/**
 * With an own look on air, only looks derived from "own" count as its copies; being derived from
 * the built-in theme is no longer enough. The copy dated 2026-04-01 is newer than "own"
 * (2026-02-01) but belongs to no league, so "own" still opens.
 */
const liveOwn = { live: { themeId: 'qor-broadcast', customThemeId: 'own' } };

// biome-ignore format: one case a line
const cases: readonly (readonly [string, Partial<LookSituation>, ReturnType<typeof routeLookDraft>])[] = [
  ['the untouched look on air stays open', {}, 'keep'],
  ['work on the theme on air goes on', { drafts: [own] }, { open: 'own' }],
  ['the latest of several', { drafts: [own, look('later', '2026-02-02', 'qor-broadcast', 'builtin')] }, { open: 'later' }],
  ['an own look on air opens itself, not its newer copy', { ...liveOwn, drafts: [own, look('copy', '2026-04-01', 'own')] }, { open: 'own' }],
  ['also when nothing of it is a draft', { ...liveOwn, saved: [own] }, { open: 'own' }],
  ['but the league that is live goes on with its own', { ...liveOwn, drafts: [own, ofCup], target: { kind: 'airAndLeague', entry: league('cup') } }, { open: 'cup look' }],
  ['looks of other leagues are left alone', { drafts: [look('gt look', '2026-09-01', 'league:gt'), own] }, { open: 'own' }],
  ['a league that is not live has its draft', { ...forCup, drafts: [own, ofCup] }, { open: 'cup look' }],
  ['which stays when it is open', { ...forCup, open: ofCup, drafts: [ofCup] }, 'keep'],
  ['and else begins from its set-up', { ...forCup, drafts: [own] }, { fork: cupSource }],
  ['without a look in its set-up nothing changes', { ...forCup, leagueSource: null }, 'keep'],
  ['another theme on air begins a new look', { live: { themeId: 'qor-gt', customThemeId: '' } }, { fork: { kind: 'builtin', id: 'qor-gt', name: expect.any(String) } }],
];

// The merge is shallow: a case that sets live or target replaces that whole object, and the fields
// it leaves out come from the base situation.
test.each(cases)('%s', (_, change, route) => {
  expect(routeLookDraft({ ...situation, ...change })).toEqual(route);
});
