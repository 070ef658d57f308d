/*
 * Scores the two fields separately with `aggregateSessions`, then joins the results into one.
 * Before that, the second field's rows of drivers who also ran in the first are marked as excluded
 * and their licence points set aside. When joining, those points are added to the drivers' rows
 * from the first field, and the places of the second field are moved behind it.
 */
import type { RoundRow } from '#common/league/points/types.ts';
import {
  type AggregatedSession,
  type Aggregation,
  type AggregationOptions,
  aggregateSessions,
} from './aggregateSessions.ts';
import type { LiveRoundEvent, SeasonRules } from './contracts.ts';

/**
 * One round of a race that was run in two fields: the second follows the first. Who moved up from the second into the
 * first counts there alone.
 */
export function aggregateSplitSessions(
  sessions: readonly AggregatedSession[],
  format: Exclude<LiveRoundEvent['format'], 'sessions'>,
  rules: SeasonRules,
  rankFrom: LiveRoundEvent['rankFrom'],
  options: AggregationOptions = {},
): Aggregation {
  const isSecond = ({ split }: AggregatedSession) => split === 2;
  // A session without a split belongs to the first field.
  const firstSessions = sessions.filter((session) => !isSecond(session));
  const inFirst = new Set(
    firstSessions.flatMap(({ rows }) => rows.filter((row) => !row.excluded).map((row) => row.custId)),
  );
  const licence = new Map<number, number>();
  const secondSessions = sessions.filter(isSecond).map((session) => ({
    ...session,
    rows: session.rows.map((row) => {
      if (!inFirst.has(row.custId)) return row;
      // Must be collected here, because the aggregation ignores the licence points of excluded
      // rows.
      if (!row.excluded) licence.set(row.custId, (licence.get(row.custId) ?? 0) + (row.licencePoints ?? 0));
      // Marked instead of removed, so that the session still appears in the driver's breakdown.
      // Excluded, he takes no rank from the others.
      return { ...row, excluded: true };
    }),
  }));

  const first = aggregateSessions(firstSessions, format, rules, rankFrom, options);
  // The second field is added up whatever the format, so it doesn't score its ranks like the first
  // field's.
  const second = aggregateSessions(secondSessions, 'sum', rules, rankFrom, options);
  const isPromoted = ({ custId }: { custId: number }) => inFirst.has(custId);
  const lastOf = (place: 'finishPos' | 'classPos', rows: readonly RoundRow[]) =>
    Math.max(0, ...rows.map((row) => row[place]));
  const lastFinish = lastOf('finishPos', first.rows);
  // Class places are moved by the last place of the same class; a class absent from the first
  // field isn't moved.
  const classes = Map.groupBy(first.rows, (row) => row.carClass ?? '');
  // With 20 as the last place ahead, the second field's winner becomes 21st. A 0 means no place
  // and stays 0.
  const behind = (place: number, last: number) => (place > 0 ? place + last : place);

  const promoted = new Map(second.breakdown.filter(isPromoted).map((driver) => [driver.custId, driver]));
  return {
    rows: [
      ...first.rows.map((row) => withLicence(row, licence.get(row.custId) ?? 0)),
      ...second.rows
        .filter((row) => !isPromoted(row))
        .map((row) => ({
          ...row,
          finishPos: behind(row.finishPos, lastFinish),
          classPos: behind(row.classPos, lastOf('classPos', classes.get(row.carClass ?? '') ?? [])),
        })),
    ],
    breakdown: [
      ...first.breakdown.map((driver) => {
        // His sessions in the second field are listed after those in the first, though they add
        // nothing to his sum.
        const before = promoted.get(driver.custId);
        return {
          ...driver,
          split: 1 as const,
          ...(before && {
            sessions: [...driver.sessions, ...before.sessions],
            flags: [...driver.flags, 'promoted' as const],
          }),
        };
      }),
      ...second.breakdown
        .filter((driver) => !isPromoted(driver))
        .map((driver) => ({ ...driver, split: 2 as const })),
    ],
  };
}

function withLicence({ licencePoints = 0, ...row }: RoundRow, more: number): RoundRow {
  const sum = licencePoints + more;
  // Points that cancel out, such as 2 and -2, leave the field off the row altogether.
  return sum === 0 ? row : { ...row, licencePoints: sum };
}
