import { type CallLiveries, type LeagueCar, readLeagueCars } from './leagueLiveries.ts';

export interface FoundCars {
  /** By car path: one entry for each league that manages the car. */
  byPath: ReadonlyMap<string, readonly LeagueCar[]>;
  /** Of a league that should have answered; null when all did. */
  failure: string | null;
  /** Ids of the leagues that should have. */
  silent: ReadonlySet<string>;
}

export async function findLeagueCars(
  call: CallLiveries,
  leagues: readonly { leagueId: string; name: string }[],
): Promise<FoundCars> {
  const byPath = new Map<string, LeagueCar[]>();
  const silent = new Set<string>();
  let failure: string | null = null;
  for (const league of leagues) {
    const reply = await call({ action: 'syncCars', leagueId: league.leagueId });
    if (!reply.ok) {
      if (!reply.refused) {
        failure = reply.code;
        silent.add(league.leagueId);
      }
      continue;
    }
    for (const car of readLeagueCars(reply.body, league)) {
      byPath.set(car.carPath, [...(byPath.get(car.carPath) ?? []), car]);
    }
  }
  return { byPath, failure, silent };
}

/**
 * Of several leagues the one that is broadcast; null when none of them is. What lies here of a league that doesn't answer
 * just now (`present`) makes way for that one alone: a lost request must not repaint the field before its race.
 */
export function chooseLeague(
  { byPath, silent }: FoundCars,
  carPath: string,
  broadcastLeagueId: string | null,
  present = '',
): LeagueCar | null {
  const cars = byPath.get(carPath) ?? [];
  const onAir = cars.find(({ league }) => league.leagueId === broadcastLeagueId);
  const [only, ...others] = cars;
  return onAir ?? (only && others.length === 0 && !silent.has(present) ? only : null);
}
