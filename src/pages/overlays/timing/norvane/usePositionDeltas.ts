import { useEffect, useReducer, useState } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import type { PlaceChange } from '../tower/contracts.ts';
import { NORVANE_CHANGE_MS } from '../tower/lookConstants.ts';

interface Memory {
  position: number;
  /** Places of the latest move, which counts once the car flashes: that comes a moment later. */
  moved: number;
  /** Places won, lost ones below 0, and the wall clock until which they show. */
  delta: { places: number; until: number } | null;
}

/** Places won by each car that has just moved on the track, lost ones below 0, for five seconds from its move. */
export function usePositionDeltas(
  cars: readonly StandingsCar[],
  flashes: ReadonlyMap<number, PlaceChange>,
): ReadonlyMap<number, number> {
  const [memory] = useState(() => new Map<number, Memory>());
  const [, draw] = useReducer((count: number) => count + 1, 0);
  useSessionReset(() => {
    memory.clear();
    draw();
  });

  const now = Date.now();
  for (const car of cars) {
    memory.set(car.carIdx, nextMemory(memory.get(car.carIdx), car.position, flashes.has(car.carIdx), now));
  }
  const shown = [...memory].flatMap(([carIdx, { delta }]) =>
    delta && delta.until > now ? [{ carIdx, ...delta }] : [],
  );
  const next = shown.length > 0 ? Math.min(...shown.map(({ until }) => until)) : null;
  useEffect(() => {
    if (next === null) return;
    const end = setTimeout(draw, Math.max(16, next - Date.now()));
    return () => clearTimeout(end);
  }, [next]);
  return new Map(shown.map(({ carIdx, places }) => [carIdx, places]));
}

function nextMemory(before: Memory | undefined, position: number, flashes: boolean, now: number): Memory {
  if (!before) return { position, moved: 0, delta: null };
  const moved = before.position === position ? before.moved : before.position - position;
  return flashes && moved !== 0 && isPlaced(position)
    ? { position, moved: 0, delta: { places: moved, until: now + NORVANE_CHANGE_MS } }
    : { position, moved, delta: before.delta };
}
