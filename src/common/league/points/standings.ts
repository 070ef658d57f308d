// The standings of a championship: what is certain, and what the race being run would make of it.
import type { SimCar } from '../../domain/live/simState.ts';
import type { ChampionshipConfig, ChampionshipRound, ChampionshipStore, StandingsTable } from './types.ts';

/** Names drivers who race without an entry; by custId. */
export type LiveCars = ReadonlyMap<number, { displayName: string; carNumber: string }>;

export function liveCarsById(
  _cars: readonly Pick<SimCar, 'custId' | 'driverName' | 'carNumber'>[],
): LiveCars {
  throw new Error('liveCarsById');
}

/** The standings of a stored championship, whose field may come from the tables of others. */
export function standingsWithQualifiers(
  _store: ChampionshipStore,
  _all: Readonly<Record<string, ChampionshipStore>> | null,
  _liveRound: ChampionshipRound | null,
  _liveCars: LiveCars,
): StandingsTable {
  throw new Error('standingsWithQualifiers');
}

export function championshipStandings(
  _config: ChampionshipConfig,
  _rounds: readonly ChampionshipRound[],
  _liveRound: ChampionshipRound | null,
  _liveCars: LiveCars,
): StandingsTable {
  throw new Error('championshipStandings');
}
