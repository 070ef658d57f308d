import type { StandingsCar } from '../domain/live/payloads.ts';
import type { TeamTable } from '../domain/themes/state.ts';

type TeamEntry = NonNullable<TeamTable['byTeam']>[string];

/** The car's colour and logo: by its number in the simulator, else by its team, else by its class. */
export function lookupByCar(
  table: TeamTable | null | undefined,
  car: Pick<StandingsCar, 'carNumber' | 'simCarNumber' | 'team' | 'className'> | null | undefined,
): TeamEntry | null {
  if (!table || !car) return null;
  return (
    entryOf(table.byCarNumber, car.simCarNumber ?? car.carNumber) ??
    entryOf(table.byTeam, car.team) ??
    entryOf(table.byClassName, car.className) ??
    null
  );
}

function entryOf(entries: TeamTable['byTeam'], name: string | null | undefined): TeamEntry | undefined {
  return entries && name && Object.hasOwn(entries, name) ? entries[name] : undefined;
}
