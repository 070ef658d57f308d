// How much fuel a car has left, told by the laps since its stop: simulators don't say it of other cars.
import type { FuelStrategy } from '#common/domain/scene/strategy.ts';
import { clamp } from '#common/lib/clamp.ts';

export type FuelBand = 'ok' | 'warn' | 'critical';
type Laps = number | null | undefined;

/** The estimate is no better than this. */
const PERCENT_STEP = 5;

/** Null for a track that the operator gave no figures for. */
export function lapsPerTank(
  { tankLitres, byTrack }: Pick<FuelStrategy, 'tankLitres' | 'byTrack'>,
  trackId: number | null | undefined,
): number | null {
  const track = byTrack[String(trackId)];
  if (track?.lapsPerTank) return track.lapsPerTank;
  return tankLitres && track?.litresPerLap ? tankLitres / track.litresPerLap : null;
}

export function fuelPercent(stintLap: Laps, tankLaps: Laps): number | null {
  const left = tankLeft(stintLap, tankLaps);
  if (!left) return null;
  const percent = (100 * left.laps) / left.tankLaps;
  return clamp(Math.round(percent / PERCENT_STEP) * PERCENT_STEP, 0, 100);
}

/** Whole laps. */
export function fuelLapsLeft(stintLap: Laps, tankLaps: Laps): number | null {
  const left = tankLeft(stintLap, tankLaps);
  return left && Math.max(0, Math.floor(left.laps));
}

export function fuelBand(
  percent: number,
  { warnPct, criticalPct }: Pick<FuelStrategy, 'warnPct' | 'criticalPct'>,
): FuelBand {
  if (percent <= Math.min(warnPct, criticalPct)) return 'critical';
  return percent <= warnPct ? 'warn' : 'ok';
}

function tankLeft(stintLap: Laps, tankLaps: Laps): { laps: number; tankLaps: number } | null {
  if (!isNumber(stintLap) || !isNumber(tankLaps) || tankLaps <= 0) return null;
  return { laps: tankLaps - Math.max(0, stintLap), tankLaps };
}

function isNumber(value: Laps): value is number {
  return typeof value === 'number' && Number.isFinite(value);
}
