// A weak machine can leave cars out of the simulator's world; towers and maps then lack them.
import type { CarLimit, RawFrame } from '../types.ts';

export interface WorldMemory {
  sessionKey: string;
  /** Cars that were in the world in this race. */
  seen: Set<number>;
  /** Laps in the results when the car was first listed. */
  firstLaps: Map<number, number>;
}

export const newWorldMemory = (): WorldMemory => ({ sessionKey: '', seen: new Set(), firstLaps: new Map() });

/** Null while every car that makes laps has been in the world. */
export function stepCarLimit(memory: WorldMemory, { state, blocks, cars }: RawFrame): CarLimit | null {
  const sessionKey = `${state.subSessionId}:${state.sessionNum}`;
  if (memory.sessionKey !== sessionKey) Object.assign(memory, newWorldMemory(), { sessionKey });
  if (state.sessionKind !== 'race') return null;
  for (const { who, loc } of cars) if (loc !== 'not-in-world') memory.seen.add(who.carIdx);

  const rows = blocks.find((block) => block.sessionNum === state.sessionNum)?.rows ?? [];
  const isHidden = rows.some(({ carIdx, lapsComplete }) => {
    const first = memory.firstLaps.get(carIdx) ?? lapsComplete;
    memory.firstLaps.set(carIdx, first);
    return !memory.seen.has(carIdx) && lapsComplete > first;
  });
  return isHidden ? { field: cars.length, inWorld: memory.seen.size } : null;
}
