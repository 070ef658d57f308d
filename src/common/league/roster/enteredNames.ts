// What drivers and their teams are called on air because a championship has them so.
import type { SceneConfig } from '../../domain/scene/sceneConfig.ts';
import { nameWords, splitDriverName } from '../../race/driverNames.ts';
import { isNameless } from '../points/findEntries.ts';
import type { ChampionshipEntry } from '../points/types.ts';

type Overrides = SceneConfig['onAirOverrides'];

/** "Ann Lee" for "Ann Lee | TTR". */
export function untagged(name: string): string {
  return nameWords(name).join(' ');
}

/**
 * Undefined for whoever a result alone has brought in, and for "J. Gross" or "Kim Li2": the simulator has the whole name, and
 * its numbers go or stay as the operator wants.
 */
export function enteredName(entry: ChampionshipEntry): string | undefined {
  if (isNameless(entry) || entry.enteredIn) return undefined;
  const { first } = splitDriverName(entry.displayName);
  const name = untagged(entry.displayName);
  return first === '' || /^\p{Lu}\.?$/u.test(first) || /\p{L}\d+$/u.test(name) ? undefined : name;
}

/** The operator's words for the air, and beside them those by which he has corrected the championship. */
export function withCorrections(overrides: Overrides, entries: readonly ChampionshipEntry[]): Overrides {
  const corrected = entries.filter((entry) => entry.custId > 0 && entry.corrected?.length);
  if (corrected.length === 0) return overrides;
  const words = corrected.map((entry): [string, Overrides[string]] => {
    const { custId, displayName, team, corrected: fields = [] } = entry;
    const own = overrides[custId];
    const name = own?.name || (fields.includes('displayName') ? displayName.trim() : '');
    const teamName = own?.team || (fields.includes('team') ? team.trim() : '');
    return [
      String(custId),
      { setAt: '', ...own, ...(name && { name }), ...(teamName && { team: teamName }) },
    ];
  });
  return { ...overrides, ...Object.fromEntries(words) };
}
