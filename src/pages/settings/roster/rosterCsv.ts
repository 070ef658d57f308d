// The operator's own list of drivers, for whatever names them.
import { useEffect, useState } from 'react';
import { parseRosterCsv, type RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { onLeagueChange } from '../../core/windows/leagueChanges.ts';

/** Null without a roster, and until it is read. */
export function useRosterCsv(): string | null {
  const [csv, setCsv] = useState<string | null>(null);
  useEffect(() => {
    let isGone = false;
    const read = () => {
      getBridge()
        .getRosterCsv?.()
        .then(
          (text) => !isGone && setCsv(text),
          // What was read last still stands.
          () => {},
        );
    };
    read();
    const stop = onLeagueChange((change) => change === 'roster' && read());
    return () => {
      isGone = true;
      stop();
    };
  }, []);
  return csv;
}

export function rosterRows(csv: string | null): (RosterRow & { name: string })[] {
  return [...parseRosterCsv(csv ?? '').values()].map((row) => ({
    ...row,
    name: row.displayName ?? `#${row.custId}`,
  }));
}

export function rosterDriver(
  csv: string | null,
  custId: number,
): Pick<RosterRow, 'displayName' | 'team'> | undefined {
  const row = parseRosterCsv(csv ?? '').get(custId);
  return row && { displayName: row.displayName, team: row.team };
}
