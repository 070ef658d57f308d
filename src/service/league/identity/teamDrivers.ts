// Who shares a car in a team race. The simulator tells it in some sessions only.
import { normaliseTeamName } from '#common/domain/league/text.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import { DRIVERS_SEEN_PER_CAR } from './constants.ts';

interface Driver {
  custId: number;
  name: string;
}

export function isTeamSession({
  teamRacing,
  maxDriversPerCar,
}: Pick<SimState, 'teamRacing' | 'maxDriversPerCar'>): boolean {
  return teamRacing || maxDriversPerCar > 1;
}

export interface TeamDriverSightings {
  /** Another key is another session, which forgets all. */
  observe(sessionKey: string, cars: readonly SimCar[]): void;
  /** In the order in which they drove. */
  seen(carIdx: number): readonly Driver[];
}

export function createTeamDriverSightings(): TeamDriverSightings {
  let key = '';
  const byCar = new Map<number, Driver[]>();
  return {
    observe(sessionKey, cars) {
      // Car indexes are given out per session, so drivers kept from another one could end up in
      // the wrong car.
      if (sessionKey !== key) byCar.clear();
      key = sessionKey;
      for (const { carIdx, custId, driverName } of cars) {
        const name = driverName.trim();
        // Without an id or a name a driver can't be told from the others, so he isn't recorded.
        if (custId <= 0 || !name) continue;
        const drivers = byCar.get(carIdx) ?? [];
        byCar.set(carIdx, drivers);
        const known = drivers.find((driver) => driver.custId === custId);
        // A new spelling replaces the name in place, so the driver keeps his position. Once the
        // car has its full number of drivers, newcomers are ignored but known ones are still
        // renamed.
        if (known) known.name = name;
        else if (drivers.length < DRIVERS_SEEN_PER_CAR) drivers.push({ custId, name });
      }
    },
    seen: (carIdx) => byCar.get(carIdx) ?? [],
  };
}

/** The same list when no car's drivers change. */
export function resolveTeamDrivers(
  cars: SimCar[],
  options: {
    isTeamSession: boolean;
    roster: readonly Pick<RosterRow, 'custId' | 'displayName' | 'team'>[];
    seen: TeamDriverSightings['seen'];
    /** What somebody is called now, as far as anybody here says it. */
    nameOf?: (custId: number) => string | undefined;
  },
): SimCar[] {
  if (!options.isTeamSession) {
    // Outside a team session any list left on a car is cleared; if there is none, the same array
    // goes back.
    const hasLists = cars.some(({ teamDrivers }) => teamDrivers);
    return hasLists ? cars.map((car) => (car.teamDrivers ? { ...car, teamDrivers: null } : car)) : cars;
  }
  const carOf = new Map(
    cars.filter(({ custId }) => custId > 0).map(({ custId, carIdx }) => [custId, carIdx]),
  );
  const carsOfTeam = Map.groupBy(cars, ({ team }) => normaliseTeamName(team));
  const rosterOfTeam = Map.groupBy(options.roster, ({ team }) => normaliseTeamName(team));

  function driversOf(car: SimCar): string[] | null {
    const { carIdx, custId, driverName } = car;
    const team = normaliseTeamName(car.team);
    // The roster knows teams, not cars. With two cars under one team name it can't tell who
    // belongs in which, so it is used only if the name is filled and borne by one car.
    const isOneCar = team !== '' && carsOfTeam.get(team)?.length === 1;
    // Somebody who is driving another car now is left out of this crew. Who drives nowhere at the
    // moment counts as part of it.
    const crew = ((isOneCar && rosterOfTeam.get(team)) || []).filter(
      (driver) => driver.displayName && (carOf.get(driver.custId) ?? carIdx) === carIdx,
    );
    const own = car.teamDrivers;
    // The car's own list is kept only if the roster gives no crew and the list has several names,
    // the current driver's among them. Otherwise it is built anew.
    if (crew.length === 0 && own && own.length > 1 && own.includes(driverName)) return own;

    // Keyed by id, so that nobody is listed twice under two spellings, and in order: the crew by
    // roster, then others by when they drove. Later writes change a name, not its position. Crew 7
    // Ann and 9 Bo, with 9 Bo and 12 Cy seen, gives Ann, Bo, Cy.
    const names = new Map(crew.map((driver) => [driver.custId, driver.displayName ?? '']));
    for (const driver of options.seen(carIdx))
      if (!names.has(driver.custId)) names.set(driver.custId, driver.name);
    for (const custId of names.keys())
      names.set(custId, options.nameOf?.(custId) || (names.get(custId) ?? ''));
    // As the car shows him now, whatever the roster calls him.
    if (driverName) names.set(custId, driverName);
    // A single name is no shared car, so it gives null.
    return names.size > 1 ? [...names.values()] : null;
  }

  let changed: SimCar[] | null = null;
  for (const [index, car] of cars.entries()) {
    const drivers = driversOf(car);
    // Lists are built anew on each call, so they are compared by content; by identity every car
    // with a list would count as changed.
    if (isSameList(drivers, car.teamDrivers)) continue;
    changed ??= [...cars];
    changed[index] = { ...car, teamDrivers: drivers };
  }
  return changed ?? cars;
}

function isSameList(a: readonly string[] | null, b: readonly string[] | null): boolean {
  return a === b || (a?.length === b?.length && (a?.every((name, index) => name === b?.[index]) ?? false));
}
