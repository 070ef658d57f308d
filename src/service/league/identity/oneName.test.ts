import { expect, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import type { ChampionshipEntry } from '#common/league/points/types.ts';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { championshipBuilder } from '../../race/model/championship.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { FIRST_CUST_ID } from '../../sim/mock/drivers.ts';
import { joinLeagueServices } from '../joinLeagueServices.ts';
import { identityPart } from './identityPart.ts';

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
  ['… and where a result alone brought him in', { displayName: 'Old Name', enteredIn: 'one' }, '', '', null],
];

test('a driver has one name and one team on the tower, the championship’s board and in results, in the race or away', async () => {
  const ids = cases.map((_, index) => FIRST_CUST_ID + index);
  const away = FIRST_CUST_ID + 5000;
  const line = ([, , listed]: Case, index: number) => `${ids[index]},${listed},${listed && 'Listed'}`;
  const roster = parseRosterCsv(
    ['custId,displayName,team', ...cases.map(line), `${away},Di Dow,Listed`].join('\n'),
  );
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const links = { roster: { rows: () => roster } };
  const part = identityPart({ settings: {}, links, log } as unknown as RoomDeps);
  const league = joinLeagueServices([part.services ?? {}], log);
  const { runtime, mock } = await openRuntime({ race: { start: 'green', cars: cases.length }, league });

  const entryOf = ([, entry]: Case, index: number) => ({
    ...{ custId: ids[index] ?? 0, displayName: '', carNumber: '', team: 'Entered' },
    ...entry,
  });
  const entries = [
    ...cases.map(entryOf),
    { custId: away, displayName: 'D. Dow', carNumber: '', team: 'Entered' },
  ];
  runtime.settings.saveChampionshipById(runtime.settings.createChampionship('Cup'), {
    config: { ...defaultChampionshipConfig(), name: 'Cup', entries },
    rounds: [],
  });
  runtime.refreshChampionship();
  const words = cases.flatMap(([, , , name], index) => (name ? [[ids[index], { name, setAt: '' }]] : []));
  runtime.hub.setSceneConfig({ onAirOverrides: Object.fromEntries(words) });
  mock.advance(1);

  const state = runtime.hub.publisher.latestState();
  const simNames = new Map(mock.getSnapshot()?.cars.map(({ custId, driverName }) => [custId, driverName]));
  const expected = cases.map(([, , listed, , name], index) => [
    name ?? simNames.get(ids[index] ?? 0),
    listed ? 'Listed' : 'Entered',
  ]);
  const board =
    championshipBuilder(league)(state ?? emptySimState(), runtime.hub.meta).standings?.drivers ?? [];
  const inOrder = (rows: readonly { custId?: number; name: string; team: string | null }[]) =>
    ids.map((id) => rows.filter(({ custId }) => custId === id).map(({ name, team }) => [name, team])[0]);
  expect(inOrder((state?.cars ?? []).map((car) => ({ ...car, name: car.driverName })))).toEqual(expected);
  expect(inOrder(board.map((row) => ({ ...row, name: row.displayName })))).toEqual(expected);
  const results = state?.sessionResults?.[0]?.rows ?? [];
  expect(
    inOrder(results.map(({ driverName: name, teamName: team = '', custId }) => ({ custId, name, team }))),
  ).toEqual(expected);
  expect(board.find(({ custId }) => custId === away)).toMatchObject({
    displayName: 'Di Dow',
    team: 'Listed',
  });
});
