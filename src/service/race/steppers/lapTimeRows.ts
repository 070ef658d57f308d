// The lap times of the last laps of a race, lined up by lap for the chart.
import type { SimCar } from '../../../common/domain/live/simState.ts';
import { LAP_TIME_WINDOW, MAX_CHART_CARS, MAX_LAP_NUMBER } from './constants.ts';
import { type CompletedLap, type LapRecorder, recordLaps } from './lapRecorder.ts';

export interface LapTimeChart {
  recorder: LapRecorder;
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
  const isNew = completed.map((lap) => noteLapTime(chart, lap)).includes(true);
  if (isNew) buildRows(chart);
  return isNew;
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

function buildRows(chart: LapTimeChart): void {
  const laps = [...chart.lapTimes.values()].flatMap((times) => [...times.keys()]);
  const newest = Math.max(...laps);
  const fromLap = Math.max(1, Math.min(...laps), newest - LAP_TIME_WINDOW + 1);
  const rows = new Map<number, (number | null)[]>();
  for (const [carIdx, times] of chart.lapTimes) {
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
