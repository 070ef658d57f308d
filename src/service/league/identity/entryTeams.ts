import type { SimCar } from '#common/domain/live/simState.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { ownSheetOf } from '../championships/sheetBinding.ts';
import type { LeagueStubs } from '../contracts.ts';
import { nameCars } from './nameCars.ts';

/**
 * Gives the cars the teams and countries that the league's official season or its spreadsheet has them entered with. A
 * championship of the operator's own says nothing here: its entries are copies of what stood on air before.
 */
export function applyChampionshipEntries(
  cars: SimCar[],
  stubs: LeagueStubs,
  championship: ChampionshipStore | null,
  leagueId: string | null,
): SimCar[] {
  const season = championship?.config.cloudSeason;
  const isOfficial = season?.mode === 'official' && season.leagueId === leagueId && season.lastPull;
  if (!championship || !(isOfficial || ownSheetOf(championship.config))) return cars;
  const { entries } = championship.config;
  const byCustId = new Map(entries.filter(({ custId }) => custId > 0).map((entry) => [entry.custId, entry]));
  return nameCars(cars, ({ custId, country }) => {
    const entry = byCustId.get(custId);
    return (
      entry && {
        team: stubs.get(custId)?.stubTeam || entry.displayTeam?.trim() || entry.team.trim(),
        country: country || entry.country,
      }
    );
  });
}
