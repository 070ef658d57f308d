/*
 * Checks the figures under the plate as flat strings: label, value and extra joined by spaces. The
 * championship cases go through the real driverStanding first, so they cover the standing and its
 * wording together. Laps led and pit places are checked on simulated cars.
 */
import { expect, test } from 'vitest';
import type { DriverStandingsRow, StandingsTable } from '#common/league/points/types.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { driverStanding } from '../championship/driverStanding.ts';
import { championshipStats, lapsLedBy, pitStat } from './plateStats.ts';

/**
 * The projection adds 10 points per rank, so projected gaps differ from confirmed ones.
 */
const row = (rank: number, points: number) =>
  ({
    rank,
    custId: 100 + rank,
    displayName: `Ada Driver${rank}`,
    confirmedPoints: points,
    projectedPoints: points + 10 * rank,
    advancing: null,
    eliminated: false,
    aboveCut: rank <= 2,
  }) as DriverStandingsRow;
const table = {
  name: ' Kestrel Cup ',
  cutLine: 2,
  projected: false,
  drivers: [row(1, 1250), row(2, 1200), row(3, 1150.25)],
} as StandingsTable;

/**
 * Returns the last part of a text's key, so labels read as 'toLeader' or 'pts'.
 */
const context = { t: (key: string) => key.split('.').at(-1) ?? '', language: 'en', locale: 'en-GB' } as const;
const shown = (custId: number, championship = table, championLabel = '', pointsMode = 'auto' as const) =>
  championshipStats(
    driverStanding(championship, custId, { pointsMode }),
    { champStats: ['champRank', 'behindLeader', 'toCut'], championLabel },
    context,
  ).map(({ label, value, extra }) => [label, value, extra].filter(Boolean).join(' '));

test('where the driver stands in the championship', () => {
  // Both gaps are the driver's points less the other's: 1150.25 - 1250 = -99.75 and 1150.25 - 1200
  // = -49.75.
  expect(shown(103)).toEqual([
    'KESTREL CUP 3rd 1,150.25 pts',
    'toLeader -99.75 pts A. Driver1',
    'toCut -49.75 pts',
  ]);
  // The leader has no gap to himself, and the operator's label wins over the table's name.
  expect(shown(101, table, ' Cup ')).toEqual(['CUP 1st 1,250 pts', 'toCut +50 pts']);
  // Projected points are 1180.25 against 1260, hence -79.75.
  expect(shown(103, { ...table, projected: true, cutLine: null })).toEqual([
    'KESTREL CUP 3rd 1,180.25 pts',
    'toLeader -79.75 pts A. Driver1',
  ]);
  expect([shown(0), shown(999)]).toEqual([[], []]);
  // In a playoff that he isn't in, his season's points aren't there.
  const missed = { ...row(4, 0), eliminated: true };
  const playoff: StandingsTable = { ...table, phase: 'playoff', drivers: [row(1, 2025), missed] };
  expect(shown(104, playoff)).toEqual(['KESTREL CUP 4th']);
  // Before the first race the table has the order of the entry list.
  expect(shown(102, { ...table, drivers: [row(1, 0), row(2, 0), row(3, 0)] })).toEqual([]);
});

test('laps led are told only when all of them were counted', () => {
  const leaders = [
    { custId: 101, carNumber: '9', name: '', lapsLed: 8 },
    { custId: 0, carNumber: '2', name: '', lapsLed: 3 },
  ];
  const led = (countedFromLap: number, fields: object) =>
    lapsLedBy(simCar(1, fields), { lapsUnderCaution: 0, leadChanges: 0, leaders, countedFromLap });
  // The second car is found by its number, as that leader has custId 0. The third shares number 9
  // with a leader whose custId is known and differs, so it gets nothing.
  expect([led(1, { custId: 101 }), led(1, { custId: 77 }), led(1, { custId: 5, carNumber: '9' })]).toEqual([
    8,
    3,
    null,
  ]);
  expect(led(3, { custId: 101 })).toBeNull();
});

test.each([
  [2, '+2', 'up'],
  [-1, '-1', 'down'],
  [0, '0', null],
] as const)('%i places in the pits: %s', (pitCycleDelta, value, sign) => {
  expect(pitStat(simCar(1, { pitCycleDelta }), true, context)).toMatchObject([{ value, sign }]);
});
