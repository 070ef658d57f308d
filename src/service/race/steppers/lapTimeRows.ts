// The lap times of the last laps of a race, lined up by lap for the chart.
import type { SimCar } from '#common/domain/live/simState.ts';
import { LAP_TIME_WINDOW, MAX_CHART_CARS, MAX_LAP_NUMBER, MOST_LAPS_BEHIND } from './constants.ts';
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
  if (noted.length === 0) return false;
  dropOldLaps(chart, cars);
  buildRows(chart, new Set(noted.map((lap) => lap.carIdx)));
  return true;
}

function noteLapTime({ recorder, lapTimes }: LapTimeChart, { carIdx, lap, timeSec }: CompletedLap): boolean {
  const recorded = recorder.get(carIdx);
  if (recorded) recorded.rows = [];
  if (lap < 1 || lap > MAX_LAP_NUMBER) return false;
  const times = lapTimes.get(carIdx) ?? new Map<number, number>();
  if (times.size === 0 && lapTimes.size >= MAX_CHART_CARS) return false;
  lapTimes.set(carIdx, times.set(lap, Math.round(timeSec * 100)));
  return true;
}

/** The last laps of the slowest car that still runs: late in a long race it can be a hundred behind the leader. */
function dropOldLaps({ lapTimes }: LapTimeChart, cars: readonly SimCar[]): void {
  const running = cars.flatMap(({ carIdx, trackLoc }) => {
    const times = lapTimes.get(carIdx);
    return times?.size && trackLoc !== 'not-in-world' ? Math.max(...times.keys()) : [];
  });
  if (running.length === 0) return;
  // A car may also stand in its stall for the rest of the day.
  const last = Math.max(Math.min(...running), Math.max(...running) - MOST_LAPS_BEHIND);
  for (const times of lapTimes.values())
    for (const lap of times.keys()) if (lap <= last - LAP_TIME_WINDOW) times.delete(lap);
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
  let oldest = Number.POSITIVE_INFINITY;
  for (const times of cars) for (const lap of times.keys()) oldest = Math.min(oldest, lap);
  return oldest;
}
