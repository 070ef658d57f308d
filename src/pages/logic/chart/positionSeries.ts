// The cars of a lap chart and their places, lap by lap.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitLogEntry, PositionTrack } from '#common/domain/live/raceRecords.ts';
import { MAX_CHART_DRIVERS, type PositionChart } from '#common/domain/scene/positionChart.ts';
import { carByNumber } from '#common/race/carTables.ts';
import type { ChartPoint } from './plot.ts';

type Axis = PositionChart['axis'];

/** By the `colorIndex` of a series. */
export const CHART_COLOURS = ['#e8c34a', '#3fb0f0', '#2ed573', '#c07af0'] as const;

export interface ChartSeries {
  carIdx: number;
  colorIndex: number;
  points: ChartPoint[];
}

/** The cars with these numbers, in this order. */
export function chartCars(numbers: readonly string[], cars: readonly StandingsCar[]): StandingsCar[] {
  const found = numbers.filter(Boolean).flatMap((number) => carByNumber(cars, number) ?? []);
  return [...new Set(found)].slice(0, MAX_CHART_DRIVERS);
}

/** How far the lines reach: to the car's own last lap, else to that of the field. */
export function chartLastLap(
  lapsCompleted: number | null | undefined,
  cars: readonly Pick<StandingsCar, 'lapsCompleted'>[],
): number {
  return lapsCompleted ?? Math.max(0, ...cars.map((car) => car.lapsCompleted).filter(Number.isFinite));
}

export interface ChartLaps {
  /** The history is complete from here on. */
  anchorLap: number;
  /** What the operator wants to see; the start always shows. */
  fromLap: number | null;
  toLap: number | null;
  lastLap: number;
}

export function seriesPoints(
  track: PositionTrack,
  axis: Axis,
  { anchorLap, fromLap, toLap, lastLap }: ChartLaps,
): ChartPoint[] {
  const places = axis === 'class' ? track.cls : track.pos;
  const first = Math.max(anchorLap, fromLap ?? 0);
  const last = Math.min(Math.max(0, Math.floor(lastLap)), toLap ?? Number.POSITIVE_INFINITY);
  return places.flatMap((pos, lap) =>
    pos !== null && Number.isFinite(pos) && pos > 0 && (lap === 0 || lap >= first) && lap <= last
      ? { lap, pos }
      : [],
  );
}

export interface PitMarker extends ChartPoint {
  key: string;
  colorIndex: number;
}

/** The stops of the cars, on their lines. */
export function pitMarkers(series: readonly ChartSeries[], pitLog: readonly PitLogEntry[]): PitMarker[] {
  return series.flatMap(({ carIdx, colorIndex, points }) =>
    pitLog.flatMap(({ carIdx: stopped, entryLap: lap }) => {
      const before = points.findLast((point) => point.lap <= lap);
      const isOnLine = stopped === carIdx && before && lap <= (points.at(-1)?.lap ?? 0);
      return isOnLine ? { key: `${carIdx}:${lap}`, colorIndex, lap, pos: before.pos } : [];
    }),
  );
}

/** Places won on the way that is drawn; null where it doesn't begin on the grid. What has changed since waits for the line. */
export function chartNet(points: readonly ChartPoint[]): number | null {
  const [first, last] = [points[0], points.at(-1)];
  return first?.lap === 0 && last ? first.pos - last.pos : null;
}
