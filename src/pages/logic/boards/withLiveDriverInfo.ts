import type { StandingsCar } from '#common/domain/live/payloads.ts';

/**
 * Cars of a finished session with what only the live field tells: full names, teams, ratings, liveries. The driver of that
 * session may have left the car since: then only what belongs to the car comes from there.
 */
export function withLiveDriverInfo(
  cars: readonly StandingsCar[],
  liveCars: readonly StandingsCar[],
): StandingsCar[] {
  const byMember = new Map(liveCars.filter(({ custId }) => custId > 0).map((live) => [live.custId, live]));
  const byIndex = new Map(liveCars.map((live) => [live.carIdx, live]));
  return cars.map((car) => {
    const sameSlot = byIndex.get(car.carIdx);
    const sameCar = sameSlot?.carNumber === car.carNumber ? sameSlot : undefined;
    const driver = byMember.get(car.custId) ?? (car.custId > 0 ? undefined : sameCar);
    const live = driver ?? sameCar;
    return live ? { ...car, ...carInfo(live), ...(driver && driverInfo(car, driver)) } : car;
  });
}

function carInfo({ team, teamDrivers, carId, carPath, paintUrl }: StandingsCar): Partial<StandingsCar> {
  return { team, teamDrivers, carId, carPath, paintUrl };
}

function driverInfo(car: StandingsCar, live: StandingsCar): Partial<StandingsCar> {
  const { driverName, iRating, licString, rosterUnmatched, division, hometown, driverKey } = live;
  return {
    custId: car.custId > 0 ? car.custId : live.custId,
    country: live.country ?? car.country,
    driverName,
    iRating,
    licString,
    rosterUnmatched,
    ...(division !== undefined && { division }),
    ...(hometown !== undefined && { hometown }),
    ...(driverKey !== undefined && { driverKey }),
  };
}
