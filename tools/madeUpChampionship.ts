/*
 * Builds a championship store out of the mock race's own drivers, so that their custId values link
 * the entries to the finishing orders handed to raceRound.
 */
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { longNames, mockDriver } from '../src/service/sim/mock/drivers.ts';
import { raceRound } from '../tests/lib/raceRound.ts';

const cars = 26;

/** What the drivers of the made-up race have done before it: three rounds, each with another winner. */
export function madeUpChampionship(event: string): ChampionshipStore {
  const names = event === 'club' ? longNames : undefined;
  const drivers = Array.from({ length: cars }, (_, index) => mockDriver(index, names));
  const ids = drivers.map(({ custId }) => custId);
  const entries = drivers.map(({ custId, name, carNumber, team }) => ({
    ...{ custId, carNumber, team },
    displayName: name,
  }));
  // Each round turns round only the first few ids: 2 gives the order 1, 0, 2, 3 and so on, so the
  // drivers with index 1, 4 and 7 come first.
  return {
    config: { ...defaultChampionshipConfig(), name: 'Summer Cup', entries },
    rounds: [2, 5, 8].map((turned, index) =>
      raceRound(
        [...ids.slice(0, turned).reverse(), ...ids.slice(turned)],
        {},
        {
          roundId: `round-${index + 1}`,
          label: `Round ${index + 1}`,
          seasonRound: index + 1,
        },
      ),
    ),
  };
}
