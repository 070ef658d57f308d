// Keeps a list of picks on air long enough to be read.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { WatchPick } from './onesToWatchPicks.ts';

export interface HeldPicks {
  /** Car indexes. */
  ids: readonly number[];
  /** Wall clock, milliseconds. */
  at: number;
  /** The settings that made the list; with other ones it ends at once. */
  key: string;
}

/** `holdSec` 0: the list changes as soon as the picks do. */
export function holdPicks(
  held: HeldPicks | null,
  picks: readonly WatchPick[],
  key: string,
  nowMs: number,
  holdSec: number,
): HeldPicks {
  const ids = picks.map(({ car }) => car.carIdx);
  if (held?.key === key) {
    const isSame = held.ids.length === ids.length && held.ids.every((id, index) => id === ids[index]);
    const ageMs = nowMs - held.at;
    const isFresh = holdSec > 0 ? ageMs >= 0 && ageMs < holdSec * 1000 : isSame;
    if (held.ids.length > 0 ? isFresh : isSame) return held;
  }
  return { ids, at: nowMs, key };
}

/** The held picks as they are now, without the cars that have left. */
export function resolvePicks(
  { ids }: HeldPicks,
  cars: readonly StandingsCar[],
  nets: ReadonlyMap<number, number>,
): WatchPick[] {
  const byIndex = new Map(cars.map((car) => [car.carIdx, car]));
  return ids.flatMap((id) => {
    const car = byIndex.get(id);
    return car ? { car, net: nets.get(id) ?? null } : [];
  });
}

/** Others come in for those who have left a list before its time, the best story first. */
export function refilled(
  picks: readonly WatchPick[],
  best: readonly WatchPick[],
  count: number,
): readonly WatchPick[] {
  const listed = new Set(picks.map(({ car }) => car.carIdx));
  const others = best.filter(({ car }) => !listed.has(car.carIdx));
  return [...picks, ...others.slice(0, Math.max(0, count - picks.length))];
}
