/*
 * Checks which source wins when several of them name a driver, his team, his country or his car
 * number. Roster texts, league stubs, operator overrides and championship entries are written by
 * hand and go straight into the functions that lay them over the cars. Results are compared by
 * value, or with `toBe` where an unchanged list or object must stay the same one. Tests share only
 * the small builders below, but within a test the order can matter, as where entries are added to
 * a store that later checks read.
 */
import { expect, test } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import type { LeagueStub } from '../contracts.ts';
import { carNumberSources } from './carNumberSources.ts';
import { createNameCleaner } from './cleanNames.ts';
import { applyChampionshipEntries } from './entryTeams.ts';
import { identityChanges } from './identityChanges.ts';
import { applyRosters, countryResolver } from './identityLayers.ts';

/**
 * The car number is the custId unless a test gives another. Team and country are left out, so
 * undefined in a result means that no source had one.
 */
const car = (custId: number, fields: Partial<SimCar> = {}) =>
  ({
    custId,
    carIdx: custId,
    carNumber: String(custId),
    driverName: `Driver ${custId}`,
    ...fields,
  }) as SimCar;
/**
 * Object keys come out as strings, but drivers are looked up by number, so the keys are turned
 * back.
 */
const stubs = (all: Record<number, LeagueStub>) =>
  new Map(Object.entries(all).map(([custId, stub]) => [Number(custId), stub]));
const override = (fields: object) => ({ setAt: '', ...fields });

test('operator, league, own roster and scoring service name a driver in this order', () => {
  const rosters = {
    csv: parseRosterCsv(
      'custId,displayName,team,country,iRating\n1,Own 1,Own,GER,1500\n2,Own 2,,,\n3,Own 3,,,',
    ),
    yazrek: parseRosterCsv(
      'custId,displayName,team,country,iRating\n1,Service 1,Service,FR,2500\n4,Service 4,,FR,',
    ),
  };
  const league = stubs({ 1: { stubDisplayName: 'League 1' }, 2: { stubDisplayName: 'League 2' } });
  const overrides = { 1: override({ name: 'Operator 1' }) };
  // Driver 1 is in all four sources, 2 in the league's and the csv, 3 in the csv, 4 in the
  // service's list and 5 in none, so each name tells which source has won.
  const shown = applyRosters(
    [1, 2, 3, 4, 5].map((id) => car(id)),
    rosters,
    league,
    overrides,
  );
  expect(shown.map(({ driverName }) => driverName)).toEqual([
    ...['Operator 1', 'League 2', 'Own 3', 'Service 4', 'Driver 5'],
  ]);
  // Team and country follow the csv, with GER turned into DE. The iRating goes the other way
  // round: the service's 2500 beats the csv's 1500.
  expect(shown[0]).toMatchObject({ team: 'Own', country: 'DE', iRating: 2500, rosterUnmatched: false });
  expect(applyRosters(shown, rosters, league, overrides)).toBe(shown);

  // Only car 9 is on track, so the countries of 1 and 4 have to come from the rosters.
  const sources = { cars: [car(9)], rosters, stubs: league, overrides, profiles: {} };
  expect([1, 4, 5].map(countryResolver(sources))).toEqual(['DE', 'FR', undefined]);
});

// Each row has the league's wishes and the operator's by custId, the simulator's numbers in the
// order of the cars, then the numbers expected and the clashes. In "one that gets its own back",
// car 2 wants 3, which car 3 has, so it is held in the first round. In the second it is back on 2,
// which car 1 wants, so car 1 is held as well. The third round changes nothing and ends the
// search.
test.each<[string, Record<number, string>, Record<number, string>, string[], object, string[]]>([
  [
    'two of one league: the first in the field',
    { 1: '7', 2: '7' },
    {},
    ['1', '2'],
    { 1: '7' },
    ['2 7 2 hub'],
  ],
  ['the operator before the league', { 1: '7' }, { 2: '7' }, ['1', '2'], { 2: '7' }, ['1 7 1 hub']],
  ['a car that has the number itself', { 1: '12' }, {}, ['1', '12'], {}, ['1 12 1 hub']],
  ['two that change places', { 1: '2', 2: '1' }, {}, ['1', '2'], { 1: '2', 2: '1' }, []],
  // The second keeps its own 2, so the first can't have it either.
  ['one that gets its own back', { 1: '2', 2: '3' }, {}, ['1', '2', '3'], {}, ['1 2 1 hub', '2 3 2 hub']],
  ['the number it has already', { 1: '007' }, {}, ['7'], {}, []],
  ['zeros in front are part of it', { 1: '007' }, { 2: '05' }, ['12', '34'], { 1: '007', 2: '05' }, []],
  ['zeros that the simulator leaves out', {}, { 1: '007' }, ['7', '34'], { 1: '007' }, []],
])('no two cars show one number: %s', (_, league, operator, numbers, byCust, clashes) => {
  // The place in the list gives the custId, counted from 1, which is how the wishes find their
  // cars.
  const cars = numbers.map((carNumber, index) => car(index + 1, { carNumber }));
  const wished = stubs(
    Object.fromEntries(Object.entries(league).map(([id, stubCarNumber]) => [id, { stubCarNumber }])),
  );
  const overrides = Object.fromEntries(
    Object.entries(operator).map(([id, number]) => [id, override({ number })]),
  );
  const answer = carNumberSources(wished, overrides, cars);
  expect(answer.byCust).toEqual(byCust);
  // A clash reads as custId, number wanted, number still shown and source: "2 7 2 hub" is car 2,
  // which wanted 7 for the league and keeps 2.
  expect(
    answer.clashes.map(({ custId, wanted, shown, from }) => `${custId} ${wanted} ${shown} ${from}`),
  ).toEqual(clashes);
});

test('all who share a car have the number that it shows', () => {
  const cars = [car(1, { carNumber: '12' }), car(3, { carNumber: '77' })];
  const crews = new Map([
    [1, [2]],
    [2, [1]],
  ]);
  const numbers = (stubCarNumber: string) =>
    carNumberSources(stubs({ 1: { stubCarNumber } }), {}, cars, crews).byCust;
  // Driver 2 isn't on track and has no wish of his own, so he takes over the 50 of driver 1. With
  // 77, which car 3 has, car 1 is held, and driver 2 must lose the number with it, or tables would
  // give the car a number that it doesn't show.
  expect([numbers('50'), numbers('77')]).toEqual([{ 1: '50', 2: '50' }, {}]);
});

test('the list of changes says what a driver was called, what he is called, and by whom', () => {
  const csv = parseRosterCsv('custId,displayName,team,carClass\n1,Ann,A,Pro\n2,Bo,C,Am');
  const yazrek = parseRosterCsv('custId,displayName,team,carClass\n1,Ann,B,Am');
  const league = stubs({ 1: { stubCarNumber: '5' }, 2: { stubDisplayName: 'Bob', stubCarNumber: '6' } });
  // Driver 2 is held, so his wish for 6 must not appear among the changes.
  const numbers = { sim: new Map([1, 2].map((id) => [id, String(id)])), held: new Set([2]) };
  const rows = identityChanges({ csv, yazrek }, league, numbers);
  // The text depends on the order of the properties in a row: custId, driver, field, old value,
  // new value, and the sources of both. Only replaced values count: "Ann" is the same in both
  // rosters, and the team and class of driver 2 come from one source alone.
  expect(rows.map((row) => Object.values(row).join(' '))).toEqual([
    '1 Ann team B A yazrek csv',
    '1 Ann carClass Am Pro yazrek csv',
    '1 Ann number 1 5 sim hub',
    '2 Bob name Bo Bob csv hub',
  ]);
});

test('takes the simulator’s counter off names, and leaves all others the objects they were', () => {
  const clean = createNameCleaner();
  // Only digits right behind a letter are the counter. The space in "Jo 3" keeps its number, as it
  // does in "Driver 2".
  const rows = [{ driverName: 'Kim Li2' }, { driverName: 'Jo 3' }];
  const state = {
    cars: [car(1, { driverName: 'Kim Li2' }), car(2)],
    sessionResults: [{ rows }],
    roundResults: null,
    driverBests: [],
  };
  const first = clean(state as unknown as SimState, state.cars);
  expect(first.cars.map(({ driverName }) => driverName)).toEqual(['Kim Li', 'Driver 2']);
  expect(first.cars[1]).toBe(state.cars[1]);
  expect(first.sessionResults?.[0]?.rows).toMatchObject([{ driverName: 'Kim Li' }, { driverName: 'Jo 3' }]);
  // The state is a new object with the same tables inside, so the cleaned tables are the
  // remembered ones. Cleaning them again would give equal but new objects.
  expect(clean({ ...state } as unknown as SimState, state.cars).sessionResults).toBe(first.sessionResults);
  // Nothing is left to clean, so the state itself comes back and not a copy.
  expect(clean(first, first.cars)).toBe(first);
});

test('a season’s teams show for its own league only, and give way to what the league notes', () => {
  const entries = [1, 2].map((custId) => ({
    custId,
    displayName: '',
    carNumber: '',
    team: `Entry ${custId}`,
  }));
  const cloudSeason = {
    mode: 'official',
    leagueId: 'cup',
    seasonId: 's',
    lastPull: { at: 1, scoringSeq: 1, standingsVersion: null, engineHash: null, rulesVersion: null },
  };
  const empty = emptyChampionshipStore();
  const season = { ...empty, config: { ...empty.config, entries, cloudSeason } };
  const cars = [car(1), car(2, { team: 'Simulator' }), car(3)];
  const named = applyChampionshipEntries(cars, stubs({ 1: { stubTeam: 'League' } }), season, 'cup');
  // The league's note beats "Entry 1", the entry beats what the simulator says, and car 3, which
  // isn't entered, gets no team.
  expect(named.map(({ team }) => team)).toEqual(['League', 'Entry 2', undefined]);
  expect(applyChampionshipEntries(cars, new Map(), season, 'other')).toBe(cars);
});

test('results name the teams that score: whoever takes over an entered car drives for its team', () => {
  const entry = { displayName: 'Ann Lee', carNumber: '7', team: 'Hill' };
  const own = emptyChampionshipStore();
  // Typed without her number at the simulator; the other one came with a result.
  own.config.entries = [
    { ...entry, custId: -7 },
    { custId: 9, displayName: 'Bob Ek', carNumber: '8', team: '' },
    { custId: 10, displayName: 'Cas Ode', carNumber: '005', team: 'Fen' },
    { custId: 11, displayName: 'Dee Fitz', carNumber: '09', team: '' },
  ];
  // Each car starts with the team "Made up", so that answer means that no entry has given it one.
  // The store is read at each call, so entries added further down count from then on.
  const teams = (...drivers: [custId: number, name: string, carNumber: string][]) =>
    applyChampionshipEntries(
      drivers.map(([custId, driverName, carNumber]) =>
        car(custId, { driverName, carNumber, team: 'Made up' }),
      ),
      new Map(),
      own,
      null,
    ).map(({ team }) => team);
  // Ann drives with id 4 while her entry has -7, and is still found. Bob's entry names no team, so
  // his car keeps its own.
  expect(teams([4, 'Ann Lee', '7'], [9, 'Bob Ek', '8'])).toEqual(['Hill', 'Made up']);
  // Bob in his entered 8 ties this race to the championship, so Zora in car 7 drives for Hill.
  expect(teams([5, 'Zora Fox', '7'], [9, 'Bob Ek', '8'])).toEqual(['Hill', 'Made up']);
  // Ann is here herself, in another car, and takes Hill with her; the 7 alone no longer gives it
  // to Zora.
  expect(teams([5, 'Zora Fox', '7'], [4, 'Ann Lee', '3'])).toEqual(['Made up', 'Hill']);
  // "5" finds the entry "005". The next check has zeros on both sides: Dee's 9 is her entered
  // "09".
  expect(teams([6, 'Ida Orr', '5'], [9, 'Bob Ek', '8'])).toEqual(['Fen', 'Made up']);
  expect(teams([6, 'Ida Orr', '5'], [11, 'Dee Fitz', '9'])).toEqual(['Fen', 'Made up']);
  // A race of something else has numbers of its own.
  expect(teams([5, 'Zora Fox', '7'], [9, 'Bob Ek', '3'])).toEqual(['Made up', 'Made up']);
  // … also after it has counted, and brought in its drivers.
  const raced = { custId: 5, displayName: 'Zora Fox', carNumber: '7', team: '', enteredIn: 'other' };
  const relief = { custId: 6, displayName: 'Ida Orr', carNumber: '5', team: '', enteredIn: 'other' };
  // Both new entries have no team and come from elsewhere. Zora's own 7 must not make this race
  // one of the championship, and Ida's entry must not keep her from driving for Fen.
  own.config.entries = [...own.config.entries, raced, relief];
  expect(teams([5, 'Zora Fox', '7'], [9, 'Bob Ek', '3'])).toEqual(['Made up', 'Made up']);
  expect(teams([6, 'Ida Orr', '5'], [9, 'Bob Ek', '8'])).toEqual(['Fen', 'Made up']);
});

test('where the simulator gives its drivers no numbers, their names tell whose entry it is', () => {
  const own = emptyChampionshipStore();
  own.config.entries = [
    { custId: -7, displayName: 'Jürgen Groß', carNumber: '7', team: 'Hill', country: 'DE' },
    { custId: -8, displayName: 'Ann Lee', carNumber: '8', team: 'Dale' },
  ];
  // Both cars have custId 0, so only the car index tells them apart when names are matched to
  // entries.
  const cars = [
    car(0, { carIdx: 0, driverName: 'J. Gross', carNumber: '7' }),
    // Somebody else in a public race.
    car(0, { carIdx: 1, driverName: 'Zora Fox', carNumber: '8' }),
  ];
  const named = applyChampionshipEntries(cars, new Map(), own, null);
  // "J. Gross" is enough to find "Jürgen Groß", and the car then shows the name as entered, with
  // team and country.
  expect(named).toMatchObject([{ driverName: 'Jürgen Groß', team: 'Hill', country: 'DE' }, {}]);
  // Number 8 is Ann's, but the name doesn't fit, so Zora's car doesn't get Dale and stays the same
  // object.
  expect(named[1]).toBe(cars[1]);
});
