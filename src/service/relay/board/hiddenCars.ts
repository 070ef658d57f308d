// What guests see of lists that stand beside the race: nothing of cars that the operator hides.
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { exclusionTest } from '#common/domain/scene/excludedEntities.ts';
import type { ExcludedEntities } from '#common/domain/scene/switches.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { shownRace } from '#common/race/shownRace.ts';
import type { BoardIncident } from './relayBoard.ts';

export interface VisibleRace {
  state: SimState;
  excluded: ExcludedEntities;
  /** Of the cars that are there. */
  hidden: readonly SimCar[];
  /** Another one whenever other cars are hidden. */
  hiddenKey: string;
}

export function visibleRace(shown: SimState, excluded: ExcludedEntities): VisibleRace {
  const state = shownRace(shown, excluded);
  const visible = new Set(state.cars.map(({ carIdx }) => carIdx));
  const hidden = shown.cars.filter(({ carIdx }) => !visible.has(carIdx));
  const hiddenKey = hidden.map(({ carIdx, carNumber }) => `${carIdx}#${carNumber}`).join();
  return { state, excluded, hidden, hiddenKey };
}

export function visibleIncidents(
  incidents: readonly object[],
  { hidden, excluded }: Pick<VisibleRace, 'hidden' | 'excluded'>,
): BoardIncident[] {
  const isExcluded = exclusionTest(excluded, hidden);
  // A car of a class that is shown may have the same number.
  const isHidden = (carNumber: unknown, carIdx: unknown) =>
    typeof carNumber === 'string' &&
    (isExcluded({ carNumber }) ||
      hidden.some((car) => car.carNumber === carNumber && (carIdx === undefined || car.carIdx === carIdx)));
  return incidents.filter(isIncident).flatMap((incident) => {
    if (isHidden(incident.carNumber, incident.carIdx)) return [];
    const { otherCarNumber, otherCarIdx, ...others } = incident;
    return [isHidden(otherCarNumber, otherCarIdx) ? others : incident];
  });
}

function isIncident(value: object): value is BoardIncident {
  return isRecord(value) && (typeof value.id === 'number' || typeof value.id === 'string');
}

/** By car, as guests don't learn who is which member of the simulator. */
export function profilesByCar(
  cars: readonly Pick<SimCar, 'carIdx' | 'custId'>[],
  profiles: Readonly<Record<number, DriverProfile>>,
): Record<number, DriverProfile> {
  return Object.fromEntries(
    cars.flatMap(({ carIdx, custId }) => {
      const profile = profiles[custId];
      return profile ? [[carIdx, profile]] : [];
    }),
  );
}
