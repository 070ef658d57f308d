// A car's sector times, from where it is on the lap at each tick.
import { isLapFraction, isLineCrossing, lapStep } from './lapStep.ts';

export interface SectorTimer {
  lastPct: number;
  lastTime: number;
  /** When the car entered its current sector; null until it has crossed a sector line. */
  entryTime: number | null;
  /** Counted from 0. */
  sector: number;
  /** Last completed time of each sector. */
  times: readonly (number | null)[];
}

export function stepSectorTiming(
  previous: SectorTimer | undefined,
  pct: number,
  time: number,
  sectorStarts: readonly number[],
): SectorTimer {
  if (sectorStarts.length < 2 || !isLapFraction(pct)) {
    if (previous) return { ...previous, lastPct: pct, lastTime: time };
    return freshTimer(pct, time, 0, sectorStarts.length);
  }
  const sector = sectorAt(pct, sectorStarts);
  // Some simulators don't tell the sectors, so they become known only after some laps.
  const isNew = previous?.times.length !== sectorStarts.length;
  if (!previous || isNew) return freshTimer(pct, time, sector, sectorStarts.length);

  const { lastPct, lastTime, entryTime, times } = previous;
  const step = lapStep(lastPct, pct, time - lastTime);
  if (step === null) return { lastPct: pct, lastTime: time, entryTime: null, sector, times };

  const timeAt = (distance: number) => lastTime + (distance / step) * (time - lastTime);
  if (isLineCrossing(lastPct, pct)) {
    const crossedAt = timeAt(1 - lastPct);
    const last = sectorStarts.length - 1;
    const finished = previous.sector === last ? withTime(times, last, entryTime, crossedAt) : times;
    return { lastPct: pct, lastTime: time, entryTime: crossedAt, sector: 0, times: finished };
  }
  if (sector > previous.sector) {
    const crossedAt = timeAt((sectorStarts[sector] ?? 0) - lastPct);
    const isNext = sector === previous.sector + 1;
    const finished = isNext ? withTime(times, previous.sector, entryTime, crossedAt) : times;
    return { lastPct: pct, lastTime: time, entryTime: crossedAt, sector, times: finished };
  }
  return { lastPct: pct, lastTime: time, entryTime, sector, times };
}

function freshTimer(pct: number, time: number, sector: number, count: number): SectorTimer {
  return { lastPct: pct, lastTime: time, entryTime: null, sector, times: new Array(count).fill(null) };
}

/** Counted from 0. */
export function sectorAt(pct: number, sectorStarts: readonly number[]): number {
  return Math.max(
    0,
    sectorStarts.findLastIndex((start) => start <= pct),
  );
}

function withTime(
  times: readonly (number | null)[],
  sector: number,
  entryTime: number | null,
  crossedAt: number,
): readonly (number | null)[] {
  if (entryTime === null) return times;
  return times.with(sector, Math.round((crossedAt - entryTime) * 1000) / 1000);
}
