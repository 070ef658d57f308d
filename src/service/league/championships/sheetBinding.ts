import { isOfficialSeason } from '#common/league/points/liveRound.ts';
import type { ChampionshipConfig } from '#common/league/points/types.ts';
import type { SheetAddress } from '../../document/sheets/sheetClient.ts';

/** Ties a championship to a league's spreadsheet. */
export interface SheetBinding extends SheetAddress {
  pollSec: number;
  /** "readwrite": finishes are written into it. */
  mode: 'read' | 'readwrite';
}

export const DEFAULT_POLL_SEC = 15;
const SHORTEST_POLL_SEC = 5;

export function sheetLinkOf(config: ChampionshipConfig | undefined): SheetBinding | null {
  const { url, sheet, pollSec, mode } = config?.sheet ?? {};
  if (typeof url !== 'string' || !url.trim()) return null;
  return {
    url: url.trim(),
    sheet: typeof sheet === 'string' ? sheet.trim() : '',
    pollSec: Math.max(SHORTEST_POLL_SEC, Number(pollSec) || DEFAULT_POLL_SEC),
    mode: mode === 'readwrite' ? mode : 'read',
  };
}

/** Null as well where a league's season decides. */
export function ownSheetOf(config: ChampionshipConfig | undefined): SheetBinding | null {
  return isOfficialSeason(config) ? null : sheetLinkOf(config);
}

/** What is known of one sheet says nothing about the next one that the championship is tied to. */
export function sheetBindingKey(championshipId: string, { url, sheet }: SheetAddress): string {
  return JSON.stringify([championshipId, url, sheet]);
}
