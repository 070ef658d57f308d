import type { ChampionshipRound, ChampionshipStore } from './types.ts';

/** Begins the ids of rounds that a league's spreadsheet has brought. */
export const SHEET_ROUND = 'sheet-';

/**
 * Rounds that were counted here, though the championship follows a sheet. While there are any, the sheet is only read
 * when the operator asks: what it says takes their place.
 */
export function roundsBesideSheet({ rounds }: Pick<ChampionshipStore, 'rounds'>): ChampionshipRound[] {
  return rounds.filter(({ roundId }) => !roundId.startsWith(SHEET_ROUND));
}
