import { patched } from '../../lib/patched.ts';
import { nameKey } from '../points/findEntries.ts';
import type { ChampionshipStore } from '../points/types.ts';
import { untagged } from './enteredNames.ts';

type NameOf = (custId: number) => string | undefined;

/**
 * With what viewers read from now on, or the same object. `nameBefore` is what the list before or the simulator says:
 * whoever is called otherwise in the championship, or was corrected there, stays so until his name in the list is another
 * one than in the list before.
 */
export function renameEntries(
  championship: ChampionshipStore,
  nameNow: NameOf,
  nameBefore: NameOf,
  isRelisted: (custId: number) => boolean,
): ChampionshipStore {
  const { config } = championship;
  const entries = config.entries.map((entry) => {
    const name = nameNow(entry.custId);
    const isCorrected = entry.corrected?.includes('displayName') ?? false;
    // Races are counted without the tags that lists write round names.
    const isFollowing =
      !isCorrected && calledOnAir(nameBefore(entry.custId) ?? '') === calledOnAir(entry.displayName);
    if (!name || !(isFollowing || isRelisted(entry.custId))) return entry;
    const corrected = entry.corrected?.filter((field) => field !== 'displayName');
    return patched(entry, { displayName: name, corrected: corrected?.length ? corrected : undefined });
  });
  const isSame = entries.every((entry, index) => entry === config.entries[index]);
  return isSame ? championship : { ...championship, config: { ...config, entries } };
}

const calledOnAir = (name: string) => nameKey(untagged(name));
