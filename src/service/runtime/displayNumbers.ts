// The numbers that cars show on air where a league gives others than the simulator.
import type { NumberClash } from '#common/domain/bridge/roster.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { LeagueServices, LeagueStubs } from '../league/contracts.ts';
import type { HubMeta } from '../race/hubMeta.ts';
import { KNOWN_SIM_NUMBERS } from './constants.ts';

export interface DisplayNumberWatch {
  /** After each change of what it is given. */
  update(
    cars: readonly SimCar[],
    stubs: LeagueStubs,
    overrides: SceneConfig['onAirOverrides'],
    subSessionId: number,
  ): void;
  /** By member id, as the simulator gave them last. */
  readonly simNumbers: ReadonlyMap<number, string>;
  /** Cars that can't show the number they should. */
  clashes(): readonly NumberClash[];
}

export function watchDisplayNumbers(
  { carNumberSources }: Pick<LeagueServices, 'carNumberSources'>,
  publish: (numbers: HubMeta['displayNumbers']) => void,
): DisplayNumberWatch {
  const simNumbers = new Map<number, string>();
  let clashes: readonly NumberClash[] = [];
  const followCrews = crewMemory();

  return {
    simNumbers,
    clashes: () => clashes,
    update(cars, stubs, overrides, subSessionId) {
      if (!carNumberSources) return;
      for (const { custId, carNumber } of cars)
        if (custId > 0 && carNumber) simNumbers.set(custId, carNumber);
      if (simNumbers.size > KNOWN_SIM_NUMBERS) simNumbers.clear();
      const before = followCrews(cars, subSessionId);

      const isWished = stubs.size > 0 || Object.keys(overrides).length > 0;
      const numbers = isWished ? carNumberSources(stubs, overrides, cars, before) : null;
      clashes = numbers?.clashes ?? [];
      const { byCust = {}, bySim = {} } = numbers ?? {};
      publish(Object.keys(byCust).length > 0 ? { byCust, bySim } : null);
    },
  };
}

/** Answers who has driven a driver's car before him in this event, the last one first. */
function crewMemory() {
  let event: number | null = null;
  const crews = new Map<string, readonly number[]>();
  return (cars: readonly SimCar[], subSessionId: number): ReadonlyMap<number, readonly number[]> => {
    if (event !== subSessionId) crews.clear();
    event = subSessionId;
    const before = new Map<number, readonly number[]>();
    for (const { custId, carNumber } of cars) {
      if (custId <= 0 || !carNumber) continue;
      const others = (crews.get(carNumber) ?? []).filter((id) => id !== custId);
      crews.set(carNumber, [custId, ...others]);
      if (others.length > 0) before.set(custId, others);
    }
    return before;
  };
}
