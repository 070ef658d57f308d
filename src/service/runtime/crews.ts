// Who shares a car. What a league knows of one of its drivers, a number or a class, holds for the car.
import type { DriverBest, SimCar } from '#common/domain/live/simState.ts';
import type { Crews, TeamSession } from '../league/contracts.ts';
import { isTeamSession } from '../league/identity/teamDrivers.ts';

export interface CrewMemory {
  readonly crews: Crews;
  /** When somebody joins, leaves or takes over. `driverBests` tell of those who drove before the service was started. */
  follow(cars: readonly SimCar[], session: TeamSession, driverBests: readonly DriverBest[]): void;
}

export function createCrewMemory(): CrewMemory {
  let event: number | null = null;
  const byCar = new Map<number, readonly number[]>();
  const memory = {
    crews: new Map<number, readonly number[]>(),
    follow(cars: readonly SimCar[], session: TeamSession, driverBests: readonly DriverBest[]) {
      // Elsewhere the next driver with the same number, or in the same place of the list, has another car.
      if (event !== session.subSessionId || !isTeamSession(session)) byCar.clear();
      event = session.subSessionId;
      memory.crews = new Map();
      if (!isTeamSession(session)) return;
      for (const { carIdx, custId } of cars) {
        const seen = byCar.get(carIdx) ?? [];
        const timed = driverBests.flatMap((best) => (best.carIdx === carIdx && best.custId) || []);
        const crew = [...new Set([custId, ...seen, ...timed])].filter((id) => id > 0);
        byCar.set(carIdx, crew);
        if (crew.length < 2) continue;
        for (const id of crew)
          memory.crews.set(
            id,
            crew.filter((other) => other !== id),
          );
      }
    },
  };
  return memory;
}
