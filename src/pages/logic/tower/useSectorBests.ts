import { useState } from 'react';
import type { HistoryPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../core/live/sessionHooks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

type SectorTimes = readonly (number | null)[];

/** The best time of each sector in this session, by car index. */
export type SectorBests = ReadonlyMap<number, SectorTimes>;

interface Memory {
  bests: Map<number, SectorTimes>;
  /** The laps that were driven before the page was opened are noted. */
  knowsPast: boolean;
  seen: readonly StandingsCar[] | null;
}

const fresh = (seen: Memory['seen'] = null, knowsPast = false): Memory => ({
  bests: new Map(),
  knowsPast,
  seen,
});

/** Goes on counting while another car is shown, and knows what happened before the page was opened. */
export function useSectorBests(enabled: boolean): SectorBests {
  const [memory, setMemory] = useState(fresh);
  const cars = useTopic('standings', (standings) => standings.cars, Object.is, enabled) ?? null;
  const past = useTopic('history', ({ laps }) => laps, Object.is, enabled && !memory.knowsPast);
  // The cars of now still carry the times of the session that has ended.
  useSessionReset(() => setMemory(fresh(cars, true)));
  if (past && !memory.knowsPast)
    setMemory({ ...memory, bests: withPast(memory.bests, past), knowsPast: true });
  if (cars && cars !== memory.seen) {
    memory.seen = cars;
    for (const { carIdx, sectorTimes } of cars) note(memory.bests, carIdx, sectorTimes);
  }
  return memory.bests;
}

export function withPast(bests: SectorBests, laps: HistoryPayload['laps']): Map<number, SectorTimes> {
  const all = new Map(bests);
  for (const car of laps) for (const { sectors } of car.laps) note(all, car.carIdx, sectors);
  return all;
}

function note(bests: Map<number, SectorTimes>, carIdx: number, times: SectorTimes): void {
  const best = bests.get(carIdx) ?? [];
  const isBetter = times.some((time, sector) => isFaster(time, best[sector]));
  if (!isBetter) return;
  const count = Math.max(best.length, times.length);
  const next = Array.from({ length: count }, (_, sector) =>
    isFaster(times[sector], best[sector]) ? (times[sector] ?? null) : (best[sector] ?? null),
  );
  bests.set(carIdx, next);
}

function isFaster(time: number | null | undefined, best: number | null | undefined): boolean {
  return !!time && time > 0 && (!best || time < best);
}
