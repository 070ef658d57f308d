import type { SimCar } from '#common/domain/live/simState.ts';
import { carEntries } from '#common/league/points/entrants.ts';
import { withKnownIds } from '#common/league/points/entryIds.ts';
import { namesLeague } from '#common/league/points/liveRound.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { enteredName } from '#common/league/roster/enteredNames.ts';
import type { LeagueStubs } from '../contracts.ts';
import { nameCars } from './nameCars.ts';

/**
 * Gives the cars the teams that score for them in the championship, so that results and standings name the same, and
 * their drivers the names and countries that they are entered with.
 */
export function applyChampionshipEntries(
  cars: SimCar[],
  stubs: LeagueStubs,
  championship: ChampionshipStore | null,
  leagueId: string | null,
): SimCar[] {
  if (!championship || !namesLeague(championship.config, leagueId)) return cars;
  const { config } = withKnownIds(championship, cars);
  const drivers = new Map(config.entries.map((entry) => [entry.custId, entry]));
  /** In an order that stays: places change, and nobody's team with them. */
  const rowOf = ({ carIdx, custId, carNumber, className }: SimCar) => ({
    ...{ custId, carNumber, carClass: className, finishPos: carIdx + 1 },
  });
  const entryOf = carEntries(config, cars.map(rowOf));
  return nameCars(cars, (car) => {
    const entry = entryOf(rowOf(car));
    const driver = drivers.get(car.custId);
    return {
      team: stubs.get(car.custId)?.stubTeam || entry?.displayTeam?.trim() || entry?.team.trim(),
      driverName: driver && enteredName(driver),
      country: car.country || driver?.country,
    };
  });
}
