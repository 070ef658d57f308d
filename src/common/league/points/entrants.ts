// For whom the drivers of a championship race. Results, files and the running race all ask here.
import type { ChampionshipConfig, RoundRow } from './types.ts';

/** A simulator has team names of its own, often made up: the entry list's come first. */
export function withEnteredTeams<Row extends Pick<RoundRow, 'custId' | 'team'>>(
  { entries }: Pick<ChampionshipConfig, 'entries'>,
  rows: readonly Row[],
): Row[] {
  const teams = new Map(entries.map(({ custId, team }) => [custId, team.trim()]));
  return rows.map((row) => ({ ...row, team: teams.get(row.custId) || row.team }));
}
