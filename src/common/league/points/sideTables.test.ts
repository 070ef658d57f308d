/*
 * Checks the tables that championshipStandings gives beside that of the drivers: teams, and the
 * cars of an endurance cup. The tables helper builds a full config from the defaults and the few
 * settings of a case, and each check then picks the columns it is about. Points come from the
 * default list of 25, 18, 15, 12, so the expected sums can be followed by hand. Two checks pass a
 * running race as well, to tell confirmed figures from projected ones.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { defaultChampionshipConfig } from '../../domain/league/points.ts';
import { championshipStandings } from './standings.ts';
import type {
  ChampionshipConfig,
  ChampionshipEntry,
  ChampionshipRound,
  EnduranceCupRules,
  PointsRules,
  TeamDeclaration,
} from './types.ts';

/**
 * Rules of the points go into their own argument: they are merged with the defaults last, so a
 * `points` inside `patch` would be lost. Without `live` no race is running.
 */
function tables(
  rounds: ChampionshipRound[],
  patch: Partial<ChampionshipConfig>,
  points: Partial<PointsRules> = {},
  live: ChampionshipRound | null = null,
) {
  const config = defaultChampionshipConfig();
  return championshipStandings(
    { ...config, ...patch, points: { ...config.points, ...points } },
    rounds,
    live,
    new Map(),
  );
}

/**
 * Drivers 1 and 2 differ in case and spaces only and must end up in one team, shown in the
 * spelling that comes first.
 */
const inTeams = {
  1: { team: 'Hill  Racing' },
  2: { team: ' hill racing' },
  3: { team: 'Vale' },
  4: { team: 'HR2' },
};
/**
 * Drivers 1 and 2 share car 7, one of them with spaces around the number.
 */
const inCars = {
  1: { carNumber: '7' },
  2: { carNumber: ' 7 ' },
  3: { carNumber: '8' },
  4: { carNumber: '9' },
};
/**
 * Car 8 is claimed twice on purpose; the earlier declaration gets it. The second team has no
 * displayName, so its key is shown.
 */
const twoTeams: TeamDeclaration[] = [
  { teamKey: 'a', displayName: 'Team A', carNumbers: ['7', '8'] },
  { teamKey: 'b', carNumbers: ['9', '8'] },
];

// Expected are name, rank and confirmed points, in table order. The alias case gives Hill 18 + 15
// = 33 from drivers 4 and 1. In the case of equal numbers, team a gets 25 + 25 for two classes,
// while team b gets 18 once, because driver 4 names no class and so counts as crew of the same
// car. An excluded driver leaves a gap: team b keeps the 15 of third place. Equal points share a
// rank only with sharedTies: at 43 each both are first, at 68 each they are first and second.
it.each<
  [string, ChampionshipRound[], Partial<ChampionshipConfig>, Partial<PointsRules>, [string, number, number][]]
>([
  [
    'spellings of a name are one team',
    [raceRound([1, 2, 3], inTeams)],
    {},
    {},
    [
      ['Hill  Racing', 1, 43],
      ['Vale', 2, 15],
    ],
  ],
  [
    'an alias joins another team',
    [raceRound([3, 4, 1], inTeams)],
    { teamAliases: { hr2: 'hill racing' }, teams: [{ teamKey: 'hill racing', displayName: 'Hill' }] },
    {},
    [
      ['Hill', 1, 33],
      ['Vale', 2, 25],
    ],
  ],
  [
    'only the best two of a round count',
    [raceRound([1, 2, 3], { 1: { team: 'a' }, 2: { team: 'a' }, 3: { team: 'a' } })],
    { teams: [{ teamKey: 'a', countBestPerRound: 2 }] },
    {},
    [['a', 1, 43]],
  ],
  [
    'two cars of a team with the same number and place in their classes count each, a crew once',
    [
      raceRound([1, 2, 3, 4], {
        1: { team: 'a', carNumber: '7', carClass: 'GT3', finishPos: 1 },
        2: { team: 'a', carNumber: '7', carClass: 'GT4', finishPos: 1 },
        3: { team: 'b', carNumber: '8', carClass: 'GT3', finishPos: 2 },
        4: { team: 'b', carNumber: '8', finishPos: 2 },
      }),
    ],
    {},
    {},
    [
      ['a', 1, 50],
      ['b', 2, 18],
    ],
  ],
  ['without declared teams there are none', [raceRound([1], inTeams)], { teamsDeclaredOnly: true }, {}, []],
  [
    'bonuses and excluded drivers stay out',
    [raceRound([1, 2, 3], { 1: { team: 'a', startPos: 1 }, 2: { team: 'a' }, 3: { team: 'b' } })],
    { entries: [{ custId: 2, displayName: '', carNumber: '', team: 'a', excluded: true }] },
    { polePoints: 5, bonusesNotForTeams: ['pole'] },
    [
      ['a', 1, 25],
      ['b', 2, 15],
    ],
  ],
  [
    'equal teams share a rank',
    [raceRound([1, 3], inTeams), raceRound([3, 1], inTeams)],
    {},
    { sharedTies: true },
    [
      ['Hill  Racing', 1, 43],
      ['Vale', 1, 43],
    ],
  ],
  // Car 7 takes its better driver, and car 8 belongs to who declared it first.
  [
    'a shared car scores once',
    [raceRound([1, 2, 3, 4], inCars)],
    { teams: twoTeams },
    {},
    [
      ['Team A', 1, 40],
      ['b', 2, 12],
    ],
  ],
  [
    // b: 25 + 25 + 0 + 18, without the round it missed; a: 18 + 18 + 25 + 25, without 18.
    'cars drop their worst round',
    [raceRound([4, 1], inCars), raceRound([4, 1], inCars), raceRound([1], inCars), raceRound([1, 4], inCars)],
    { teams: twoTeams },
    { dropWorst: 1 },
    [
      ['Team A', 1, 68],
      ['b', 2, 68],
    ],
  ],
  [
    // The dropped round leaves the pole and the penalty: 25 + 25 + 3 - 4.
    'bonuses and penalty points outlive a dropped round',
    [
      raceRound([3, 1], { ...inCars, 1: { carNumber: '7', startPos: 1, licencePoints: -4 }, 3: {} }),
      raceRound([1], inCars),
      raceRound([1], inCars),
    ],
    { teams: twoTeams },
    { dropWorst: 1, polePoints: 3, dropExempt: { bonuses: true, finalRound: false, dsqRounds: false } },
    [['Team A', 1, 49]],
  ],
])('%s', (_, rounds, patch, points, expected) => {
  const { teams } = tables(rounds, patch, points);
  expect(teams.map((team) => [team.displayName, team.rank, team.confirmedPoints])).toEqual(expected);
});

it('a team that only races now has no confirmed place', () => {
  // Vale wins the running race for 25 and is still second, as Hill Racing has 25 + 18 = 43 with
  // it.
  const { teams } = tables([raceRound([1], inTeams)], {}, {}, raceRound([3, 1], inTeams));
  // With no confirmed rank there is no place to have moved from, so moverDelta has to be 0.
  expect(teams[1]).toMatchObject({
    displayName: 'Vale',
    rank: 2,
    confirmedRank: 0,
    confirmedPoints: 0,
    projectedPoints: 25,
    moverDelta: 0,
  });
});

function cupCar(custId: number, carNumber: string, excluded = false): ChampionshipEntry {
  return { custId, displayName: `Driver ${custId}`, carNumber, team: `Team ${carNumber}`, excluded };
}

/**
 * Three drivers of car 10 against one of car 2. Each takes a place of his own in the list given to
 * raceRound, so a crew can have several scores in a round.
 */
const crew = {
  101: { carNumber: '10' },
  102: { carNumber: '10' },
  103: { carNumber: '10' },
  2: { carNumber: '2' },
};
/**
 * Only rounds with this mark count for the cup; the sprint of the first case lacks it and gets no
 * column.
 */
const long = { endurance: true };

// Expected are car number, confirmed points and the points of each cup round. Driver 103 is not on
// the list for car 10, so its win in that round becomes 0 and only the 25 of the next one is left.
// A round sat out shows 0, too, even for the car that won it. With 43 points each, car 2 comes
// before car 10, which an order by text would reverse.
it.each<[string, ChampionshipRound[], Partial<EnduranceCupRules>, [string, number, number[]][]]>([
  [
    'the best driver scores for the car, and a sprint does not count',
    [raceRound([101, 2, 102], crew, long), raceRound([2, 101], crew)],
    {},
    [
      ['10', 25, [25]],
      ['2', 18, [18]],
    ],
  ],
  [
    'a stranger at the wheel costs the round',
    [raceRound([101, 103, 2], crew, long), raceRound([102, 2], crew, long)],
    { drivers: { 10: [101, 102] } },
    [
      ['2', 33, [15, 18]],
      ['10', 25, [0, 25]],
    ],
  ],
  [
    'a car can sit out a round, and equal cars follow their numbers',
    [
      raceRound([101, 2], crew, { ...long, roundId: 'r1' }),
      raceRound([2, 101], crew, { ...long, roundId: 'r2' }),
    ],
    { skipRounds: { 10: ['r1'], 2: ['r1'] }, dropWorst: 1 },
    [
      ['2', 25, [0, 25]],
      ['10', 18, [0, 18]],
    ],
  ],
  [
    'car 2 comes before car 10',
    [raceRound([101, 2], crew, long), raceRound([2, 101], crew, long)],
    {},
    [
      ['2', 43, [18, 25]],
      ['10', 43, [25, 18]],
    ],
  ],
  ['only the cars of the cup', [raceRound([101, 2], crew, long)], { carNumbers: [' 2 '] }, [['2', 18, [18]]]],
])('cup: %s', (_, rounds, cup, expected) => {
  // The championship's own dropWorst is set for all cases to show that the cup does not follow it:
  // car 2 still gets 15 + 18 = 33 from two rounds.
  const { cars } = tables(rounds, { enduranceCup: { name: 'Cup', ...cup } }, { dropWorst: 1 });
  expect(cars?.rows.map((car) => [car.carNumber, car.confirmedPoints, car.rounds])).toEqual(expected);
});

it('cup: names the crew, and who leads if the running race counts', () => {
  // The running race carries no car numbers, so they have to come from the entries. Car 10 goes
  // from 18 to 43 with the win, and car 2 from 25 to 40 with third place, which swaps them.
  const { cars } = tables(
    [raceRound([2, 101], crew, long)],
    { enduranceCup: { name: 'Cup' }, entries: [cupCar(5, '10', true), cupCar(102, '10'), cupCar(2, '2')] },
    {},
    raceRound([102, 101, 2], {}, { endurance: true, roundId: 'live' }),
  );
  // The running race adds to the projected points but gets no column.
  expect(cars?.rounds).toEqual([{ roundId: 'round', label: 'Round' }]);
  // Driver 5 is entered first for car 10 but excluded, so 102 is the primary driver. Driver 101 is
  // known only from the confirmed round and has no entry, hence the number in place of a name.
  expect(cars?.rows[0]).toEqual({
    rank: 1,
    carNumber: '10',
    team: 'Team 10',
    primary: { custId: 102, name: 'Driver 102' },
    coDrivers: [{ custId: 101, name: '#101' }],
    confirmedPoints: 18,
    projectedPoints: 43,
    confirmedRank: 2,
    projectedRank: 1,
    rounds: [18],
  });
});
