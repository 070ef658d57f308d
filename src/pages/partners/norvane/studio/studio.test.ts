/*
 * Checks the pure helpers of the studio without a page: the texts on the history's state, the
 * order of drivers, the accent of a renamed series and the count of card parts. Most cases are
 * tables of input and expected result, and translations are replaced by a function that spells out
 * key and values.
 */
import { expect, test } from 'vitest';
import { emptyLeagueHistory } from '#common/domain/live/payloads.ts';
import { normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { cardIds, partsCount } from './cards.ts';
import { driversByName, historyStatusText } from './historySettings.ts';
import { renamedSeries } from './seriesMark.ts';

/**
 * `historyStatusText` reads nothing but their number, so empty objects will do.
 */
const races = Array.from({ length: 12 }, () => ({}) as never);

test.each([
  [null, 'waiting'],
  [{ status: 'off' }, 'off'],
  [{ status: 'empty' }, 'off'],
  [{ status: 'empty', leagueId: 'cup' }, 'empty control.nv.hist.thisLeague'],
  [{ status: 'error', leagueName: 'Cup' }, 'error Cup'],
  [{ status: 'error', leagueName: 'Cup', races }, 'stale Cup 12 0 control.nv.hist.never'],
  [{ status: 'ready', leagueName: 'Cup', races }, 'ready Cup 12 0 control.nv.hist.never'],
] as const)('the past of a league that is %j reads %s', (change, expected) => {
  // Writes the end of the key and then the values in the order they were given, so the expected
  // strings depend on that order. A stale history reads 'stale Cup 12 0' and then the key for
  // never, as nothing was fetched.
  const t = (key: string, vars = {}) =>
    [key.replace('control.nv.hist.status.', ''), ...Object.values(vars)].join(' ');
  const history = change && {
    ...emptyLeagueHistory(),
    ...change,
    races: [...('races' in change ? races : [])],
  };
  expect(historyStatusText(t, history, 'en')).toBe(expected);
});

test('drivers are listed by name, and those of one name by number', () => {
  const drivers = [
    { custId: 9, name: 'Örn' },
    { custId: 8, name: 'Kim' },
    { custId: 3, name: 'Kim' },
    { custId: 1, name: 'Zoe' },
  ];
  // By character code 'Örn' would come after 'Zoe'; the German order puts it between 'Kim' and
  // 'Zoe'.
  expect(driversByName(drivers, 'de').map(({ custId }) => custId)).toEqual([3, 8, 9, 1]);
});

test.each([
  ['Norvane Touring', 'Touring '],
  ['NORVANE TOURING CUP', 'Touring '],
  ['Norvane Sprint', ''],
])('a series that is renamed to %s lifts "%s"', (name, accent) =>
  // As typed, with a space too many.
  expect(renamedSeries({ name: 'Norvane Touring', accent: 'Touring ' }, name)).toEqual({ name, accent }),
);

test('every card counts its own parts', () => {
  const { norvaneCards } = normaliseSceneConfig({
    norvaneCards: { off: ['battle.title', 'career.form', 'career.photo'] },
  });
  // Two of the 15 career parts are off, which leaves 13; the one battle part that is off counts
  // for its own card alone.
  expect(partsCount(norvaneCards, 'career')).toEqual({ n: 13, m: 15 });
  expect(partsCount(norvaneCards, 'battle')).toEqual({ n: 5, m: 6 });
  expect(cardIds).toHaveLength(15);
});
