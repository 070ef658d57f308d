import { nameKey } from '../points/findEntries.ts';
import type { ChampionshipStore } from '../points/types.ts';
import type { RosterRow } from './parseRosterCsv.ts';

type Roster = ReadonlyMap<number, Pick<RosterRow, 'displayName'>>;

/**
 * With the new names of a list of drivers, or the same object. `nameBefore` is what viewers read until now: whoever is called
 * otherwise in the championship was named there, and stays so.
 */
export function renameEntries(
  championship: ChampionshipStore,
  roster: Roster,
  nameBefore: (custId: number) => string | undefined,
): ChampionshipStore {
  const { config } = championship;
  const entries = config.entries.map((entry) => {
    const name = roster.get(entry.custId)?.displayName;
    const isFollowing = nameKey(nameBefore(entry.custId) ?? '') === nameKey(entry.displayName);
    return name && isFollowing && name !== entry.displayName ? { ...entry, displayName: name } : entry;
  });
  const isSame = entries.every((entry, index) => entry === config.entries[index]);
  return isSame ? championship : { ...championship, config: { ...config, entries } };
}
