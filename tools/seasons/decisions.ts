// What stewards find after a race: in the result as it was, and as the operator enters it.

import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import type { PointsRules } from '#common/league/points/types.ts';
import {
  inPlaces,
  withCarRuled,
  withDisqualifiedLast,
  withPlacesApart,
} from '../../src/pages/settings/championship/classPlaces.ts';
import { withFastestLap } from '../../src/pages/settings/championship/fastestLap.ts';
import type { StagedRow } from '../../src/pages/settings/championship/namedRows.ts';
import type { StagedRound } from '../../src/pages/settings/championship/rounds.ts';
import type { Lot } from '../shows/lot.ts';
import type { Correct } from './leagueDesk.ts';
import type { Result } from './randomRace.ts';

/**
 * One ruling, held in two forms: `results` is the order that the reckoning counts, and `correct`
 * makes the same change to the round staged on the page. The two have to agree, or the comparison
 * after counting reports a difference that comes from the decision itself.
 */
export interface Decision {
  readonly text: string;
  readonly results: readonly Result[];
  readonly correct: Correct;
}

export function noDecision(results: readonly Result[]): Decision {
  return { text: '', results, correct: (round) => round };
}

/**
 * The guilty car is drawn among the first eight. An empty result, or a car that is already out,
 * ends in no decision. Otherwise about 60 in 100 are disqualifications, and about 70 in 100 of
 * those let the others move up.
 */
export function randomDecision(lot: Lot, results: readonly Result[], rules: PointsRules): Decision {
  const guilty = results[Math.floor(lot() * Math.min(results.length, 8))];
  if (!guilty || guilty.isOut) return noDecision(results);
  return lot() < 0.6
    ? disqualified(results, guilty, rules, lot() < 0.7)
    : movedBack(results, guilty, rules, lot);
}

/** Whoever is disqualified stands last, once the others have moved up. */
export const asClassified = (results: readonly Result[]) => [
  ...results.filter(({ isOut }) => !isOut),
  ...results.filter(({ isOut }) => isOut),
];

function disqualified(
  results: readonly Result[],
  guilty: Result,
  rules: PointsRules,
  movesUp: boolean,
): Decision {
  const ruled = results.map((one) => (one === guilty ? { ...guilty, isOut: true } : one));
  return {
    text: ` #${guilty.car.number} out${movesUp ? ', others up' : ''}`,
    results: movesUp ? asClassified(ruled) : ruled,
    // Without `movesUp` the car is only ruled out and its row stays where it was, just as `ruled`
    // keeps its order above.
    correct(round) {
      const [row] = rowsOf(round, guilty);
      if (!row) throw new Error(`#${guilty.car.number} is not in the round`);
      const out = changed(round, withCarRuled(round.rows, row, true), rules);
      return movesUp ? changed(out, withDisqualifiedLast(out.rows), rules) : out;
    },
  };
}

/** He gets the place of a car behind him; those between move up. */
function movedBack(results: readonly Result[], guilty: Result, rules: PointsRules, lot: Lot): Decision {
  // With scoring by class, a car can only be put behind one of its own class, so places are
  // counted within that class.
  const isOfField = ({ car }: Result) => !rules.scoreByClass || car.carClass === guilty.car.carClass;
  const field = results.filter(isOfField);
  const from = field.indexOf(guilty);
  // One to three places further back: from index 1, a draw of 0.5 gives 1 + 1 + 1 = 3. Past the
  // end of the field there is no other car, and nothing is decided.
  const to = from + 1 + Math.floor(lot() * 3);
  const other = field[to];
  if (!other || field.some(({ isOut }) => isOut)) return noDecision(results);
  // Taking the car out first shifts the others forward, so the old index of the other car is now
  // the slot right behind it. With A B C D E, from 1 and to 3, the result is A C D B E.
  const order = field.toSpliced(from, 1).toSpliced(to, 0, guilty);
  // The reordered field is dealt out one by one into the slots its cars held overall, so cars of
  // other classes keep their places.
  const next = order.values();
  return {
    text: ` #${guilty.car.number} behind #${other.car.number}`,
    results: results.map((result) => (isOfField(result) ? (next.next().value ?? result) : result)),
    correct(round) {
      const [place] = rowsOf(round, other).map(({ finishPos }) => finishPos);
      if (!place) throw new Error(`#${other.car.number} has no place`);
      const own = rowsOf(round, guilty);
      // All rows of the car get the other car's place, so for a moment both cars share it. The
      // steps below then set the places apart and bring the rows into order.
      const typed = round.rows.map((row) =>
        own.includes(row) ? { ...row, finishPos: place, classPos: place } : row,
      );
      const placed = changed(round, withClassPlaces(typed), rules);
      return changed(placed, inPlaces(withPlacesApart(placed.rows, rules.scoreByClass === true)), rules);
    },
  };
}

/**
 * The rows before the change go along with the new ones, because the fastest lap is worked out
 * from both.
 */
const changed = (round: StagedRound, rows: readonly StagedRow[], rules: PointsRules): StagedRound => ({
  ...round,
  rows: withFastestLap(round.rows, rows, rules),
});

/**
 * A number may be used in two classes, so the class has to match too. Where either side has no
 * class, the number alone decides. A car with a crew can have several rows.
 */
function rowsOf({ rows }: StagedRound, { car }: Result): StagedRow[] {
  return rows.filter(
    ({ carNumber, carClass }) =>
      carNumber === car.number && (!carClass || !car.carClass || carClass === car.carClass),
  );
}
