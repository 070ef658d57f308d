// What the strip of sectors says of each sector.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SectorTone } from '#common/domain/live/simState.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { isBestSector, type SectorTimes, sectorTone } from '#common/race/sectorBests.ts';

export interface SectorView {
  sector: number;
  timeSec: number | null;
  tone: SectorTone;
  /** To the best of the class or the field. */
  delta: { text: string; tone: 'up' | 'down' } | null;
}

/** `benchmark`: what the time is measured against; null for nothing. */
export function sectorView(
  car: Pick<StandingsCar, 'sectorTimes' | 'sectorBests'>,
  sector: number,
  field: SectorTimes,
  benchmark: number | null,
  decimals: number,
): SectorView {
  const tone = sectorTone(car, sector, field);
  const timeSec = tone === 'none' ? null : (car.sectorTimes[sector] ?? null);
  if (timeSec === null || benchmark === null) return { sector, timeSec, tone, delta: null };
  const text = isBestSector(timeSec, benchmark)
    ? (0).toFixed(decimals)
    : formatDelta(timeSec - benchmark, decimals);
  return { sector, timeSec, tone, delta: { text, tone: text.startsWith('+') ? 'down' : 'up' } };
}
