/*
 * Runs a league of the identity part alone on the mock simulator and checks what comes out at the
 * far end. The first test puts names from the entry list, the roster and the operator against each
 * other and expects the same winner in the cars, the standings and the results. The second lets a
 * shared car change hands and checks that what the first driver did stays under his name. Both
 * open the league through `openLeague` and enter the championship before they advance the mock.
 */
import { expect, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import type { ChampionshipEntry } from '#common/league/points/types.ts';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { championshipBuilder } from '../../race/model/championship.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { MockOptions } from '../../sim/mock/createMockSimulator.ts';
import { FIRST_CUST_ID } from '../../sim/mock/drivers.ts';
import { joinLeagueServices } from '../joinLeagueServices.ts';
import { identityPart } from './identityPart.ts';

/**
 * `listed` is the name in the csv roster and `override` the operator's; an empty string means that
 * this source says nothing of the driver.
 */
type Case = [
  what: string,
  entry: Partial<ChampionshipEntry>,
  listed: string,
  override: string,
  onAir: string | null,
];

// Null: as the simulator has it.
const cases: Case[] = [
  [
    'the entry list, without what stands round the name',
    { displayName: 'Ann Lee | TTR [GER]' },
    '',
    '',
    'Ann Lee',
  ],
  ['the list of drivers before it', { displayName: 'Bo Ek | TTR' }, 'Bob Ek (SWE)', '', 'Bob Ek'],
  [
    'a name corrected in the championship',
    { displayName: 'Boss', corrected: ['displayName'] },
    'Cy',
    '',
    'Boss',
  ],
  ['the operator’s word', { displayName: 'Cyd', corrected: ['displayName'] }, 'Cy', 'Cyrus', 'Cyrus'],
  ['the simulator where the entry has but an initial', { displayName: 'J. Gross' }, '', '', null],
  ['… or the number that it gives to namesakes', { displayName: 'Kim Li2' }, '', '', null],
  ['… and where a result alone brought him in', { displayName: 'Old Name', enteredIn: 'one' }, '', '', null],
];

/**
 * Only the roster link exists, so the scoring service's side stays empty and the csv is the one
 * roster. `rows` hands out the same map each time, as the caches of `identityPart` expect.
 */
async function openLeague(race: Partial<MockOptions>, roster = parseRosterCsv('')) {
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const links = { roster: { rows: () => roster } };
  const part = identityPart({ settings: {}, links, log } as unknown as RoomDeps);
  const league = joinLeagueServices([part.services ?? {}], log);
  const { runtime, mock } = await openRuntime({ race: { start: 'green', ...race }, league });
  const enter = (entries: ChampionshipEntry[]) => {
    runtime.settings.saveChampionshipById(runtime.settings.createChampionship('Cup'), {
      config: { ...defaultChampionshipConfig(), name: 'Cup', entries },
      rounds: [],
    });
    runtime.refreshChampionship();
  };
  return { runtime, mock, league, enter };
}

test('a driver has one name and one team on the tower, the championship’s board and in results, in the race or away', async () => {
  const ids = cases.map((_, index) => FIRST_CUST_ID + index);
  // Far above the ids of the cases, so this driver has an entry and a roster row but no car in the
  // race.
  const away = FIRST_CUST_ID + 5000;
  // A case without a listed name gets a row with blank name and team, such as '7,,' for id 7. That
  // also checks that blanks in a roster don't hide what the entry has.
  const line = ([, , listed]: Case, index: number) => `${ids[index]},${listed},${listed && 'Listed'}`;
  const roster = parseRosterCsv(
    ['custId,displayName,team', ...cases.map(line), `${away},Di Dow,Listed`].join('\n'),
  );
  const { runtime, mock, league, enter } = await openLeague({ cars: cases.length }, roster);

  const entryOf = ([, entry]: Case, index: number) => ({
    ...{ custId: ids[index] ?? 0, displayName: '', carNumber: '', team: 'Entered' },
    ...entry,
  });
  const entries = [
    ...cases.map(entryOf),
    { custId: away, displayName: 'D. Dow', carNumber: '', team: 'Entered' },
  ];
  enter(entries);
  // Cases without an override are left out altogether, not entered with a blank name.
  const words = cases.flatMap(([, , , name], index) => (name ? [[ids[index], { name, setAt: '' }]] : []));
  runtime.hub.setSceneConfig({ onAirOverrides: Object.fromEntries(words) });
  mock.advance(1);

  const state = runtime.hub.publisher.latestState();
  // Taken from the mock itself, before the league's names are laid over the cars, so it can serve
  // as the expected name where a case has null.
  const simNames = new Map(mock.getSnapshot()?.cars.map(({ custId, driverName }) => [custId, driverName]));
  // The team depends on the roster alone: a listed driver has 'Listed', which goes before the
  // entry's 'Entered'. The second case thus expects 'Bob Ek' and 'Listed'.
  const expected = cases.map(([, , listed, , name], index) => [
    name ?? simNames.get(ids[index] ?? 0),
    listed ? 'Listed' : 'Entered',
  ]);
  const board =
    championshipBuilder(league)(state ?? emptySimState(), runtime.hub.meta).standings?.drivers ?? [];
  // Brings rows of any order into the order of the cases, as pairs of name and team. A driver
  // without a row becomes undefined and fails the comparison.
  const inOrder = (rows: readonly { custId?: number; name: string; team: string | null }[]) =>
    ids.map((id) => rows.filter(({ custId }) => custId === id).map(({ name, team }) => [name, team])[0]);
  expect(inOrder((state?.cars ?? []).map((car) => ({ ...car, name: car.driverName })))).toEqual(expected);
  expect(inOrder(board.map((row) => ({ ...row, name: row.displayName })))).toEqual(expected);
  const results = state?.sessionResults?.[0]?.rows ?? [];
  expect(
    inOrder(results.map(({ driverName: name, teamName: team = '', custId }) => ({ custId, name, team }))),
  ).toEqual(expected);
  // He has no car to take a name from, so the board has to find the roster's 'Di Dow' by itself
  // over the entry's 'D. Dow'.
  expect(board.find(({ custId }) => custId === away)).toMatchObject({
    displayName: 'Di Dow',
    team: 'Listed',
  });
});

test('who has handed a shared car over is called as before, also where the entry list has no ids', async () => {
  const { runtime, mock, enter } = await openLeague({ event: 'endurance', cars: 4 });
  const names = ['Bramwell Farrowmere', 'Bramwell Hartsvale'];
  // Ids of -1 and -2 stand for entries without ids, so the drivers can't be found by id; the car
  // number and the team are what ties them to the car.
  enter(
    names.map((displayName, index) => ({ custId: -1 - index, displayName, carNumber: '8', team: 'Red' })),
  );
  // Read anew at each call, since the state changes with every step of the mock.
  const race = () => runtime.hub.publisher.latestState();
  const ofCar = <T extends { carIdx: number }>(rows: readonly T[] = []) =>
    rows.find(({ carIdx }) => carIdx === 1);
  // Goes on in steps of 10 until the car has a finished stint, at most up to 600. If none comes,
  // the checks below fail instead of the loop running on.
  for (let sec = 0; sec < 600 && !ofCar(race()?.stintHistory); sec += 10) mock.advance(10);
  const { driverBests, stintHistory, driverChanges } = race() ?? {};
  expect(ofCar(race()?.cars)).toMatchObject({ driverName: names[1], teamDrivers: names });
  expect(ofCar(driverChanges)).toMatchObject({ fromDriver: names[0], toDriver: names[1] });
  // The second driver is in the car by now, yet the best lap and the stint must still carry the
  // name of the first.
  expect([ofCar(driverBests)?.driverName, ofCar(stintHistory)?.driver]).toEqual([names[0], names[0]]);
});
