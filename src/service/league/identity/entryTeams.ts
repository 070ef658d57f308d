import type { SimCar } from '#common/domain/live/simState.ts';
import { carEntries } from '#common/league/points/entrants.ts';
import { entriesByName, withKnownIds } from '#common/league/points/entryIds.ts';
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
  const unnumbered = cars.filter(({ custId }) => custId <= 0);
  const found = unnumbered.length > 0 ? entriesByName(championship, unnumbered) : [];
  const byName = new Map(unnumbered.map(({ carIdx }, index) => [carIdx, found[index]]));
  /** In an order that stays: places change, and nobody's team with them. */
  const rowOf = ({ carIdx, custId, carNumber, className }: SimCar) => ({
    ...{ custId, carNumber, carClass: className, finishPos: carIdx + 1 },
  });
  const entryOf = carEntries(config, cars.map(rowOf));
  return nameCars(cars, (car) => {
    const driver = car.custId > 0 ? drivers.get(car.custId) : byName.get(car.carIdx);
    const entry = entryOf(rowOf(car)) ?? driver;
    return {
      team: stubs.get(car.custId)?.stubTeam || entry?.displayTeam?.trim() || entry?.team.trim(),
      driverName: driver && enteredName(driver),
      country: car.country || driver?.country,
    };
  });
}
