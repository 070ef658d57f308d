import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';
import { fastestLapEligible } from '#common/league/points/roundScore.ts';
import type { PointsRules } from '#common/league/points/types.ts';

type Rules = Pick<PointsRules, 'fastestLapTopN' | 'scoreByClass'>;

/**
 * Once somebody is disqualified or has another place the fastest lap may be that of another car, as on air. What the operator
 * has decided otherwise stays, and so does a result without times.
 */
export function withFastestLap<Row extends CapturedFinishRow>(
  before: readonly Row[],
  after: readonly Row[],
  rules: Rules,
  /** By which it was marked. */
  rulesBefore: Rules = rules,
): Row[] {
  const wasFastest = fastestOf(before, rulesBefore);
  const isByTimes = wasFastest.size > 0 && before.every((row) => row.fastestLap === wasFastest.has(row));
  if (!isByTimes) return [...after];
  const fastest = fastestOf(after, rules);
  return after.map((row) =>
    row.fastestLap === fastest.has(row) ? row : { ...row, fastestLap: fastest.has(row) },
  );
}

function fastestOf<Row extends CapturedFinishRow>(rows: readonly Row[], rules: Rules): ReadonlySet<Row> {
  const timed = rows.filter(
    (row) => !row.dsq && row.bestLapSec !== undefined && fastestLapEligible(row, rules),
  );
  const fields = Map.groupBy(timed, ({ carClass = '' }) => (rules.scoreByClass ? carClass : ''));
  return new Set(
    [...fields.values()].flatMap((field) => {
      const best = Math.min(...field.map(({ bestLapSec = 0 }) => bestLapSec));
      return field.filter(({ bestLapSec }) => bestLapSec === best);
    }),
  );
}
