// The championships of a league that is not in use, as its file keeps them.
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { LeagueDataSlice } from '../../settings/championships.ts';
import { existingChampionship } from '../../settings/keys.ts';

/**
 * Reading compares this and the version exactly, so a change to either turns away the files
 * already on disk.
 */
const FORMAT = 'qor-tv-league-championships';

/**
 * Putting copies back compares with this very object to tell a league without championships from
 * one with a file, and then removes the file on undo. An equal copy would not do, and nobody may
 * change it in place.
 */
export const emptyLeagueData: LeagueDataSlice = {
  championships: {},
  activeChampionshipId: '',
  championshipSheetTokens: {},
};

/** The settings hand out their tokens encrypted. */
export function leagueChampionshipFile(scope: string, slice: LeagueDataSlice): object {
  return { format: FORMAT, version: 1, scope, ...slice };
}

/** Throws for what is no such file. */
export function parseLeagueChampionshipFile(document: unknown): LeagueDataSlice {
  if (!isRecord(document) || document.format !== FORMAT || document.version !== 1)
    throw new Error('not a league championship file');
  const { championships, activeChampionshipId, championshipSheetTokens } = document;
  if (
    !isRecord(championships) ||
    !Object.values(championships).every(isChampionship) ||
    typeof activeChampionshipId !== 'string' ||
    !isRecord(championshipSheetTokens)
  )
    throw new Error('league championship file is malformed');
  // A token that is no string is dropped without failing the file: `{ a: 'x', b: 5 }` becomes `{
  // a: 'x' }`.
  const tokens = Object.entries(championshipSheetTokens).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  );
  return {
    championships: championships as Record<string, ChampionshipStore>,
    activeChampionshipId: existingChampionship(championships, activeChampionshipId),
    championshipSheetTokens: Object.fromEntries(tokens),
  };
}

/**
 * Looks no deeper than `config` and `rounds`, so the cast to `ChampionshipStore` vouches for
 * nothing inside them.
 */
function isChampionship(value: unknown): boolean {
  return isRecord(value) && isRecord(value.config) && Array.isArray(value.rounds);
}
