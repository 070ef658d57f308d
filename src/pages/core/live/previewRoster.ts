// Puts a league's own drivers, teams and classes on an invented field, for previews of its graphics.
import type { SessionPayload, StandingsCar, StandingsPayload } from '#common/domain/live/payloads.ts';

/**
 * The lists are handed out in their own order until they or the field run out; cars left over keep
 * what they had.
 */
export interface PreviewRoster {
  readonly drivers: readonly { readonly custId: number; readonly name: string }[];
  readonly teams: readonly string[];
  /** Class ids. */
  readonly classes: readonly number[];
  /** The driver who takes the followed car. */
  readonly focused: number | null;
}

export interface PreviewField {
  standings: StandingsPayload;
  session: SessionPayload | null;
  /** How many cars have a driver of the league. */
  drivers: number;
}

/** Null when the league has nothing to show. */
export function applyPreviewRoster(
  standings: StandingsPayload,
  session: SessionPayload | null,
  focusedCarIdx: number | null,
  roster: PreviewRoster,
): PreviewField | null {
  if (roster.drivers.length + roster.teams.length + roster.classes.length === 0) return null;
  // Going by `carIdx` keeps each driver on the same car while positions change. `toSorted` copies,
  // so the standings keep their order.
  const inOrder = standings.cars.toSorted((a, b) => a.carIdx - b.carIdx);
  const driverOf = handOutDrivers(inOrder, focusedCarIdx, roster);
  // Values are exchanged, not cars: cars that shared a team share the new one.
  const teamOf = handOut(
    inOrder.map(({ team }) => team),
    roster.teams.map(titleCase),
  );
  const classOf = handOut(
    inOrder.map(({ classId }) => classId),
    roster.classes,
  );

  const renamed = new Map<number, StandingsCar>();
  const cars = standings.cars.map((car) => {
    const driver = driverOf.get(car.carIdx);
    const team = teamOf.get(car.team);
    const classId = classOf.get(car.classId);
    if (!driver && team === undefined && classId === undefined) return car;
    // A driver without a name still gives the car an id, and the car's old name stays.
    const changed = {
      ...car,
      ...(driver && { custId: driver.custId }),
      ...(driver?.name && { driverName: driver.name }),
      ...(team !== undefined && { team }),
      ...(classId !== undefined && { classId }),
    };
    // Keyed by the old id, since that is how the session still refers to the driver.
    if (changed.custId !== car.custId) renamed.set(car.custId, changed);
    return changed;
  });
  return {
    standings: { ...standings, cars },
    session: session && renamed.size > 0 ? withDrivers(session, renamed) : session,
    drivers: renamed.size,
  };
}

function handOutDrivers(
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  { drivers, focused }: PreviewRoster,
): Map<number, PreviewRoster['drivers'][number]> {
  // The focused driver is set apart only if listed and if the followed car is in the field;
  // otherwise that driver waits in line like the rest. With cars 3, 5 and 8, car 5 followed and
  // drivers A, B and C, C focused: 5 gets C, 3 gets A, 8 gets B.
  const star = drivers.find(({ custId }) => custId === focused);
  const starCar = star && cars.find(({ carIdx }) => carIdx === focusedCarIdx);
  const others = starCar ? drivers.filter((driver) => driver !== star) : drivers;
  const free = cars.filter((car) => car !== starCar);
  const pairs = free.flatMap(({ carIdx }, index) => {
    const driver = others[index];
    return driver ? [[carIdx, driver] as const] : [];
  });
  return new Map(starCar ? [[starCar.carIdx, star], ...pairs] : pairs);
}

/** Each different value gets the next of the new ones, while there are any. */
function handOut<Old, New>(values: readonly Old[], given: readonly New[]): Map<Old | null, New> {
  // A set keeps the order of first appearance. Null is left out, so a car without a team stays
  // without one.
  const distinct = [...new Set(values)].filter((value) => value !== null);
  return new Map(
    distinct.flatMap((value, index) => {
      const next = given[index];
      return next === undefined ? [] : [[value, next] as const];
    }),
  );
}

/**
 * Carries the new ids into the session, so that it still matches the cars: with 101 renamed to 7,
 * the context under "101" moves to "7". Ids that weren't renamed stay.
 */
function withDrivers(session: SessionPayload, renamed: ReadonlyMap<number, StandingsCar>): SessionPayload {
  const { driverContext, raceStats } = session;
  return {
    ...session,
    driverContext:
      driverContext &&
      Object.fromEntries(
        Object.entries(driverContext).map(([custId, context]) => [
          renamed.get(Number(custId))?.custId ?? custId,
          context,
        ]),
      ),
    raceStats: raceStats && {
      ...raceStats,
      leaders: raceStats.leaders.map((leader) => {
        const car = renamed.get(leader.custId);
        return car ? { ...leader, custId: car.custId, name: car.driverName } : leader;
      }),
    },
  };
}

function titleCase(text: string): string {
  // Only first letters change: "team RS racing" becomes "Team RS Racing".
  return text.replace(/(^|\s)\S/g, (start) => start.toUpperCase());
}
