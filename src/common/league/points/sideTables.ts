// The tables that stand beside the one of the drivers.
import { excludedDrivers } from './driverRows.ts';
import { enduranceCupStandings } from './enduranceCup.ts';
import { teamStandings } from './teamStandings.ts';
import type { ChampionshipConfig, ChampionshipRound, StandingsTable } from './types.ts';

/** `withLive`: the stored rounds and the live one, or the stored rounds again. */
export function sideTables(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  withLive: readonly ChampionshipRound[],
): Pick<StandingsTable, 'teams' | 'cars'> {
  const excluded = excludedDrivers(config);
  const cars = enduranceCupStandings(config, rounds, withLive, excluded);
  return { teams: teamStandings(config, rounds, withLive, excluded), ...(cars && { cars }) };
}
