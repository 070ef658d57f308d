/*
 * Checks what leaves a championship for other places: the card for a board, the standings block
 * for an upload, and the plan of changes to a roster sheet. The first two start from one small
 * table, made by `championshipStandings` from a confirmed race and a running one. The roster tests
 * share a sheet and a season whose rows each bring up a case of their own. Whole results are
 * compared, so an extra warning or another order of the warnings fails them.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { defaultChampionshipConfig } from '../../domain/league/points.ts';
import { planRosterSheetWrite, type RosterSheetRead, type SeasonEntry } from './rosterSheetPlan.ts';
import { championshipStandings } from './standings.ts';
import { standingsBlock, standingsCardPayload } from './standingsPayloads.ts';

const schedule = {
  rounds: [
    { round: 1, name: 'Opener', date: '1 May', completed: true },
    { round: 2, date: '', completed: false },
  ],
};

/**
 * Driver -2 wins the confirmed race for 25 points and is alone in the running one, which makes 50;
 * driver 1 stays at 18. The line break in the name, the negative id and GER give the upload
 * something to clean, drop and convert.
 */
function table(cutLine: number) {
  const config = { ...defaultChampionshipConfig(), name: 'Cup', qualifyTop: cutLine };
  config.entries = [
    { custId: 1, displayName: 'A\nB', carNumber: '7', team: 'Hill', country: 'GER' },
    { custId: -2, displayName: 'By hand', carNumber: '', team: '' },
  ];
  return championshipStandings(config, [raceRound([-2, 1])], raceRound([-2]), new Map());
}

it('sends a board only what it has to show', () => {
  // Only -2 has `projectedPoints`, as the running race adds nothing to the 18 of driver 1. A blank
  // team or date is left out, while a round without a name keeps a blank label.
  expect(standingsCardPayload(table(1), schedule)).toEqual({
    standings: [
      { rank: 1, driverName: 'By hand', points: 25, projectedPoints: 50, aboveCutLine: true },
      { rank: 2, driverName: 'A\nB', points: 18, team: 'Hill', carNumber: '7', aboveCutLine: false },
    ],
    title: 'Cup',
    phase: 'regular',
    projected: true,
    cutLineRank: 1,
    schedule: [
      { round: 1, label: 'Opener', status: 'done', date: '1 May' },
      { round: 2, label: '', status: 'upcoming' },
    ],
  });
  expect(standingsCardPayload({ ...table(1), drivers: [] }, schedule)).toBeNull();
});

it('uploads clean, bounded standings of known drivers', () => {
  // Driver 1 keeps rank 2 although the row above is dropped for its negative id: ranks are not
  // counted anew.
  const block = standingsBlock(table(600), schedule, 1);
  expect(block).toEqual({
    rows: [
      {
        rank: 2,
        custId: 1,
        name: 'A B',
        points: 18,
        wins: 0,
        carNumber: '7',
        team: 'Hill',
        country: 'DE',
        bestFinish: 2,
        rounds: 2,
        aboveCut: true,
      },
    ],
    title: 'Cup',
    phase: 'regular',
    roundsScored: 1,
    teams: [],
    schedule: [
      { round: 1, label: 'Opener', done: true, date: '1 May' },
      { round: 2, label: '', done: false },
    ],
  });
  const drivers = table(1).drivers;
  expect(standingsBlock({ ...table(1), external: true }, null, 0)).toBeNull();
  // The one driver left is -2, and a block without rows is null.
  expect(standingsBlock({ ...table(1), drivers: drivers.slice(0, 1) }, null, 0)).toBeNull();
});

function seasonEntry(custId: number, carNumber: string, team: string, status = 'active'): SeasonEntry {
  return { status, carNumber, team, drivers: [{ custId, name: `Driver ${custId}` }] };
}

/**
 * The id "1,002" has to be read as 1002. Id 3 stands in two rows, row 6 has no id, and 50 is not
 * in the season.
 */
const sheet: RosterSheetRead = {
  tab: 'Roster',
  columns: { custId: 'A', car: 'B', driver: 'C', team: 'D' },
  fingerprint: 'f1',
  rows: [
    { row: 2, custId: '1', car: '7', driver: 'Driver 1', team: 'Hill' },
    { row: 3, custId: '1,002', car: '8', driver: 'Old name', team: 'Vale' },
    { row: 4, custId: 3, car: '9', driver: 'Driver 3', team: 'Vale' },
    { row: 5, custId: 3, car: '9', driver: 'Driver 3', team: 'Vale' },
    { row: 6, custId: '', car: 'x1', driver: 'No id', team: '' },
    { row: 7, custId: 50, car: '50', driver: 'Left', team: 'Dale' },
  ],
};

const season = [
  seasonEntry(1, '7', 'Hill'),
  seasonEntry(1002, '7', ''),
  seasonEntry(3, '99', 'Vale'),
  seasonEntry(4, 'X1', 'Dale'),
  seasonEntry(5, '5', 'Dale', 'guest'),
  seasonEntry(6, '6', 'Dale', 'withdrawn'),
];

it('plans what a roster tab gets, and warns of what would surprise', () => {
  // Car 99 of driver 3 is not written, since two rows claim that id. Driver 1002 moves to car 7
  // but keeps the sheet's Vale, so 7 clashes with Hill. X1 and x1 count as the same number.
  expect(planRosterSheetWrite(season, sheet)).toEqual({
    adds: [{ custId: 4, car: 'X1', driver: 'Driver 4', team: 'Dale' }],
    updates: [
      { row: 3, custId: 1002, field: 'car', before: '8', after: '7' },
      { row: 3, custId: 1002, field: 'driver', before: 'Old name', after: 'Driver 1002' },
    ],
    unchanged: 1,
    leftAlone: [{ row: 7, custId: 50, car: '50', driver: 'Left' }],
    unmatched: [{ row: 6, car: 'x1', driver: 'No id' }],
    conflicts: [{ custId: 3, rows: [4, 5] }],
    notExported: [{ custId: 5, car: '5', reason: 'guest' }],
    warnings: [
      {
        kind: 'kept-sheet-value',
        message: 'Kept the sheet\'s team "Vale" for 1002: the season has none.',
        custId: 1002,
      },
      {
        kind: 'possible-duplicate',
        message: 'Row 6 (#x1, no iRacing ID) may be the same car as one being added.',
        car: 'x1',
      },
      {
        kind: 'car-clash',
        message: '#7 would be highlighted on the sheet: it is used by different teams.',
        car: '7',
      },
      {
        kind: 'car-clash',
        message: '#X1 would be highlighted on the sheet: it is used by drivers with no team.',
        car: 'X1',
      },
    ],
    fingerprint: 'f1',
    hasWrites: true,
  });
});

it('writes only into the columns that a tab has', () => {
  // Without a team column nothing can be kept or clash, so those warnings go as well.
  const plan = planRosterSheetWrite(season, { ...sheet, columns: { custId: 'A', car: 'B' } });
  expect(plan.adds).toEqual([{ custId: 4, car: 'X1', driver: '', team: '' }]);
  expect(plan.updates.map((update) => update.field)).toEqual(['car']);
  expect(plan.warnings.map((warning) => warning.kind)).toEqual([
    'no-column',
    'no-column',
    'possible-duplicate',
  ]);
});
