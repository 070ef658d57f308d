// The numbers that cars show on air where a league gives others than the simulator.
import type { NumberClash } from '#common/domain/bridge/roster.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Crews, LeagueServices, LeagueStubs } from '../league/contracts.ts';
import type { HubMeta } from '../race/hubMeta.ts';
import { KNOWN_SIM_NUMBERS } from './constants.ts';

export interface DisplayNumberWatch {
  /** After each change of what it is given. */
  update(
    cars: readonly SimCar[],
    stubs: LeagueStubs,
    overrides: SceneConfig['onAirOverrides'],
    crews: Crews,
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

  return {
    simNumbers,
    clashes: () => clashes,
    update(cars, stubs, overrides, crews) {
      if (!carNumberSources) return;
      for (const { custId, carNumber } of cars)
        if (custId > 0 && carNumber) simNumbers.set(custId, carNumber);
      if (simNumbers.size > KNOWN_SIM_NUMBERS) simNumbers.clear();

      const isWished = stubs.size > 0 || Object.keys(overrides).length > 0;
      const numbers = isWished ? carNumberSources(stubs, overrides, cars, crews) : null;
      clashes = numbers?.clashes ?? [];
      const { byCust = {}, bySim = {} } = numbers ?? {};
      publish(Object.keys(byCust).length > 0 ? { byCust, bySim } : null);
    },
  };
}
