/*
 * Checks scoreRound with small made-up rounds, where raceRound takes the drivers in finishing
 * order, then changes to single rows by custId, then changes to the round. The table runs each
 * case through the scores helper, which lays the rules of the case over the defaults and gives
 * back points in row order. The two checks after it cover what the table cannot express: leaving
 * out bonuses for teams, and the split into droppable and kept points.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { defaultPointsRules } from '../../domain/league/points.ts';
import { type DropKeepSplit, scoreRound } from './roundScore.ts';
import type { ChampionshipRound, PointsRules } from './types.ts';

/**
 * Two more drivers than the default list has paying places, so that places 11 and 12 fall back on
 * the tail points.
 */
const twelve = Array.from({ length: 12 }, (_, index) => index + 1);
const bonuses = { polePoints: 3, fastestLapPoints: 2, mostLapsLedPoints: 1, leadALapPoints: 0.5 };

/**
 * Results follow the order of round.rows, not that of the points, so an expected list is read by
 * the row's position. Rules merge one level deep: a list such as qualifyingPoints replaces the
 * default as a whole.
 */
function scores(round: ChampionshipRound, rules: Partial<PointsRules>, forTeams = false) {
  const points = scoreRound(round, { ...defaultPointsRules(), ...rules }, forTeams);
  return round.rows.map((row) => points.get(row.custId));
}

// Expected sums add up by hand. With an override and a multiplier of 2, car 1 gets 7 - 2 = 5,
// undoubled, while car 2 gets 18 × 2 = 36. At half distance the winner's 20 laps ask for 10: car 3
// with 9 keeps only its 3 for pole, and car 4, whose laps are unknown, is paid in full. When the
// win is inherited, 12 laps suffice against 20 but would not against the 40 of the disqualified
// car.
it.each<[string, ChampionshipRound, Partial<PointsRules>, number[]]>([
  [
    'places beyond the list get the tail',
    raceRound(twelve),
    { tailPoints: 0.5 },
    [25, 18, 15, 12, 10, 8, 6, 4, 2, 1, 0.5, 0.5],
  ],
  [
    'an unclassified car gets the tail',
    raceRound([1, 2], { 2: { finishPos: 0 } }),
    { tailPoints: 1 },
    [25, 1],
  ],
  [
    'a disqualified car scores nothing but its penalty',
    raceRound([1, 2], { 1: { dsq: true, startPos: 1, fastestLap: true, lapsLed: 9, pointsDelta: -5 } }),
    bonuses,
    [-5, 18],
  ],
  [
    'an override replaces all but the penalty',
    raceRound([1, 2], { 1: { pointsOverride: 7, pointsDelta: -2, startPos: 1 } }, { multiplier: 2 }),
    bonuses,
    [5, 36],
  ],
  [
    'who did not start keeps pole and qualifying',
    raceRound([1, 2], { 2: { dns: true, startPos: 1, lapsLed: 3, fastestLap: true } }),
    { ...bonuses, qualifyingPoints: [4, 2] },
    [25, 7],
  ],
  ['a retired car gets its own points', raceRound([1, 2], { 2: { dnf: true } }), { dnfPoints: 1 }, [25, 1]],
  [
    'half distance is enough, less is not',
    raceRound([1, 2, 3, 4], { 1: { laps: 20 }, 2: { laps: 10 }, 3: { laps: 9, startPos: 1 } }),
    { ...bonuses, minLapsPct: 50 },
    [25, 18, 3, 12],
  ],
  [
    'under the distance only qualifying counts',
    raceRound([1, 2], { 1: { laps: 20 }, 2: { laps: 9, startPos: 1, fastestLap: true, lapsLed: 5 } }),
    { ...bonuses, qualifyingPoints: [4], minLapsPct: 50, minLapsNoBonuses: true },
    [25, 4],
  ],
  [
    'the distance is that of the car that inherits the win',
    raceRound([1, 2, 3], {
      1: { laps: 40, dsq: true },
      2: { finishPos: 1, laps: 20 },
      3: { finishPos: 2, laps: 12 },
    }),
    { minLapsPct: 50, dsqMovesUp: true },
    [0, 25, 18],
  ],
  [
    'two cars share the most laps led',
    raceRound([1, 2, 3], { 1: { lapsLed: 15 }, 2: { lapsLed: 15 }, 3: { lapsLed: 1 } }),
    bonuses,
    [26.5, 19.5, 15.5],
  ],
  [
    'the most laps led pass from a disqualified car to the next one',
    raceRound([1, 2, 3], { 1: { lapsLed: 15, dsq: true }, 2: { lapsLed: 2 }, 3: { lapsLed: 1 } }),
    bonuses,
    [0, 19.5, 15.5],
  ],
  [
    'the fastest lap of a car too far back earns nothing',
    raceRound(twelve, { 12: { fastestLap: true } }),
    { ...bonuses, fastestLapTopN: 10 },
    [25, 18, 15, 12, 10, 8, 6, 4, 2, 1, 0, 0],
  ],
  ['pole can go to nobody', raceRound([1], { 1: { startPos: 1 } }, { poleCustIds: [] }), bonuses, [25]],
  [
    'listed pole and qualifying win over the grid',
    raceRound([1, 2], { 1: { startPos: 1 } }, { poleCustIds: [2], qualifyingPos: [{ custId: 2, pos: 1 }] }),
    { ...bonuses, qualifyingPoints: [4, 2] },
    [25, 25],
  ],
  [
    'a round without points or bonuses still takes penalties',
    raceRound([1, 2], { 1: { startPos: 1, pointsDelta: -3 } }, { bonusesApply: false, pointsOff: true }),
    bonuses,
    [-3, 0],
  ],
  [
    'each class is a race of its own',
    raceRound([1, 2, 3, 4], {
      1: { carClass: 'GT3', classPos: 1, startPos: 2 },
      2: { carClass: 'GT4', classPos: 1, startPos: 9 },
      3: { carClass: 'GT3', classPos: 2, startPos: 1, lapsLed: 3 },
      4: { carClass: 'GT4', classPos: 2, startPos: 7, lapsLed: 2 },
    }),
    { polePoints: 3, mostLapsLedPoints: 1, qualifyingPoints: [2, 1], scoreByClass: true },
    [26, 26, 24, 24],
  ],
  ['fractions stay clean', raceRound([1], {}, { multiplier: 1.1 }), {}, [27.5]],
])('%s', (_, round, rules, expected) => {
  // The comparison is exact, so the last case passes only because scoreRound rounds its sums: 25 ×
  // 1.1 alone is slightly more than 27.5.
  expect(scores(round, rules)).toEqual(expected);
});

it('leaves out the bonuses that teams do not get', () => {
  const round = raceRound([1], { 1: { startPos: 1, fastestLap: true } });
  const rules: Partial<PointsRules> = { ...bonuses, bonusesNotForTeams: ['pole'] };
  // Both calls get the same rules, which shows that the list works only with forTeams: 25 + 3 + 2
  // for the driver, 25 + 2 for the team.
  expect([scores(round, rules), scores(round, rules, true)]).toEqual([[30], [27]]);
});

it('tells bonuses from the rest, multiplied', () => {
  // Has to start empty, as scoreRound adds to the parts that it finds in the map.
  const split: DropKeepSplit = new Map();
  const round = raceRound([1, 2], { 1: { startPos: 1 }, 2: { pointsOverride: 9 } }, { multiplier: 2 });
  scoreRound(round, { ...defaultPointsRules(), polePoints: 3 }, false, split);
  // Driver 1 has 25 × 2 to drop and 3 × 2 to keep. An override is neither multiplied nor divided:
  // all 9 can be dropped.
  expect([split.get(1), split.get(2)]).toEqual([
    { drop: 50, keep: 6 },
    { drop: 9, keep: 0 },
  ]);
});
