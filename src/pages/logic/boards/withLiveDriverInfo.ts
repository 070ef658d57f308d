import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** Cars of a finished session with what only the live field tells: full names, teams, ratings, liveries. */
export function withLiveDriverInfo(
  cars: readonly StandingsCar[],
  liveCars: readonly StandingsCar[],
): StandingsCar[] {
  const byMember = new Map(liveCars.filter(({ custId }) => custId > 0).map((live) => [live.custId, live]));
  const byIndex = new Map(liveCars.map((live) => [live.carIdx, live]));
  return cars.map((car) => {
    const sameSlot = byIndex.get(car.carIdx);
    const live = byMember.get(car.custId) ?? (sameSlot?.carNumber === car.carNumber ? sameSlot : undefined);
    return live ? { ...car, ...driverInfo(car, live) } : car;
  });
}

function driverInfo(car: StandingsCar, live: StandingsCar): Partial<StandingsCar> {
  const { driverName, team, teamDrivers, carId, carPath, paintUrl, iRating, licString, rosterUnmatched } =
    live;
  const { division, hometown, driverKey } = live;
  return {
    custId: car.custId > 0 ? car.custId : live.custId,
    country: live.country ?? car.country,
    driverName,
    team,
    teamDrivers,
    carId,
    carPath,
    paintUrl,
    iRating,
    licString,
    rosterUnmatched,
    ...(division !== undefined && { division }),
    ...(hometown !== undefined && { hometown }),
    ...(driverKey !== undefined && { driverKey }),
  };
}
