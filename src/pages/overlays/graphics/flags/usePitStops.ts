// The cars and stops of the latest run of pit stops. They change only when the boards do.
import equal from 'fast-deep-equal';
import type { PitCycleView } from '#common/domain/live/raceRecords.ts';
import { gapDecimals } from '#common/domain/scene/features.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { boardName, pitStopRows } from '../../../logic/race/pitStopsList.ts';

export type PitStopsView = ReturnType<typeof pitStopRows>;

export interface StayedOutCar {
  readonly carIdx: number;
  readonly carNumber: string;
  readonly surname: string;
  readonly classColor: string;
}

/** Null before the first session; a race without a run of stops has none. */
export function usePitCycle(): PitCycleView | null | undefined {
  return useTopic('session', ({ pitCycle }) => pitCycle, equal);
}

/** Without those that have left. */
export function useStayedOutCars(pitCycle: PitCycleView | null | undefined): readonly StayedOutCar[] {
  const hasNamesake = useNamesakes();
  const cars = useTopic(
    'standings',
    (standings) =>
      (pitCycle?.stayedOut ?? []).flatMap((carIdx) => {
        const car = carByIdx(standings.cars, carIdx);
        if (!car) return [];
        const { carNumber, driverName, classColor } = car;
        return { carIdx, carNumber, surname: boardName(driverName, hasNamesake), classColor };
      }),
    equal,
  );
  return cars ?? [];
}

/** Once a run of stops is over. */
export function useKnownStayedOut(): readonly StayedOutCar[] {
  const pitCycle = usePitCycle();
  const cars = useStayedOutCars(pitCycle);
  return pitCycle?.state === 'closed' ? cars : [];
}

export function usePitStops(pitCycle: PitCycleView | null | undefined): PitStopsView {
  const pitLog = useTopic('session', (session) => session.pitLog, equal) ?? null;
  const { cfg, decimals } = useSceneValue(
    (config) => ({ cfg: config.stayedOut, decimals: gapDecimals(config) }),
    equal,
  );
  const hasNamesake = useNamesakes();
  const stops = useTopic(
    'standings',
    ({ cars }) => pitStopRows({ pitLog, pitCycle: pitCycle ?? null, cars, cfg, decimals, hasNamesake }),
    equal,
  );
  return stops ?? noStops;
}

const noStops: PitStopsView = { rows: [], green: false };
