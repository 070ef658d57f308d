// What the strip of sectors says of each sector.
import { formatDelta } from '#common/lib/timeText.ts';
import { SAME_SECTOR_SEC } from '../../../logic/tower/towerSectors.ts';
import type { SectorBests } from '../../../logic/tower/useSectorBests.ts';

export interface SectorView {
  sector: number;
  timeSec: number | null;
  /** Best of the session, best of the driver, or slower than that. */
  tone: 'none' | 'overall' | 'pb' | 'down';
  /** To the best of the class or the field. */
  delta: { text: string; tone: 'up' | 'down' } | null;
}

export interface SectorBenchmarks {
  own: number | null;
  field: number | null;
  /** What the time is measured against; null for nothing. */
  benchmark: number | null;
}

export function sectorView(
  sector: number,
  time: number | null | undefined,
  { own, field, benchmark }: SectorBenchmarks,
  decimals: number,
): SectorView {
  if (!time || time <= 0) return { sector, timeSec: null, tone: 'none', delta: null };
  const isBest = (best: number | null) => best !== null && time <= best + SAME_SECTOR_SEC;
  const tone = isBest(field) ? 'overall' : isBest(own) ? 'pb' : 'down';
  if (benchmark === null) return { sector, timeSec: time, tone, delta: null };
  const text = isBest(benchmark) ? (0).toFixed(decimals) : formatDelta(time - benchmark, decimals);
  return { sector, timeSec: time, tone, delta: { text, tone: text.startsWith('+') ? 'down' : 'up' } };
}

/** The best time of these cars in the sector. */
export function bestOfCars(bests: SectorBests, cars: Iterable<number>, sector: number): number | null {
  let best: number | null = null;
  for (const carIdx of cars) {
    const time = bests.get(carIdx)?.[sector] ?? null;
    if (time !== null && (best === null || time < best)) best = time;
  }
  return best;
}
