// Who is in the table of drivers, and under which name, number and team.
import { classFinder, teamFinder } from './entrants.ts';
import { isNameless, isNobody } from './findEntries.ts';
import type { ChampionshipConfig, ChampionshipRound, DriverStandingsRow, LiveCars } from './types.ts';

export type DriverIdentity = Pick<
  DriverStandingsRow,
  | 'custId'
  | 'displayName'
  | 'carNumber'
  | 'team'
  | 'carClass'
  | 'cup'
  | 'country'
  | 'stats'
  | 'standingsChange'
>;

/** Whom the operator has left out, and lines of the list that nobody has filled in yet. */
export function excludedDrivers(config: Pick<ChampionshipConfig, 'entries'>): ReadonlySet<number> {
  return new Set(
    config.entries.filter((entry) => entry.excluded || isNobody(entry)).map((entry) => entry.custId),
  );
}

/** The entry list in its order, then whoever raced without an entry. */
export function standingsDrivers(config: ChampionshipConfig, rounds: readonly ChampionshipRound[]): number[] {
  const drivers = new Set(config.entries.map((entry) => entry.custId));
  for (const round of rounds) for (const row of round.rows) drivers.add(row.custId);
  const excluded = excludedDrivers(config);
  return [...drivers].filter((custId) => !excluded.has(custId));
}

export function driverIdentities(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  liveCars: LiveCars,
): (custId: number) => DriverIdentity {
  const entries = new Map(config.entries.map((entry) => [entry.custId, entry]));
  const teamOf = teamFinder(config, rounds);
  const classOf = classFinder(config, rounds);
  return (custId) => {
    const entry = entries.get(custId);
    const car = liveCars.get(custId);
    const listed = entry && !isNameless(entry) ? entry.displayName : '';
    const carClass = classOf(custId);
    const country = entry?.country || car?.country;
    return {
      custId,
      displayName: listed || car?.displayName || entry?.displayName || `#${custId}`,
      // As the tower has it: he may have another one than when he was entered.
      carNumber: entry?.displayCarNumber || car?.carNumber || entry?.carNumber || '',
      team: entry?.displayTeam || teamOf(custId),
      ...(carClass && { carClass }),
      ...(entry?.cup && { cup: entry.cup }),
      ...(country && { country }),
      ...(entry?.stats && { stats: entry.stats }),
      ...(entry?.standingsChange !== undefined && { standingsChange: entry.standingsChange }),
    };
  };
}
