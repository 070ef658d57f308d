// What guests see of lists that stand beside the race: nothing of cars that the operator hides.
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { applyExcludedEntities } from '#common/domain/scene/excludedEntities.ts';
import type { ExcludedEntities } from '#common/domain/scene/switches.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { BoardIncident } from './relayBoard.ts';

export interface VisibleRace {
  state: SimState;
  hidden: readonly SimCar[];
  /** Another one whenever other cars are hidden. */
  hiddenKey: string;
}

export function visibleRace(shown: SimState, excluded: ExcludedEntities): VisibleRace {
  const state = applyExcludedEntities(shown, excluded);
  const visible = new Set(state.cars.map(({ carIdx }) => carIdx));
  const hidden = shown.cars.filter(({ carIdx }) => !visible.has(carIdx));
  return { state, hidden, hiddenKey: hidden.map(({ carIdx, carNumber }) => `${carIdx}#${carNumber}`).join() };
}

export function visibleIncidents(
  incidents: readonly object[],
  hidden: VisibleRace['hidden'],
): BoardIncident[] {
  const numbers = new Set<unknown>(hidden.map(({ carNumber }) => carNumber));
  return incidents.filter(isIncident).flatMap((incident) => {
    if (numbers.has(incident.carNumber)) return [];
    const { otherCarNumber, ...others } = incident;
    return [numbers.has(otherCarNumber) ? others : incident];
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
