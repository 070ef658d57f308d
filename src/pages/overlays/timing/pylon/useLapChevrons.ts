// Whether a car has won or lost places over the lap that it has completed last.
import { useState } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import type { PlaceChange } from '../tower/contracts.ts';

type LapCar = Pick<StandingsCar, 'carIdx' | 'lapsCompleted' | 'position'>;

interface CarLap {
  laps: number;
  /**
   * The place held when the lap count last rose, not the current one.
   */
  position: number;
  change: PlaceChange | null;
}

/** By car index. */
export type LapMemory = ReadonlyMap<number, CarLap>;

export const freshLapMemory: LapMemory = new Map();

export function stepLapMemory(memory: LapMemory, cars: readonly LapCar[]): LapMemory {
  // Only the cars passed in are kept, so one that drops out and returns starts again without a
  // chevron.
  return new Map(
    cars.map((car): [number, CarLap] => {
      const before = memory.get(car.carIdx);
      const { lapsCompleted: laps, position } = car;
      // A count that falls back also keeps the old entry, which is why a new session has to start
      // from fresh memory.
      if (before && laps <= before.laps) return [car.carIdx, before];
      return [car.carIdx, { laps, position, change: before ? changeFrom(before.position, position) : null }];
    }),
  );
}

function changeFrom(before: number, now: number): PlaceChange | null {
  if (before === now || !isPlaced(before) || !isPlaced(now)) return null;
  return now < before ? 'up' : 'down';
}

/** `inClass`: the rows show the places of the class. */
export function useLapChevrons(
  cars: readonly StandingsCar[],
  inClass: boolean,
): (carIdx: number) => PlaceChange | null {
  const next = (memory: LapMemory) => ({
    cars,
    inClass,
    memory: stepLapMemory(memory, inClass ? cars.map(withClassPlace) : cars),
  });
  const [state, setState] = useState(() => next(freshLapMemory));
  const isSame = state.cars === cars && state.inClass === inClass;
  // Places overall and in class can't be compared, so a switch between them starts afresh.
  const now = isSame ? state : next(state.inClass === inClass ? state.memory : freshLapMemory);
  // Set while rendering: the next pass finds the same cars and stops there. An array made anew on
  // every render would never let it settle.
  if (now !== state) setState(now);
  // The current cars become the new baseline, so all chevrons vanish until another lap is
  // complete.
  useSessionReset(() => setState(next(freshLapMemory)));
  return (carIdx) => now.memory.get(carIdx)?.change ?? null;
}

function withClassPlace({ carIdx, lapsCompleted, classPosition }: StandingsCar): LapCar {
  return { carIdx, lapsCompleted, position: classPosition };
}
