/*
 * Runs small championships through `championshipStandings` and checks who is seeded, who goes on
 * and with how many points. Each starts from one season race that drivers 1 to 6 finish in the
 * order of their ids, so 1 to 4 are the seeds. `championship` sets the playoff rules, `stage`
 * makes a race of a stage, and `table` boils the standings down to what the cases compare.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { defaultChampionshipConfig } from '../../domain/league/points.ts';
import { championshipStandings } from './standings.ts';
import type { ChampionshipConfig, ChampionshipRound, PlayoffRules } from './types.ts';

const field = [1, 2, 3, 4, 5, 6];

/**
 * Driver 1 won the season's race and starts on 100 + 5 = 105, the other seeds on 100. The first
 * stage takes two rounds and sends two on, the final takes one.
 */
function championship(playoff: Partial<PlayoffRules> = {}): ChampionshipConfig {
  const config = defaultChampionshipConfig();
  return {
    ...config,
    playoff: {
      enabled: true,
      cutoffAfterRound: 0,
      playoffSize: 4,
      seedBasePoints: 100,
      seedBonusPerWin: 5,
      winAdvances: false,
      stages: [
        { label: 'Semi-final', roundCount: 2, advanceCount: 2, resetToBase: true },
        { label: 'Final', roundCount: 1, advanceCount: 1, resetToBase: true },
      ],
      ...playoff,
    },
  };
}

function stage(playoffStage: number, custIds: number[]): ChampionshipRound {
  // `seasonRound` is null so that a playoff race adds nothing to the season that decides the
  // seeds.
  return raceRound(custIds, {}, { playoffStage, seasonRound: null });
}

function table(rounds: ChampionshipRound[], playoff?: Partial<PlayoffRules>, live?: ChampionshipRound) {
  const season = [raceRound(field), ...rounds];
  const standings = championshipStandings(championship(playoff), season, live ?? null, new Map());
  const { phase, currentStage, cutLine, drivers } = standings;
  // Both lists follow the order of the table, so they check the ranking as well as the values.
  return {
    state: [phase, currentStage, cutLine],
    points: drivers.map((driver) => [driver.custId, driver.projectedPoints]),
    out: drivers.filter((driver) => driver.eliminated).map((driver) => driver.custId),
  };
}

it('begins with its first race, by the seeds of the season', () => {
  // Driver 6 wins but has no seed, so it stays on 0, and 4 gets the 18 points of second place.
  // Driver 1 comes fifth: 105 + 10 = 115, level with 3, and the lower id goes first.
  const { state, points } = table([], {}, { ...stage(0, [6, 4, 3, 2, 1]), seasonRound: 9999 });
  expect(state).toEqual(['playoff', 0, 2]);
  expect(points).toEqual([
    [4, 118],
    [1, 115],
    [3, 115],
    [2, 112],
    [5, 0],
    [6, 0],
  ]);
});

it.each<[string, ChampionshipRound[], Partial<PlayoffRules>, ReturnType<typeof table>]>([
  [
    'one round of two leaves everyone in',
    [stage(0, [4, 3, 2, 1])],
    {},
    {
      state: ['playoff', 0, 2],
      // The winner of the season brought 105.
      points: [
        [4, 125],
        [3, 118],
        [1, 117],
        [2, 115],
        [5, 0],
        [6, 0],
      ],
      out: [5, 6],
    },
  ],
  [
    'the best two go on and wait for the final',
    [stage(0, [4, 3, 2, 1]), stage(0, [4, 3, 2, 1])],
    {},
    {
      state: ['playoff', 0, 2],
      points: [
        [4, 150],
        [3, 136],
        [2, 130],
        [1, 129],
        [5, 0],
        [6, 0],
      ],
      out: [2, 1, 5, 6],
    },
  ],
  [
    'the final starts from the base and decides',
    [stage(0, [4, 3, 2, 1]), stage(0, [4, 3, 2, 1]), stage(1, [1, 3, 4])],
    {},
    {
      state: ['complete', 1, 1],
      points: [
        [3, 118],
        [4, 115],
        [2, 130],
        [1, 129],
        [5, 0],
        [6, 0],
      ],
      out: [2, 1, 5, 6],
    },
  ],
  [
    'a winner goes on, beyond the number that may',
    [stage(0, [4, 1, 2, 3]), stage(0, [3, 1, 2, 4]), stage(0, [2, 1, 3, 4])],
    { winAdvances: true },
    {
      state: ['playoff', 0, 2],
      // 105 + 18 + 18 + 18, 100 + 15 + 15 + 25, 100 + 12 + 25 + 15, 100 + 25 + 12 + 12; three others won.
      points: [
        [2, 155],
        [3, 152],
        [4, 149],
        [1, 159],
        [5, 0],
        [6, 0],
      ],
      out: [1, 5, 6],
    },
  ],
])('%s', (_, rounds, playoff, expected) => {
  // `state` holds phase, stage and cut line. In the final, 1 finishes first but is out already, so
  // 3 wins the title with 100 + 18 from second place.
  expect(table(rounds, playoff)).toEqual(expected);
});

it('projects the stage being raced without touching what is confirmed', () => {
  const { drivers } = championshipStandings(
    championship(),
    [raceRound(field), stage(0, [4, 3, 2, 1])],
    stage(0, [1, 2, 3, 4]),
    new Map(),
  );
  // The running race completes the stage: 1 goes from 117 to 142 and would advance with 4. Drivers
  // 2 and 3 are level on 133, so the id decides; those without a seed have null, not false.
  expect(drivers.map((row) => [row.custId, row.confirmedPoints, row.projectedPoints, row.advancing])).toEqual(
    [
      [1, 117, 142, true],
      [4, 125, 137, true],
      [2, 115, 133, false],
      [3, 118, 133, false],
      [5, 0, 0, null],
      [6, 0, 0, null],
    ],
  );
});

it('a heat of a playoff weekend does not seed anew', () => {
  // With ten times the points, this heat would lift 6 and 5 into the seeds if it counted for the
  // season.
  const heat = raceRound([6, 5], {}, { seasonRound: 9998, multiplier: 10 });
  expect(table([stage(0, [4, 3, 2, 1]), heat]).out).toEqual([5, 6]);
});

it('counts the wins of the season and of the playoff, but seeds by those of the season', () => {
  const rounds = [raceRound(field), stage(0, [4, 3, 2, 1])];
  const { drivers } = championshipStandings(championship(), rounds, null, new Map());
  expect(drivers.map(({ custId, wins }) => [custId, wins]).slice(0, 3)).toEqual([
    [4, 1],
    [3, 0],
    [1, 1],
  ]);
  // 100 + 25: the win in the playoff shows among the wins but brings no bonus of 5.
  expect(drivers[0]?.confirmedPoints).toBe(125);
  // As in a season without a playoff, the race that is being run counts too.
  const { drivers: live } = championshipStandings(championship(), rounds, stage(0, [4, 3, 2, 1]), new Map());
  expect([live[0]?.custId, live[0]?.wins, live[0]?.beforeRace?.wins]).toEqual([4, 2, 1]);
});
