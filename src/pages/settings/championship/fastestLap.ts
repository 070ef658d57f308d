import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';

/**
 * After a disqualification, or once it is taken back: the fastest lap is that of another car, as on air. What the rules or the
 * operator have decided otherwise stays, and so does a result without times.
 */
export function withFastestLap<Row extends CapturedFinishRow>(
  before: readonly Row[],
  after: readonly Row[],
  byClass: boolean,
): Row[] {
  const wasFastest = fastestOf(before, byClass);
  const isByTimes = wasFastest.size > 0 && before.every((row) => row.fastestLap === wasFastest.has(row));
  if (!isByTimes) return [...after];
  const fastest = fastestOf(after, byClass);
  return after.map((row) =>
    row.fastestLap === fastest.has(row) ? row : { ...row, fastestLap: fastest.has(row) },
  );
}

function fastestOf<Row extends CapturedFinishRow>(rows: readonly Row[], byClass: boolean): ReadonlySet<Row> {
  const timed = rows.filter(({ dsq, bestLapSec }) => !dsq && bestLapSec !== undefined);
  const fields = Map.groupBy(timed, ({ carClass = '' }) => (byClass ? carClass : ''));
  return new Set(
    [...fields.values()].flatMap((field) => {
      const best = Math.min(...field.map(({ bestLapSec = 0 }) => bestLapSec));
      return field.filter(({ bestLapSec }) => bestLapSec === best);
    }),
  );
}
