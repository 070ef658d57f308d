// For whom the drivers of a championship race, and in which class. Results, files and the running race all ask here.
import type { ChampionshipConfig, ChampionshipRound, RoundRow } from './types.ts';

/** A simulator has team names of its own, often made up: the entry list's come first. */
export function withEnteredTeams<Row extends Pick<RoundRow, 'custId' | 'team'>>(
  { entries }: Pick<ChampionshipConfig, 'entries'>,
  rows: readonly Row[],
): Row[] {
  const teams = new Map(entries.map(({ custId, team }) => [custId, team.trim()]));
  return rows.map((row) => ({ ...row, team: teams.get(row.custId) || row.team }));
}

/** The class of a driver: that of the entry list, else the one that he last raced in. */
export function classFinder(
  { entries }: Pick<ChampionshipConfig, 'entries'>,
  rounds: readonly ChampionshipRound[],
): (custId: number) => string | undefined {
  const classes = new Map<number, string>();
  for (const { custId, carClass } of [...rounds.flatMap(({ rows }) => rows), ...entries])
    if (carClass) classes.set(custId, carClass);
  return (custId) => classes.get(custId);
}
