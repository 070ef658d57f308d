/*
 * Turns recorded laps into the points a chart draws. Each car's track becomes points for the
 * wanted metric, old laps are cut until the total fits the limit, and the ranges are taken from
 * what is left. Places come from shared logic, while lap times and gaps are worked out here from
 * times in hundredths of a second. A made-up history and a matching field can go the same way
 * while a graphic is designed.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ChartElement } from '#common/document/format/elements.ts';
import { chartLimits } from '#common/document/format/limits.ts';
import type { PositionHistory, PositionTrack } from '#common/domain/live/raceRecords.ts';
import { clamp } from '#common/lib/clamp.ts';
import { seriesPoints as placePoints } from '../../../../logic/chart/positionSeries.ts';
import type { ChartCar, ChartField } from './chartCars.ts';

export interface ChartPoint {
  readonly lap: number;
  readonly value: number;
}

export interface ChartSeries extends ChartCar {
  readonly points: readonly ChartPoint[];
}

export interface ChartData {
  readonly series: readonly ChartSeries[];
  readonly minValue: number;
  readonly maxValue: number;
  readonly minLap: number;
  readonly maxLap: number;
  readonly average?: number;
}

type Wanted = Pick<ChartElement, 'metric' | 'lapWindow' | 'maxPoints' | 'showAverage'>;

/** Null while there is nothing to draw. */
export function chartData(
  el: Wanted,
  history: PositionHistory | null,
  { cars, leaderIdx }: ChartField,
): ChartData | null {
  if (!history) return null;
  const leader = leaderIdx === null ? undefined : history.cars[leaderIdx];
  const all = cars.map((car) => ({ ...car, points: seriesPoints(el, history, car, leader) }));
  // Cut before the ranges are taken, so the scales fit the laps that are drawn.
  const series = newestPoints(all, el.maxPoints ?? elementDefaults.chart.maxPoints);
  const points = series.flatMap((one) => one.points);
  // Also guards the code below: `reduce` without a start value throws on an empty list.
  if (points.length === 0) return null;
  const values = points.map(({ value }) => value);
  const laps = points.map(({ lap }) => lap);
  // Mean of all points of all cars together, so a car with more laps weighs more.
  const average = values.reduce((sum, value) => sum + value, 0) / values.length;
  return {
    series,
    minValue: least(values),
    maxValue: most(values),
    minLap: least(laps),
    maxLap: most(laps),
    ...(el.metric === 'lapTime' && el.showAverage && { average }),
  };
}

// Too many for the arguments of Math.min.
const least = (values: readonly number[]) => values.reduce((a, b) => Math.min(a, b));
const most = (values: readonly number[]) => values.reduce((a, b) => Math.max(a, b));

export function seriesPoints(
  { metric, lapWindow }: Pick<Wanted, 'metric' | 'lapWindow'>,
  history: PositionHistory,
  { carIdx, lastLap }: Pick<ChartCar, 'carIdx' | 'lastLap'>,
  leader: PositionTrack | undefined,
): ChartPoint[] {
  const track = history.cars[carIdx];
  if (!track) return [];
  if (metric === 'position' || metric === 'classPosition') {
    // The window includes the last lap: lap 5 with a window of 3 starts at lap 3. Without a window
    // there is no lower bound.
    const fromLap = lapWindow ? Math.max(0, lastLap - lapWindow + 1) : null;
    const laps = { anchorLap: history.anchorLap, fromLap, toLap: null, lastLap };
    const axis = metric === 'classPosition' ? 'class' : 'overall';
    return placePoints(track, axis, laps).map(({ lap, pos }) => ({ lap, value: pos }));
  }
  const firstLap = history.lapTimeFromLap ?? 0;
  const times = track.t ?? [];
  const points =
    metric === 'gapToFirst'
      ? gapPoints(times, leader?.t ?? [], firstLap)
      : times.flatMap((time, index) => (isTime(time) ? [{ lap: firstLap + index, value: time / 100 }] : []));
  // Counts back from the newest lap with a point, not from `lastLap`. With laps 3 to 6 and a
  // window of 2, laps 5 and 6 stay.
  const newest = points.at(-1)?.lap ?? 0;
  return lapWindow ? points.filter(({ lap }) => lap > newest - lapWindow) : points;
}

/** From the first lap of which both have a time, until one has none: what follows would be wrong by that lap. */
function gapPoints(
  times: PositionTrack['pos'],
  leaderTimes: PositionTrack['pos'],
  firstLap: number,
): ChartPoint[] {
  const points: ChartPoint[] = [];
  let gap = 0;
  for (const [index, time] of times.entries()) {
    const leaderTime = leaderTimes[index];
    if (!isTime(time) || !isTime(leaderTime)) {
      // Missing times are skipped only before the first point; after it they end the line.
      if (points.length === 0) continue;
      break;
    }
    // Summed in hundredths and divided only for the point, so rounding errors of the division
    // don't add up. A negative gap means less total time than the leader.
    gap += time - leaderTime;
    points.push({ lap: firstLap + index, value: gap / 100 });
  }
  return points;
}

function isTime(time: number | null | undefined): time is number {
  // Zero counts as no time, just like null.
  return typeof time === 'number' && Number.isFinite(time) && time > 0;
}

/** The newest laps that fit into the limit, whole; at least one. */
function newestPoints(all: readonly ChartSeries[], maxPoints: number): ChartSeries[] {
  const counts = new Map<number, number>();
  // Points per lap over all cars, as a lap is kept or dropped for all of them at once.
  for (const { points } of all) for (const { lap } of points) counts.set(lap, (counts.get(lap) ?? 0) + 1);
  let left = clamp(maxPoints, 1, chartLimits.points);
  let fromLap = Number.POSITIVE_INFINITY;
  for (const lap of [...counts.keys()].sort((a, b) => b - a)) {
    left -= counts.get(lap) ?? 0;
    // The first lap looked at is exempt, so a limit below the number of cars still leaves the
    // newest lap.
    if (left < 0 && fromLap !== Number.POSITIVE_INFINITY) break;
    fromLap = lap;
  }
  // Cars without a point in the kept laps drop out, so each series that is left has at least one,
  // as the drawing requires.
  return all
    .map((one) => ({ ...one, points: one.points.filter(({ lap }) => lap >= fromLap) }))
    .filter(({ points }) => points.length > 0);
}

const SAMPLE_LAPS = 12;

/** Stands in for a race that hasn't begun, while a graphic is designed. */
export function sampleHistory(cars: readonly Pick<ChartCar, 'carIdx'>[]): PositionHistory {
  // Laps 0 to 12: places have 13 entries, while times leave out lap 0 and match `lapTimeFromLap:
  // 1`.
  const laps = Array.from({ length: SAMPLE_LAPS + 1 }, (_, lap) => lap);
  const tracks = cars.map(({ carIdx }, order) => {
    // Waves instead of random numbers give the same picture each time. Each car is worked out
    // alone, so two can share a place.
    const places = laps.map((lap) =>
      clamp(order + 1 + Math.round(Math.sin((lap + 1.7 * order) / 2.2) * 1.4), 1, cars.length),
    );
    // Each car is 0.35 s a lap slower than the one before it, give or take 0.4 s, so the gaps grow
    // apart.
    const times = laps.slice(1).map((lap) => 9000 + 35 * order + Math.round(Math.cos(lap + order) * 40));
    return [carIdx, { start: order + 1, pos: places, cls: places, t: times }] as const;
  });
  return { anchorLap: 0, lapTimeFromLap: 1, cars: Object.fromEntries(tracks) };
}

export function sampleField(field: ChartField): ChartField {
  // Sets the last lap to the end of the invented race, whatever the cars have really driven.
  return { ...field, cars: field.cars.map((car) => ({ ...car, lastLap: SAMPLE_LAPS })) };
}
