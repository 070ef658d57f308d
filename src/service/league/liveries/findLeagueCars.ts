import { type CallLiveries, type LeagueCar, readLeagueCars } from './leagueLiveries.ts';

export interface FoundCars {
  /** By car path: one entry for each league that manages the car. */
  byPath: ReadonlyMap<string, readonly LeagueCar[]>;
  /** Of a league that should have answered; null when all did. */
  failure: string | null;
}

export async function findLeagueCars(
  call: CallLiveries,
  leagues: readonly { leagueId: string; name: string }[],
): Promise<FoundCars> {
  const byPath = new Map<string, LeagueCar[]>();
  let failure: string | null = null;
  for (const league of leagues) {
    const reply = await call({ action: 'syncCars', leagueId: league.leagueId });
    if (!reply.ok) {
      if (!reply.refused) failure = reply.code;
      continue;
    }
    for (const car of readLeagueCars(reply.body, league)) {
      byPath.set(car.carPath, [...(byPath.get(car.carPath) ?? []), car]);
    }
  }
  return { byPath, failure };
}

/** Of several leagues the one that is broadcast; null when none of them is. */
export function chooseLeague(cars: readonly LeagueCar[], broadcastLeagueId: string | null): LeagueCar | null {
  const [only, ...others] = cars;
  if (only && others.length === 0) return only;
  return cars.find(({ league }) => league.leagueId === broadcastLeagueId) ?? null;
}
