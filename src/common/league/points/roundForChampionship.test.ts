/*
 * Builds small fields of cars, turns them into a live round with liveProjectionRound and
 * roundForChampionship, and mostly checks the points that scoreRound or teamTotals then gives. The
 * cases cover what the championship adds to the bare running order: playoff stage, class and team
 * from the entries, laps led and laps driven. In the default points the first four places are
 * worth 25, 18, 15 and 12, so anything beyond these in an expected value is a bonus. Drivers made
 * by simCar have the id 100 plus the index of their car unless a test sets another.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { emptyChampionshipStore } from '../../domain/league/points.ts';
import { emptySimState, type FinishRecord, type SimCar } from '../../domain/live/simState.ts';
import { disqualifiedLast } from '../../race/disqualified.ts';
import { fastestLapRule, liveProjectionRound, markTopNFastestLap } from './liveRound.ts';
import { roundForChampionship } from './roundForChampionship.ts';
import { scoreRound } from './roundScore.ts';
import { teamTotals } from './teamStandings.ts';
import type { ChampionshipStore, PlayoffStage, PointsRules } from './types.ts';

/**
 * Each leader is a pair of driver id and laps led. The default countedFromLap of 1 stands for a
 * race that was followed from its first lap, so that laps led can be relied on.
 */
function live(
  store: ChampionshipStore,
  cars: SimCar[],
  leaders: [number, number][] = [],
  countedFromLap = 1,
) {
  const raceStats = {
    ...emptySimState().raceStats,
    countedFromLap,
    leaders: leaders.map(([custId, lapsLed]) => ({ custId, lapsLed, carNumber: '', name: '' })),
  };
  return roundForChampionship(store, liveProjectionRound(cars), { cars, raceStats });
}

it('names the stage being raced, and the class of the entry before that of the car', () => {
  const store = emptyChampionshipStore();
  const stage: PlayoffStage = { label: '', roundCount: 2, advanceCount: 1, resetToBase: true };
  store.config.playoff = { ...store.config.playoff, enabled: true, stages: [stage, stage] };
  store.config.entries = [{ custId: 100, displayName: '', carNumber: '', team: '', carClass: 'Pro' }];
  const cars = [simCar(0, { className: 'GT3' }), simCar(1, { className: 'GT4' })];
  // Each stage has two rounds. With none raced no stage has begun; one leaves stage 0 half done;
  // two complete it, so the next race belongs to stage 1. After four all stages are full, and the
  // last one stays.
  const stages = [0, 1, 2, 4].map((raced) => {
    store.rounds = Array.from({ length: raced }, (_, index) =>
      raceRound([1], {}, { playoffStage: Math.trunc(index / 2) }),
    );
    return live(store, cars).playoffStage;
  });
  expect(stages).toEqual([null, 0, 1, 1]);
  // With a regular season of two rounds, the race after round 1 still belongs to it and the race
  // after round 2 opens stage 0.
  store.config.playoff = { ...store.config.playoff, cutoffAfterRound: 2 };
  const afterSeason = [1, 2].map((seasonRound) => {
    store.rounds = [raceRound([1], {}, { seasonRound })];
    return live(store, cars).playoffStage;
  });
  expect(afterSeason, 'the first race behind the regular season').toEqual([null, 0]);
  // Driver 100 has an entry, whose Pro goes before the GT3 of his car. Driver 101 has none and
  // keeps GT4.
  expect(live(store, cars).rows.map((row) => row.carClass)).toEqual(['Pro', 'GT4']);
});

// biome-ignore format: one case a line
it.each<[string, string[], Record<string, number>]>([
  ['its driver', ['0 100'], { hill: 25 }],
  ['a driver without an entry', ['1 900'], { 'made up': 25 }],
  ['its driver and a guest', ['0 900', '0 100'], { hill: 25 }],
  ['its driver and one of another team, whose own car races, too', ['0 100', '0 102', '2 103'], { hill: 25, reef: 18 }],
  ['only a guest, as its driver stayed at home', ['0 900'], { hill: 25 }],
  ['its driver without a team, whose number a guest of another one had', ['4 104'], { 'made up': 25 }],
  ['its driver, now under a number that somebody else had', ['2 100', '0 102'], { hill: 25, reef: 18 }],
])('counts a car once, for the team that entered it: %s', (_, driven, expected) => {
  const store = emptyChampionshipStore();
  const entry = (custId: number, car: number, team: string) => ({ custId, displayName: '', carNumber: `${car}`, team });
  // Driver 900 is entered on car 0 without a team, so he can only be a guest there. Driver 901
  // shares number 4 with 104 but carries an enteredIn, and his Reef must not pass to 104.
  store.config.entries = [entry(100, 0, 'Hill'), entry(102, 2, 'Reef'), entry(103, 2, 'Reef'), entry(900, 0, ''),
    entry(104, 4, ''), { ...entry(901, 4, 'Reef'), enteredIn: 'last' }];
  // "0 100" puts driver 100 into the car with index 0. The order of the texts is also the running
  // order.
  const seats = driven.map((text) => text.split(' ').map(Number) as [number, number]);
  // A Map keeps the last value of a key, so the seats go in backwards to let the first driver
  // named for a car win, and are then turned round again. From 0 100, 0 102, 2 103 this makes car
  // 0 with 100 in first place and car 2 with 103 in second.
  const cars = [...new Map(seats.toReversed())].reverse().map(([car, custId], index) =>
    simCar(car, { custId, carNumber: `${car}`, team: 'Made up', position: index + 1 }));
  // Holds all seats, also those of drivers who are no longer at the wheel, so that a shared car is
  // credited to each of them.
  const drivers = seats.map(([carIdx, custId]) => ({ carIdx, custId, driverName: '' }));
  const round = roundForChampionship(store, liveProjectionRound(cars, { drivers }), { cars, raceStats: emptySimState().raceStats });
  const totals = [...teamTotals(store.config, [round], new Set())];
  // Team keys are in lower case. Where 100 and 102 share car 0, Hill gets its 25 and Reef just the
  // 18 of its own car 2, although one of its drivers was in the winning car.
  expect(Object.fromEntries(totals.map(([key, { total }]) => [key, total]))).toEqual(expected);
});

it('scores classes that only the entries know as races of their own, each with its fastest lap', () => {
  const store = emptyChampionshipStore();
  const entry = { displayName: '', carNumber: '', team: '' };
  store.config.entries = ['Pro', 'Pro', 'Am', 'Am'].map((carClass, index) => ({
    ...entry,
    custId: 100 + index,
    carClass,
  }));
  const rules = { ...store.config.points, scoreByClass: true, fastestLapPoints: 1 };
  // The cars do not differ in class, so the split into Pro and Am comes from the entries alone.
  const cars = [80, 79, 84, 85].map((bestLapTimeSec, index) => simCar(index, { bestLapTimeSec }));
  const round = markTopNFastestLap(live(store, cars), cars, fastestLapRule(rules));
  // Each class starts again at 25. In Pro the second car has the faster lap of 79 and gets 18 + 1
  // = 19; in Am the 84 of the winner makes 25 + 1 = 26.
  expect(round && [...scoreRound(round, rules).values()]).toEqual([25, 19, 26, 18]);

  // Driver 900 has no entry of his own, so the class has to be found through the number of the car
  // he drives.
  store.config.entries = store.config.entries.map((one, car) => ({ ...one, carNumber: `${car + 1}` }));
  const replaced = cars.map((car, index) => (index === 2 ? { ...car, custId: 900 } : car));
  expect(live(store, replaced).rows[2], 'who stands in races in the class of the car').toMatchObject({
    carClass: 'Am',
    classPos: 1,
  });
});

it('gives the bonus for the most laps led to one driver of each class that is a race of its own', () => {
  const store = emptyChampionshipStore();
  const rules = { ...store.config.points, mostLapsLedPoints: 2 };
  // The shift puts cars 0 and 1 into class 0 and cars 2 and 3 into class 1, with places 1 and 2 in
  // each.
  const cars = [0, 1, 2, 3].map((index) =>
    simCar(index, {
      ...{ classId: index >> 1, className: index < 2 ? 'GTP' : 'GT3', classPosition: 1 + (index % 2) },
    }),
  );
  const led = (custId: number, lapsLed: number) => ({ custId, lapsLed, carNumber: '', name: '' });
  const raceStats = {
    ...emptySimState().raceStats,
    countedFromLap: 1,
    leaders: [led(100, 9)],
    classLeaders: [led(100, 9), led(103, 5), led(102, 3)],
  };
  const pointsOf = (scoreByClass: boolean, field = cars) => {
    store.config.points = { ...rules, scoreByClass };
    const round = roundForChampionship(store, liveProjectionRound(field), { cars: field, raceStats });
    return [...scoreRound(round, store.config.points).values()];
  };
  // Driver 100 led the most laps in GTP and gets 25 + 2. In GT3 it is 103 with 5 laps against 3,
  // so second place is worth 18 + 2 = 20.
  expect(pointsOf(true)).toEqual([27, 18, 25, 20]);
  // Scored as one race there is a single bonus, and the leaders of the classes play no part.
  expect(pointsOf(false)).toEqual([27, 18, 15, 12]);
  // The operator's classes are others than those that were counted.
  const regrouped = cars.map((car) => ({ ...car, iracingClassId: 7 }));
  // The laps counted by class no longer fit the groups being scored, so 103 loses his bonus. The
  // leader of the whole race keeps his: 25 + 2.
  expect(pointsOf(true, regrouped)).toEqual([27, 18, 25, 18]);
});

it('gives the result of a car to all who have driven it, and to their team once', () => {
  const store = emptyChampionshipStore();
  store.config.points = { ...store.config.points, mostLapsLedPoints: 2, dnfPoints: 0 };
  const gone = { status: 'retired', lapsDown: null } as FinishRecord;
  const cars = [
    simCar(0, { team: 'Reef' }),
    simCar(1, { team: 'Hill' }),
    simCar(2, { team: 'Hill', finish: gone }),
  ];
  // Driver 900 has been in car 0 as well, which makes two drivers with one result.
  const drivers = [{ carIdx: 0, custId: 900, driverName: 'Partner' }];
  const raceStats = {
    ...emptySimState().raceStats,
    countedFromLap: 1,
    leaders: [
      { custId: 101, lapsLed: 7, carNumber: '', name: '' },
      { custId: 900, lapsLed: 6, carNumber: '', name: '' },
      { custId: 100, lapsLed: 5, carNumber: '', name: '' },
    ],
  };
  const round = roundForChampionship(store, liveProjectionRound(cars, { drivers }), { cars, raceStats });
  // Driver 101 led more laps than 100 or 900 alone, but their car led 6 + 5 = 11 against his 7.
  // Both therefore get 25 + 2, and the retired car gets the 0 of dnfPoints.
  expect([...scoreRound(round, store.config.points)]).toEqual([
    [100, 27],
    [900, 27],
    [101, 18],
    [102, 0],
  ]);
  // Reef has 27 and not 54, although two of its drivers scored. The retired car adds nothing to
  // Hill's 18.
  const teams = teamTotals(store.config, [round], new Set());
  expect([...teams].map(([key, { total }]) => [key, total])).toEqual([
    ['reef', 27],
    ['hill', 18],
  ]);
});

it('gives the points that the finished race will give', () => {
  const store = emptyChampionshipStore();
  const rules: PointsRules = {
    ...store.config.points,
    mostLapsLedPoints: 2,
    leadALapPoints: 1,
    minLapsPct: 75,
  };
  const pointsOf = (...race: Parameters<typeof live>) => [...scoreRound(live(...race), rules).values()];
  const running = [20, 19, 19, 3].map((lapsCompleted, index) => simCar(index, { lapsCompleted }));
  const leaders: [number, number][] = [
    [101, 12],
    [100, 8],
  ];
  // Driver 101 gets 18 + 2 + 1 for the most laps and for leading, and 100 gets 25 + 1. The fourth
  // car has 3 laps of 20, yet keeps its 12 while the race is still on.
  expect(pointsOf(store, running, leaders)).toEqual([26, 21, 15, 12]);
  // Joined in the middle of the race nobody knows who led the most laps.
  expect(pointsOf(store, running, leaders, 9)).toEqual([25, 18, 15, 12]);

  const finishes: Pick<FinishRecord, 'status' | 'lapsDown'>[] = [
    { status: 'finished', lapsDown: 0 },
    { status: 'running', lapsDown: 0 },
    { status: 'running', lapsDown: 6 },
    { status: 'retired', lapsDown: null },
  ];
  const finished = running.map((car, index) => ({ ...car, finish: finishes[index] as FinishRecord }));
  // Now the minimum applies: 75 percent of 20 laps is 15. Six laps down means 14, so the third car
  // gets nothing even though its counter says 19, and neither does the retired car with 3.
  expect(pointsOf(store, finished, leaders)).toEqual([26, 21, 0, 0]);
});

const outOfRace = { status: 'retired', source: 'official' } as const;
it.each<[string, Partial<FinishRecord>, Partial<FinishRecord>]>([
  ['a lap down', { status: 'finished', lapsDown: 1 }, { status: 'finished', lapsDown: 6 }],
  ['retired, as all others', { status: 'retired', lapsDown: null }, { status: 'retired', lapsDown: null }],
  ['officially retired', { ...outOfRace, lapsDown: 1 }, { status: 'finished', lapsDown: 6 }],
  ['officially retired, as all others', { ...outOfRace, lapsDown: 1 }, { ...outOfRace, lapsDown: 6 }],
])('who inherits the win of a disqualified car keeps his own laps: %s', (_, ...finishes) => {
  // The first record is that of the winner, who is disqualified below; the two finishes of each
  // case belong to the cars behind him.
  const records = [{ status: 'finished', lapsDown: 0 }, ...finishes] as FinishRecord[];
  const cars = records.map((finish, index) =>
    simCar(index, {
      ...{ finish, position: index + 1, lapsCompleted: [20, 19, 14][index] },
      ...(index === 0 && { carFlag: 'dsq' }),
    }),
  );
  const { rows } = live(emptyChampionshipStore(), disqualifiedLast(cars));
  // Laps down are counted from the 20 of the disqualified winner: 20 - 1 = 19 and 20 - 6 = 14.
  // Counted from the 19 of the car that inherits the win they would come out one too low. Where
  // lapsDown is null, the laps the car completed give the same numbers.
  expect(Object.fromEntries(rows.map(({ custId, laps }) => [custId, laps]))).toEqual({
    100: 20,
    101: 19,
    102: 14,
  });
});
