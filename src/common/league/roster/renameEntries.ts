import { nameKey } from '../points/findEntries.ts';
import type { ChampionshipStore } from '../points/types.ts';

type NameOf = (custId: number) => string | undefined;

/**
 * With what viewers read from now on, or the same object. `nameBefore` is what they read until now: whoever is called
 * otherwise in the championship was named there, and stays so.
 */
export function renameEntries(
  championship: ChampionshipStore,
  nameNow: NameOf,
  nameBefore: NameOf,
): ChampionshipStore {
  const { config } = championship;
  const entries = config.entries.map((entry) => {
    const name = nameNow(entry.custId);
    const isFollowing = nameKey(nameBefore(entry.custId) ?? '') === nameKey(entry.displayName);
    return name && isFollowing && name !== entry.displayName ? { ...entry, displayName: name } : entry;
  });
  const isSame = entries.every((entry, index) => entry === config.entries[index]);
  return isSame ? championship : { ...championship, config: { ...config, entries } };
}
