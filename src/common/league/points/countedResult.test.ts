/*
 * Checks how a counted championship round overrides the finish of a race, in the live state
 * through withCountedResults and in a frozen report through asCounted. The tests share one field
 * of four cars and one race, and the helper turns a short string of customer ids into the round
 * that was counted for it. The helper's championship is cast from just its rounds, so code that
 * reads more of the store needs more fixture data. Several tests compare by identity, because
 * unchanged input has to come back as the same object.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { FrozenReport } from '../../domain/bridge/reports.ts';
import { emptySimState } from '../../domain/live/simState.ts';
import { asCounted, withCountedResults } from './countedResult.ts';
import type { ChampionshipRound, ChampionshipStore } from './types.ts';

const gaps = [0, 0.046, 1.5, 4];
const cars = gaps.map((gap, index) => {
  // The interval is the difference between neighbouring gaps, so the last car has 4 - 1.5 = 2.5.
  // The leader has nobody ahead and gets null.
  const intervalSec = index ? gap - (gaps[index - 1] ?? 0) : null;
  const distances = { intervalSec, classIntervalSec: intervalSec };
  return simCar(index, {
    ...{ custId: 10 + index, carNumber: `${index}`, position: index + 1, classPosition: index + 1 },
    ...{ gapToLeaderSec: gap, ...distances },
    finish: { status: 'finished', lapsDown: 0, gapToWinnerSec: gap, ...distances, source: '' },
  });
});
/**
 * The ids 7 and 2 make the round id "race-7-2" that the helper uses. The cooldown phase matters
 * too: live cars take counted places only once the race is over.
 */
const race = {
  ...emptySimState(),
  ...({ subSessionId: 7, sessionNum: 2, sessionKind: 'race', racePhase: 'cooldown', cars } as const),
};

/** Counted at noon: customers in their order, "x" behind who is disqualified. */
function counted(order: string, ended?: string) {
  // parseInt stops at the "x", so "10x" is still customer 10. A disqualified row keeps a
  // finishPos, but the ordering ignores it.
  const rows = order.split(' ').map((who, index) => ({
    ...{ custId: Number.parseInt(who, 10), team: '', finishPos: index + 1, classPos: index + 1 },
    ...{
      startPos: 0,
      lapsLed: 0,
      fastestLap: false,
      dnf: false,
      dsq: who.endsWith('x'),
      pointsOverride: null,
    },
  }));
  const round = { roundId: 'race-7-2', recordedAt: '2026-05-01T12:00:00.000Z', rows };
  // A finish that lists the round among those stored before, and that ended after the round was
  // recorded, marks a new running with the same key. That round is then ignored.
  const finish = {
    subSessionId: 7,
    sessionNum: 2,
    round: { recordedAt: ended ?? '' },
    storeRoundIds: ['race-7-2'],
  };
  return {
    championship: { rounds: [round] } as unknown as ChampionshipStore,
    subsessionFinishes: ended ? [finish] : [],
  };
}

// With 11 ahead of 10, the gaps are measured from 11: car 12 gets 1.5 - 0.046 = 1.454, while 10
// has no gap because it now stands behind a slower car. The guest 11 keeps place 2, and the three
// named cars share places 1, 3 and 4.
test.each([
  ['as it ended', '10 11 12 13', undefined, '10 +0, 11 +0.046, 12 +1.5, 13 +4'],
  ['a penalty for the winner', '11 10 12 13', undefined, '11 +0, 10 +null, 12 +1.454, 13 +3.954'],
  ['a disqualification', '11 12 13 10x', undefined, '11 +0, 12 +1.454, 13 +3.954, 10 +null'],
  ['the last one is disqualified', '10 11 12 13x', undefined, '10 +0, 11 +0.046, 12 +1.5, 13 +null'],
  ['a guest isn’t in the round', '12 10 13', undefined, '12 +0, 11 +0.046, 10 +null, 13 +2.5'],
  [
    'a race that was run again since',
    '11 10 12 13',
    '2026-05-01T13:00:00.000Z',
    '10 +0, 11 +0.046, 12 +1.5, 13 +4',
  ],
])('a counted race has the places of its round: %s', (_what, order, ended, expected) => {
  // The cars keep their order in the array and only their positions change, so they are sorted
  // here.
  const shown = withCountedResults(race, counted(order, ended)).cars.toSorted(
    (a, b) => a.position - b.position,
  );
  // Rounding removes floating-point noise from the subtraction; a missing gap stays null and
  // prints as "+null".
  const round = (sec: number | null | undefined) => (typeof sec === 'number' ? Number(sec.toFixed(3)) : null);
  expect(shown.map((car) => `${car.custId} +${round(car.finish?.gapToWinnerSec)}`).join(', ')).toBe(expected);
  expect(shown.map((car) => car.position)).toEqual([1, 2, 3, 4]);
});

test('all topics of a state share its places, until the race is counted otherwise', () => {
  const asEnded = counted('10 11 12 13');
  expect(withCountedResults(race, asEnded)).toBe(race);
  const penalty = counted('11 10 12 13');
  const shown = withCountedResults(race, penalty);
  // The copy is a new object around the same championship and finishes, and these two are what the
  // result is remembered by.
  expect(withCountedResults(race, { ...penalty })).toBe(shown);
  expect(withCountedResults(race, asEnded)).toBe(race);
});

test('cars without ids and with one number are told apart by their classes', () => {
  const classes = ['GT3', 'GT4'];
  const { championship, ...others } = counted('-1 -2');
  const [round] = championship.rounds;
  // The classes are reversed, so the GT4 row finished first. Neither -1 nor -2 matches the cars'
  // id 0, and number 7 fits both, which leaves the class to decide.
  const rows = round?.rows.map((row, index) => ({ ...row, carNumber: '7', carClass: classes[1 - index] }));
  const field = classes.map((className, index) =>
    simCar(index, { ...{ custId: 0, carNumber: '7', classId: index, className }, position: index + 1 }),
  );
  const races = { championship: { rounds: [{ ...round, rows }] } as unknown as ChampionshipStore, ...others };
  const shown = withCountedResults({ ...race, cars: field }, races).cars;
  expect(shown.map(({ className, position }) => [className, position])).toEqual([
    ['GT3', 2],
    ['GT4', 1],
  ]);
});

test('so have the results of the event once another session runs', () => {
  const rows = cars.map(({ finish, country: _, ...car }) => ({
    ...{ ...car, lapsComplete: 20, dsq: false, disconnected: false },
    ...{ lapsDown: 0, gapToWinnerSec: finish?.gapToWinnerSec ?? null },
  }));
  const results = { sessionNum: 2, label: 'Race', kind: 'race', current: false, rows } as const;
  // The running session is now practice, so the live cars stay untouched, while the block with
  // sessionNum 2 still finds its round.
  const later = { ...race, sessionNum: 3, sessionKind: 'practice' as const, sessionResults: [results] };
  const shown = withCountedResults(later, counted('11 12 13 10x'));
  expect(shown.cars).toBe(cars);
  // Unlike live cars, result rows come back sorted by their new positions.
  expect(shown.sessionResults?.[0]?.rows).toMatchObject([
    { custId: 11, position: 1, gapToWinnerSec: 0, dsq: false },
    { custId: 12, position: 2 },
    { custId: 13, position: 3 },
    { custId: 10, position: 4, gapToWinnerSec: null, dsq: true },
  ]);
});

// A round without a playoff stage counts as stage -1, so the final at stage 0 comes after season
// round 6. Undefined means that the race's own round is the latest.
test.each<[string, Partial<ChampionshipRound>[], string | undefined]>([
  ['the race itself', [{ label: 'Harbour', seasonRound: 4 }], undefined],
  ['a later round from a file', [{ label: 'Castle', seasonRound: 6 }], 'Castle'],
  [
    'the final of the playoffs',
    [
      { label: 'Final', playoffStage: 0 },
      { label: 'Castle', seasonRound: 6 },
    ],
    'Final',
  ],
])('the championship’s table stands after %s', (_, others, expected) => {
  const races = counted('10 11 12 13');
  const [round] = races.championship.rounds;
  // The race itself is season round 5; the added rounds have no id and so can't be taken for it.
  const rounds = [
    { ...round, seasonRound: 5 },
    ...others.map((other) => ({ rows: [], recordedAt: '', ...other })),
  ];
  const championship = { rounds } as unknown as ChampionshipStore;
  const report = { ...race, status: 'final' } as unknown as FrozenReport;
  expect(asCounted(report, { ...races, championship })?.tableRound).toBe(expected);
});

test('the championship’s table stands after the round before as long as the race waits to be counted', () => {
  const report = { ...race, status: 'final' } as unknown as FrozenReport;
  const tableRound = (rounds: readonly unknown[]) => {
    const championship = { rounds } as unknown as ChampionshipStore;
    return asCounted(report, { championship, subsessionFinishes: [] })?.tableRound;
  };
  // No round matches the race yet, so the latest stored one is named; an empty season names none.
  expect(tableRound([{ roundId: 'file', label: 'Harbour', seasonRound: 4, rows: [] }])).toBe('Harbour');
  expect(tableRound([])).toBeUndefined();
});
