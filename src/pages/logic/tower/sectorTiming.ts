// Whether the sector that a car has just finished is its best so far.
import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { useSessionReset } from '../../core/live/sessionHooks.ts';
import { listOrEmpty, SAME_SECTOR_SEC } from './towerSectors.ts';

/** "pb": the car's best so far; "down": slower than that. */
export type SectorState = 'none' | 'pb' | 'down';

/** One car in one session; each list by sector. */
export interface SectorRecord {
  last: readonly (number | null)[];
  best: readonly (number | null)[];
  state: readonly SectorState[];
}

type TimedCar = Pick<StandingsCar, 'carIdx' | 'sectorTimes'>;

/** The same time is judged once, however often it comes. */
export function nextSectorState(
  previous: SectorRecord | null,
  sectorTimes: TimedCar['sectorTimes'],
): SectorRecord {
  const last = [...(previous?.last ?? [])];
  const best = [...(previous?.best ?? [])];
  const state = [...(previous?.state ?? [])];
  for (const [sector, time] of listOrEmpty(sectorTimes).entries()) {
    const bestSoFar = best[sector] ?? null;
    if (!time || time <= 0) {
      last[sector] = null;
      best[sector] = bestSoFar;
      state[sector] = 'none';
    } else if (time !== last[sector]) {
      last[sector] = time;
      best[sector] = Math.min(time, bestSoFar ?? time);
      state[sector] = bestSoFar === null || time <= bestSoFar + SAME_SECTOR_SEC ? 'pb' : 'down';
    }
  }
  return { last, best, state };
}

export function sectorDisplayState(state: SectorState, isFieldBest: boolean): SectorState | 'overall' {
  return isFieldBest && state !== 'none' ? 'overall' : state;
}

export interface SectorMemory {
  /** The cars that were judged last. */
  seen: readonly TimedCar[] | null;
  records: Map<number, SectorRecord>;
  /** By car index; another map when a state has changed. */
  states: ReadonlyMap<number, readonly SectorState[]>;
}

export function freshSectorMemory(seen: SectorMemory['seen'] = null): SectorMemory {
  return { seen, records: new Map(), states: new Map() };
}

export function stepSectorStates(memory: SectorMemory, cars: readonly TimedCar[]): SectorMemory['states'] {
  if (cars === memory.seen) return memory.states;
  memory.seen = cars;
  let isChanged = false;
  for (const { carIdx, sectorTimes } of cars) {
    const previous = memory.records.get(carIdx) ?? null;
    const next = nextSectorState(previous, sectorTimes);
    const state = keepSame(previous?.state, next.state);
    memory.records.set(carIdx, { ...next, state });
    if (state !== previous?.state) isChanged = true;
  }
  if (isChanged) memory.states = new Map([...memory.records].map(([carIdx, { state }]) => [carIdx, state]));
  return memory.states;
}

/** The states of all cars, by car index. */
export function useCarSectorStates(cars: readonly TimedCar[]): SectorMemory['states'] {
  const [memory, setMemory] = useState(freshSectorMemory);
  // The cars of now still carry the times of the session that has ended.
  useSessionReset(() => setMemory(freshSectorMemory(cars)));
  return stepSectorStates(memory, cars);
}

/** The states of one car. */
export function useSectorStates(sectorTimes: TimedCar['sectorTimes']): readonly SectorState[] {
  const cars = useMemo(() => [{ carIdx: 0, sectorTimes }], [sectorTimes]);
  return useCarSectorStates(cars).get(0) ?? none;
}

const none: readonly SectorState[] = [];
