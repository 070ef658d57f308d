// Where a lap chart draws its lines and labels. Lengths are in units of the chart's view box.
import { clamp } from '#common/lib/clamp.ts';

export interface ChartPoint {
  lap: number;
  pos: number;
}

export interface ChartBounds {
  minLap: number;
  maxLap: number;
  minPos: number;
  maxPos: number;
}

export interface ChartBox {
  w: number;
  h: number;
  pad: { l: number; r: number; t: number; b: number };
}

/** Null without points. */
export function chartBounds(
  series: readonly { readonly points: readonly ChartPoint[] }[],
): ChartBounds | null {
  const points = series.flatMap((one) => one.points).filter(isFinitePoint);
  if (points.length === 0) return null;
  const laps = points.map(({ lap }) => lap);
  const places = points.map(({ pos }) => pos);
  return {
    minLap: Math.min(...laps),
    maxLap: Math.max(...laps),
    minPos: Math.min(...places),
    maxPos: Math.max(...places),
  };
}

/** The best place is at the top; a single lap or place stands in the middle. */
export function chartPoint(
  { lap, pos }: ChartPoint,
  { minLap, maxLap, minPos, maxPos }: ChartBounds,
  { w, h, pad }: ChartBox,
): { x: number; y: number } {
  const laps = maxLap - minLap;
  const places = maxPos - minPos;
  return {
    x: laps === 0 ? w / 2 : pad.l + ((lap - minLap) / laps) * (w - pad.l - pad.r),
    y: places === 0 ? h / 2 : pad.t + ((pos - minPos) / places) * (h - pad.t - pad.b),
  };
}

/** For the "points" of an SVG polyline. */
export function polylinePoints(points: readonly ChartPoint[], bounds: ChartBounds, box: ChartBox): string {
  return points
    .filter(isFinitePoint)
    .map((point) => chartPoint(point, bounds, box))
    .map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`)
    .join(' ');
}

/** Room for labels of another size. */
export function scaleChartBox(box: ChartBox, textScale: number | null | undefined): ChartBox {
  const scale = textScale && Number.isFinite(textScale) && textScale > 0 ? textScale : 1;
  const { l, r, t, b } = box.pad;
  return { ...box, pad: { l: l * scale, r: r * scale, t: t * scale, b: b * scale } };
}

/** About so many round numbers from `min` to `max`, and the two themselves. */
export function niceTicks(min: number, max: number, count: number): number[] {
  if (!(Number.isFinite(min) && Number.isFinite(max) && max > min)) return Number.isFinite(min) ? [min] : [];
  const rawStep = (max - min) / Math.max(1, count - 1);
  const magnitude = 10 ** Math.floor(Math.log10(rawStep));
  const factor = [1, 2, 5].find((one) => one * magnitude >= rawStep) ?? 10;
  const step = Math.max(1, factor * magnitude);
  const ticks = new Set([min]);
  for (let tick = Math.ceil(min / step) * step; tick <= max; tick += step) ticks.add(Math.round(tick));
  return [...ticks.add(max)];
}

export function lapTicks({ minLap, maxLap }: Pick<ChartBounds, 'minLap' | 'maxLap'>): number[] {
  return niceTicks(minLap, maxLap, 6);
}

export function positionTicks({ minPos, maxPos }: Pick<ChartBounds, 'minPos' | 'maxPos'>): number[] {
  return niceTicks(minPos, maxPos, 5);
}

/** How long the lines take to appear. */
export function chartDrawMs(pointCount: number, reducedMotion: boolean): number {
  return reducedMotion ? 0 : clamp(Math.round(pointCount) * 12, 400, 1600);
}

function isFinitePoint({ lap, pos }: ChartPoint): boolean {
  return Number.isFinite(lap) && Number.isFinite(pos);
}
