// Lap times on a chart. Laps of the pits and of cautions are cut off at the upper edge, so that they don't squeeze the rest.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitLogEntry, PositionHistory } from '#common/domain/live/raceRecords.ts';
import type { PositionChart } from '#common/domain/scene/positionChart.ts';
import type { ChartBox } from '../../../logic/chart/plot.ts';
import { chartLastLap } from '../../../logic/chart/positionSeries.ts';

/** Hundredths of a second. */
type Cs = number;

export interface LapTimePoint {
  lap: number;
  cs: Cs;
}

export interface LapTimeSeries {
  carIdx: number;
  colorIndex: number;
  points: readonly LapTimePoint[];
}

export interface LapTimeView {
  fromLap: number;
  toLap: number;
  minCs: Cs;
  maxCs: Cs;
  series: readonly LapTimeSeries[];
}

/** So many times the median is no racing lap. */
const OUTLIER = 3;

/** Null without two laps of any car in the window. */
export function lapTimeView(
  shown: readonly StandingsCar[],
  field: readonly StandingsCar[],
  history: PositionHistory,
  settings: Pick<PositionChart, 'fromLap' | 'toLap' | 'lapWindow'>,
): LapTimeView | null {
  const { lapTimeFromLap: first } = history;
  if (first === undefined) return null;
  const tracks = shown.map((car, colorIndex) => {
    const lastLap = Math.floor(chartLastLap(car.lapsCompleted, field));
    const times = history.cars[car.carIdx]?.t ?? [];
    const points = times.flatMap((cs, index): LapTimePoint[] =>
      isLapTime(cs) && first + index <= lastLap ? [{ lap: first + index, cs }] : [],
    );
    return { carIdx: car.carIdx, colorIndex, points };
  });
  const newest = Math.max(...tracks.map(({ points }) => points.at(-1)?.lap ?? Number.NEGATIVE_INFINITY));
  const { fromLap, toLap, lapWindow } = settings;
  const isChosen = fromLap !== null || toLap !== null;
  const from = isChosen ? Math.max(first, fromLap ?? first) : Math.max(first, newest - lapWindow + 1);
  const to = Math.min(newest, toLap ?? newest);
  const series = tracks
    .map((one) => ({ ...one, points: one.points.filter(({ lap }) => lap >= from && lap <= to) }))
    .filter(({ points }) => points.length >= 2);
  const times = series.flatMap(({ points }) => points.map(({ cs }) => cs));
  if (times.length === 0) return null;
  const cap = median(times) * OUTLIER;
  const usual = times.filter((cs) => cs <= cap);
  return {
    fromLap: from,
    toLap: to,
    minCs: Math.floor(Math.min(...usual) / 10) * 10,
    maxCs: Math.ceil(Math.max(...usual) / 10) * 10,
    series,
  };
}

/** Slower laps stand higher. */
export function lapTimePoint(
  { lap, cs }: LapTimePoint,
  { fromLap, toLap, minCs, maxCs }: LapTimeView,
  { w, h, pad }: ChartBox,
): { x: number; y: number; isClipped: boolean } {
  const share = toLap === fromLap ? 0.5 : (lap - fromLap) / (toLap - fromLap);
  const height = maxCs === minCs ? 0.5 : (maxCs - Math.min(cs, maxCs)) / (maxCs - minCs);
  return {
    x: pad.l + share * (w - pad.l - pad.r),
    y: pad.t + (cs > maxCs ? 0 : height) * (h - pad.t - pad.b),
    isClipped: cs > maxCs,
  };
}

/** In tenths, as they are written: else laps within half a second would stand beside the same time twice. */
export function lapTimeTicks({ minCs, maxCs }: Pick<LapTimeView, 'minCs' | 'maxCs'>): number[] {
  if (maxCs <= minCs) return [minCs];
  const tenths = [0, 1, 2, 3, 4].map((step) => Math.round((minCs + ((maxCs - minCs) * step) / 4) / 10));
  return [...new Set(tenths)].map((tenth) => 10 * tenth);
}

export interface PitTimes {
  /** Null where it isn't known. */
  stopSec: number | null;
  /** From the lap into the pits to the end of the lap out of them. */
  cycleSec: number | null;
}

/** The car's last stop in the window; null without one. */
export function lastPitTimes(
  carIdx: number,
  { fromLap, toLap }: LapTimeView,
  { cars, lapTimeFromLap = 0 }: PositionHistory,
  pitLog: readonly PitLogEntry[],
): PitTimes | null {
  const stop = pitLog.findLast(
    (entry) => entry.carIdx === carIdx && entry.entryLap >= fromLap && entry.entryLap <= toLap,
  );
  if (!stop) return null;
  const { entryLap, exitLap, boxSec } = stop;
  const times = cars[carIdx]?.t ?? [];
  const count = Math.max(exitLap, entryLap + 1) - entryLap + 1;
  const laps = Array.from({ length: count }, (_, index) => times[entryLap + index - lapTimeFromLap]);
  const isWhole = exitLap > 0 && laps.every(isLapTime);
  return {
    stopSec: boxSec !== null && boxSec >= 0 ? boxSec : null,
    cycleSec: isWhole ? laps.reduce<number>((sum, cs) => sum + (cs ?? 0), 0) / 100 : null,
  };
}

function isLapTime(cs: number | null | undefined): cs is Cs {
  return typeof cs === 'number' && Number.isFinite(cs) && cs > 0;
}

function median(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  const middle = sorted.length / 2;
  const at = (index: number) => sorted[index] ?? 0;
  return Number.isInteger(middle) ? (at(middle - 1) + at(middle)) / 2 : at(Math.floor(middle));
}
