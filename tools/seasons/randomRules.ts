/*
 * Draws the scoring of a season and the format of its playoff at random, each on top of the
 * defaults, so that fields not drawn here stay valid. Both take their choices from the caller's
 * `lot` in the order in which the fields are written, so adding or moving one shifts what the
 * later ones get.
 */
import { defaultPlayoffRules, defaultPointsRules } from '#common/domain/league/points.ts';
import type { PlayoffRules, PointsRules } from '#common/league/points/types.ts';
import { type Lot, picker } from '../shows/lot.ts';

/**
 * Length matters as much as the values: places beyond the end of a table get `tailPoints`.
 */
const tables = [
  [25, 18, 15, 12, 10, 8, 6, 4, 2, 1],
  Array.from({ length: 40 }, (_, place) => 40 - place),
  [12.5, 9, 7.5, 6, 5],
  [3, 2, 1],
];

/** What the settings know, and now and then what only files tell. */
export function randomRules(lot: Lot, { hasClasses }: { hasClasses: boolean }): PointsRules {
  const pick = picker(lot);
  // Undefined still overwrites the default in the spread below, so the rule is then off. The value
  // is worked out before the share is drawn, even if it is thrown away.
  const sometimes = <T>(value: T, share = 0.4): T | undefined => (lot() < share ? value : undefined);
  const first = pick(['wins', 'countback', 'bestFinish'] as const);
  return {
    ...defaultPointsRules(),
    positionPoints: pick(tables),
    tailPoints: pick([0, 0, 0, 0.5]),
    polePoints: pick([0, 1, 3]),
    fastestLapPoints: pick([0, 1, 2]),
    mostLapsLedPoints: pick([0, 0, 1]),
    leadALapPoints: pick([0, 0, 1]),
    dnfPoints: pick([null, null, 0, 1]),
    dropWorst: pick([0, 0, 1, 2]),
    tieBreak: [first, ...(['wins', 'countback', 'bestFinish'] as const).filter((one) => one !== first)],
    ...(hasClasses && { scoreByClass: lot() < 0.6 }),
    minLapsPct: sometimes(pick([50, 75, 90])),
    minLapsNoBonuses: sometimes(true),
    fastestLapTopN: sometimes(pick([5, 10]), 0.2),
    qualifyingPoints: sometimes([3, 2, 1], 0.2),
    sharedTies: sometimes(true, 0.2),
    dropExempt: sometimes({ bonuses: lot() < 0.5, dsqRounds: lot() < 0.5, finalRound: false }, 0.2),
    bonusesNotForTeams: sometimes(['pole', 'fastestLap'] as const, 0.2),
  };
}

export function randomPlayoff(lot: Lot): PlayoffRules {
  const pick = picker(lot);
  const playoffSize = pick([3, 4, 6, 8]);
  // Eight give cuts of 4 and 2, three give 2 and 2; the slice keeps none, one or both. The final
  // with its single champion is added below.
  const cuts = [Math.ceil(playoffSize / 2), 2].slice(0, pick([0, 1, 1, 2]));
  return {
    ...defaultPlayoffRules(),
    enabled: true,
    cutoffAfterRound: pick([1, 2, 3]),
    playoffSize,
    seedBasePoints: pick([0, 100, 2000]),
    seedBonusPerWin: pick([0, 3, 5]),
    winAdvances: lot() < 0.4,
    stages: [...cuts, 1].map((advanceCount, at) => ({
      ...{ label: `Stage ${at + 1}`, roundCount: pick([1, 1, 2]), advanceCount, resetToBase: lot() < 0.7 },
    })),
  };
}
