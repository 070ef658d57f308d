// The lap times of the last laps of a race, lined up by lap for the chart.
import type { SimCar } from '#common/domain/live/simState.ts';
import { LAP_TIME_WINDOW, MAX_CHART_CARS, MAX_LAP_NUMBER } from './constants.ts';
import { type CompletedLap, type LapsByCar, recordLaps } from './recordLaps.ts';

export interface LapTimeChart {
  recorder: LapsByCar;
  /** Car index → lap → hundredths of a second. */
  lapTimes: Map<number, Map<number, number>>;
  /** Car index → times from `lapTimeFromLap` to the car's last lap. */
  lapTimeRows: ReadonlyMap<number, (number | null)[]>;
  lapTimeFromLap: number | null;
}

export function createLapTimeChart(): LapTimeChart {
  return { recorder: new Map(), lapTimes: new Map(), lapTimeRows: new Map(), lapTimeFromLap: null };
}

/** Changes the chart; says whether a lap came in. */
export function stepLapTimes(chart: LapTimeChart, cars: readonly SimCar[]): boolean {
  const completed: CompletedLap[] = [];
  recordLaps(chart.recorder, cars, completed);
  const noted = completed.filter((lap) => noteLapTime(chart, lap));
  if (noted.length > 0) buildRows(chart, new Set(noted.map((lap) => lap.carIdx)));
  return noted.length > 0;
}

function noteLapTime({ recorder, lapTimes }: LapTimeChart, { carIdx, lap, timeSec }: CompletedLap): boolean {
  const recorded = recorder.get(carIdx);
  if (recorded) recorded.rows = [];
  if (lap < 1 || lap > MAX_LAP_NUMBER) return false;
  const times = lapTimes.get(carIdx) ?? new Map<number, number>();
  if (times.size === 0 && lapTimes.size >= MAX_CHART_CARS) return false;
  lapTimes.set(carIdx, times.set(lap, Math.round(timeSec * 100)));
  const oldest = Math.max(...times.keys()) - LAP_TIME_WINDOW + 1;
  for (const old of times.keys()) if (old < oldest) times.delete(old);
  return true;
}

/** The other cars keep their rows unless the first lap of all rows has moved on. */
function buildRows(chart: LapTimeChart, changed: ReadonlySet<number>): void {
  const fromLap = firstLapOfRows(chart.lapTimes.values());
  const isSameSpan = fromLap === chart.lapTimeFromLap;
  const rows = new Map(isSameSpan ? chart.lapTimeRows : []);
  for (const [carIdx, times] of chart.lapTimes) {
    if (isSameSpan && !changed.has(carIdx)) continue;
    const length = Math.max(...times.keys()) - fromLap + 1;
    if (length > 0)
      rows.set(
        carIdx,
        Array.from({ length }, (_, i) => times.get(fromLap + i) ?? null),
      );
  }
  chart.lapTimeRows = rows;
  chart.lapTimeFromLap = fromLap;
}

function firstLapOfRows(cars: Iterable<ReadonlyMap<number, number>>): number {
  let newest = 0;
  let oldest = Number.POSITIVE_INFINITY;
  for (const times of cars)
    for (const lap of times.keys()) {
      newest = Math.max(newest, lap);
      oldest = Math.min(oldest, lap);
    }
  return Math.max(1, oldest, newest - LAP_TIME_WINDOW + 1);
}
