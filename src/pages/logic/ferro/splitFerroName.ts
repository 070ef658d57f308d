import { type SplitName, splitSpotlightName } from '../boards/splitSpotlightName.ts';

/** A team that is shown in place of its driver stays whole. */
export function splitFerroName(name: string, team?: string | null): SplitName {
  const shown = name.trim();
  return team && shown === team.trim() ? { lead: '', surname: shown } : splitSpotlightName(shown);
}
