// What each source says of the drivers, laid over the cars.
import type { SimCar } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { untagged } from '#common/league/roster/enteredNames.ts';
import type { DriverProfiles, LeagueStubs, Rosters } from '../contracts.ts';
import { type CarIdentity, nameCars } from './nameCars.ts';

type Overrides = SceneConfig['onAirOverrides'];

/**
 * The stub goes before the profile for name and hometown, but after it for the country. With
 * neither of them the callback gives undefined and `nameCars` leaves the car alone.
 */
export function applyProfiles(cars: SimCar[], profiles: DriverProfiles, stubs: LeagueStubs): SimCar[] {
  return nameCars(cars, ({ custId }) => {
    const profile = profiles[custId];
    const stub = stubs.get(custId);
    return (
      (profile || stub) && {
        driverName: stub?.stubDisplayName || profile?.displayName,
        team: stub?.stubTeam,
        country: profile?.nationality || stub?.stubCountry,
        hometown: stub?.stubHometown || profile?.hometown,
      }
    );
  });
}

export function applyRosters(
  cars: SimCar[],
  rosters: Rosters,
  stubs: LeagueStubs,
  overrides: Overrides,
): SimCar[] {
  const { csv, yazrek } = rosters;
  // Whether a driver is unmatched is judged by the service's roster if it has rows, else by the
  // csv. With both empty the flag is undefined, which `nameCars` skips; false is not blank there
  // and does get written.
  const roster = yazrek.size > 0 ? yazrek : csv;
  return nameCars(cars, ({ custId }) => ({
    ...rosterIdentity(custId, rosters, stubs, overrides),
    rosterUnmatched: roster.size > 0 ? !roster.has(custId) : undefined,
  }));
}

/** The operator's word first, then the league's notes, his own list, and the scoring service. */
export function rosterIdentity(
  custId: number,
  { csv, yazrek }: Rosters,
  stubs: LeagueStubs,
  overrides: Overrides,
): CarIdentity {
  const override = custId > 0 ? overrides[custId] : undefined;
  const stub = stubs.get(custId);
  const own = csv.get(custId);
  const service = yazrek.get(custId);
  const listed = stub?.stubDisplayName || own?.displayName || service?.displayName;
  // Each field is chosen by itself, so the name may come from the csv and the team from the
  // service. Only listed names go through `untagged`; the operator's goes out as typed. The rating
  // uses `??`, so a 0 from the service still counts.
  return {
    driverName: override?.name || (listed && untagged(listed)),
    team: override?.team || stub?.stubTeam || own?.team || service?.team,
    country: override?.country || stub?.stubCountry || own?.country || service?.country,
    hometown: service?.hometown || own?.hometown,
    iRating: service?.iRating ?? own?.iRating,
  };
}

export function countryResolver({
  cars,
  overrides,
  stubs,
  rosters,
  profiles,
}: {
  cars: readonly SimCar[];
  overrides: Overrides;
  stubs: LeagueStubs;
  rosters: Rosters;
  profiles: DriverProfiles;
}): (custId: number) => string | undefined {
  // Collected once, when the resolver is made: a later list of cars needs a new resolver. Cars
  // without a country are left out, so the lookup for their drivers goes on to the overrides and
  // the sources after them.
  const onTrack = new Map(
    cars.filter(({ country }) => country).map(({ custId, country }) => [custId, country]),
  );
  return (custId) =>
    onTrack.get(custId) ||
    overrides[custId]?.country ||
    stubs.get(custId)?.stubCountry ||
    rosters.csv.get(custId)?.country ||
    rosters.yazrek.get(custId)?.country ||
    profiles[custId]?.nationality ||
    undefined;
}
