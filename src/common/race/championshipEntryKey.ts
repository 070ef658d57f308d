/** What makes two entries of a championship the same one: the team's name, or the driver's customer id. */
export function championshipEntryKey(
  entry: { readonly team?: string | null; readonly custId?: number | null },
  teamScoring: boolean,
): string | null {
  if (!teamScoring) return entry.custId && entry.custId > 0 ? `c:${entry.custId}` : null;
  const team = entry.team?.trim().toLowerCase();
  return team ? `t:${team}` : null;
}
