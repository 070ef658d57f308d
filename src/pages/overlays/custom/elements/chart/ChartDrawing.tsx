/*
 * Turns prepared chart data into an SVG of lines or bars. Margins, letter size and the scales for
 * laps and values are worked out once and handed to whichever drawing is chosen. Lines use both
 * scales, with small values at the top, while bars grow from the bottom edge by a calculation of
 * their own. Both read the first or last point of a series without checking, so the data must hold
 * no series without points.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ChartElement } from '#common/document/format/elements.ts';
import { clamp } from '#common/lib/clamp.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { ChartData, ChartPoint } from './chartData.ts';

interface Props {
  el: Pick<ChartElement, 'chart' | 'metric' | 'axes' | 'lineWidth'>;
  data: ChartData;
  width: number;
  height: number;
}

const TEXT = 'var(--ink, #eef2f6)';
const DIM = 'var(--dim, #9aa3b0)';

interface Plot {
  /**
   * Switches for the parts around the lines or bars; what the element leaves out comes from the
   * defaults.
   */
  axes: Readonly<Record<'x' | 'y' | 'labels' | 'grid', boolean>>;
  /** Size of the letters, px. */
  font: number;
  /**
   * Edges of the area for lines and bars, in px; the texts of the axes stand outside it.
   */
  left: number;
  top: number;
  right: number;
  bottom: number;
  /**
   * Height of the whole drawing, not of the plot area: the texts of the x axis are placed up from
   * here.
   */
  height: number;
  x(lap: number): number;
  y(value: number): number;
}

/** Small values stand at the top: the first place, the fastest lap, no gap. */
export function ChartDrawing({ el, data, width, height }: Props) {
  const plot = plotOf(el, data, width, height);
  const Content = el.chart === 'bars' ? Bars : Lines;
  return (
    <svg
      width={width}
      height={height}
      viewBox={`0 0 ${width} ${height}`}
      preserveAspectRatio="none"
      fontSize={plot.font}
      style={{ display: 'block', overflow: 'visible' }}
      aria-hidden
    >
      <Content el={el} data={data} plot={plot} />
    </svg>
  );
}

/**
 * Margins grow with the letters and shrink to 6 px on a side without texts. With all parts on, 300
 * by 140 px gives a font of 10, left 32, top 8, right 274 and bottom 122.
 */
function plotOf({ axes: own }: Props['el'], data: ChartData, width: number, height: number): Plot {
  const axes = { ...elementDefaults.chart.axes, ...own };
  const font = clamp(Math.round(height / 14), 10, 18);
  const left = axes.y ? font * 3.2 : 6;
  const top = font * 0.8;
  // At least 1 px, or a very small element would turn the scale around.
  const plotWidth = Math.max(1, width - left - (axes.labels ? font * 2.6 : 6));
  const plotHeight = Math.max(1, height - top - (axes.x ? font * 1.8 : 6));
  const { minValue, maxValue, minLap, maxLap } = data;
  // Equal values would mean a division by zero; with 1 instead, they all lie on the top edge.
  const values = maxValue - minValue || 1;
  return {
    axes,
    font,
    left,
    top,
    right: left + plotWidth,
    bottom: top + plotHeight,
    height,
    // A single lap has no span to divide by and stands in the middle.
    x: (lap) => left + (maxLap === minLap ? 0.5 : (lap - minLap) / (maxLap - minLap)) * plotWidth,
    y: (value) => top + ((value - minValue) / values) * plotHeight,
  };
}

interface ContentProps extends Pick<Props, 'el' | 'data'> {
  plot: Plot;
}

function Lines({ el, data, plot }: ContentProps) {
  const { axes, font, left, right, top, bottom, x, y } = plot;
  // A text takes 1.3 times its letter size, so a plot 114 px high with a font of 10 has room for
  // 8.
  const ticks = valueTicks(el.metric, data, (bottom - top) / (1.3 * font));
  const pointText = ({ lap, value }: ChartPoint) => `${x(lap).toFixed(1)},${y(value).toFixed(1)}`;
  return (
    <>
      {axes.grid &&
        ticks.map((value) => (
          <line key={value} x1={left} x2={right} y1={y(value)} y2={y(value)} stroke={DIM} opacity={0.25} />
        ))}
      {axes.y &&
        ticks.map((value) => (
          <text key={value} x={left - 0.4 * font} y={y(value) + 0.35 * font} textAnchor="end" fill={DIM}>
            {valueText(el.metric, value, data)}
          </text>
        ))}
      {axes.x &&
        lapTicks(data).map((lap) => (
          <text key={lap} x={x(lap)} y={plot.height - 0.4 * font} textAnchor="middle" fill={DIM}>
            {lap}
          </text>
        ))}
      {data.average !== undefined && (
        <line
          {...{ x1: left, x2: right, y1: y(data.average), y2: y(data.average) }}
          stroke={TEXT}
          strokeDasharray="6 4"
          opacity={0.6}
        />
      )}
      {data.series.map(({ carIdx, colour, points }) => (
        <polyline
          key={carIdx}
          // A line of one point is a dot.
          points={[points[0] as ChartPoint, ...points].map(pointText).join(' ')}
          fill="none"
          stroke={colour}
          strokeWidth={el.lineWidth ?? elementDefaults.chart.lineWidth}
          strokeLinejoin="round"
          strokeLinecap="round"
        />
      ))}
      {axes.labels && <EndLabels series={data.series} plot={plot} />}
    </>
  );
}

/** The numbers behind the ends of the lines, moved apart where cars are close. */
function EndLabels({ series, plot: { font, bottom, x, y } }: { series: ChartData['series']; plot: Plot }) {
  // Sorted by value because `spread` expects heights from the top down. The result keeps this
  // order, so heights and ends share their index.
  const ends = series
    .map(({ carIdx, colour, label, points }) => ({ carIdx, colour, label, ...(points.at(-1) as ChartPoint) }))
    .sort((a, b) => a.value - b.value);
  const heights = spread(
    ends.map(({ value }) => y(value)),
    font,
    bottom,
  );
  return ends.map(({ carIdx, colour, label, lap }, index) => (
    <text
      key={carIdx}
      x={x(lap) + 0.4 * font}
      y={(heights[index] ?? 0) + 0.35 * font}
      fill={colour}
      fontWeight={700}
    >
      {label}
    </text>
  ));
}

/** Heights from the top down, each at least `gap` below the one before and none below `lowest`. */
export function spread(heights: readonly number[], gap: number, lowest: number): number[] {
  // Two passes: the first pushes labels down until the gaps fit, the second pushes them up from
  // the lowest allowed height. With gap 10 and limit 100, 95, 98, 99 become 95, 105, 115 and then
  // 80, 90, 100.
  const placed: number[] = [];
  for (const height of heights) placed.push(Math.max(height, (placed.at(-1) ?? -Infinity) + gap));
  let limit = lowest;
  for (let index = placed.length - 1; index >= 0; index--) {
    placed[index] = Math.min(placed[index] as number, limit);
    limit = (placed[index] as number) - gap;
  }
  return placed;
}

/** One bar a car, for its newest value. */
function Bars({ el, data, plot }: ContentProps) {
  const { axes, font, left, right, top, bottom } = plot;
  const { series, minValue, maxValue } = data;
  // Lowest and highest value come from all laps in the data, not just the newest, so no bar has to
  // reach the full height.
  const span = maxValue - minValue || 1;
  // Places get a lower base, so that the best place isn't a mere stub. For places 1 to 5 the base
  // is -0.5: place 1 fills 1.5 of 5.5 parts, place 5 all of them.
  const isPlace = el.metric === 'position' || el.metric === 'classPosition';
  // Also the smallest value has a bar.
  const base = minValue - span * 0.25 - (isPlace ? 0.5 : 0);
  const band = (right - left) / series.length;
  return series.map(({ carIdx, colour, label, points }, index) => {
    const { value } = points.at(-1) as ChartPoint;
    const height = Math.max(1, ((value - base) / (minValue + span - base)) * (bottom - top));
    // Each car has a band of equal width; its bar covers the middle 70 percent and the texts are
    // centred on it.
    const middle = left + band * (index + 0.5);
    return (
      <g key={carIdx} textAnchor="middle">
        <rect
          x={left + band * (index + 0.15)}
          y={bottom - height}
          width={0.7 * band}
          height={height}
          rx={Math.min(4, 0.1 * band)}
          fill={colour}
        />
        {axes.labels && (
          <text x={middle} y={bottom - height - 0.3 * font} fill={TEXT}>
            {valueText(el.metric, value, data)}
          </text>
        )}
        {axes.x && (
          <text x={middle} y={plot.height - 0.4 * font} fill={DIM}>
            {label}
          </text>
        )}
      </g>
    );
  });
}

/** `room`: for so many texts one below the other. */
function valueTicks(
  metric: ChartElement['metric'],
  { minValue: min, maxValue: max }: ChartData,
  room: number,
): number[] {
  // One text is enough for one value, and the count below stays at 2 or more, so its division by
  // `count - 1` is never by zero.
  if (min === max) return [min];
  if (metric === 'lapTime' || metric === 'gapToFirst') {
    return [0, 1, 2, 3].map((step) => min + ((max - min) * step) / 3);
  }
  // Never more texts than whole numbers in the range, so none comes twice; they also serve as
  // React keys. Places 1 to 20 with room for 8 give 1, 4, 6, 9, 12, 15, 17, 20.
  const count = Math.min(max - min + 1, 12, Math.max(2, Math.floor(room)));
  return Array.from({ length: count }, (_, step) => min + Math.round((step * (max - min)) / (count - 1)));
}

function lapTicks({ minLap, maxLap }: ChartData): number[] {
  // Whole steps that give at most nine texts. Laps 0 to 30 have a step of 4 and end with 28: the
  // last lap needn't have a text.
  const step = Math.max(1, Math.ceil((maxLap - minLap) / 8));
  return Array.from(
    { length: Math.floor((maxLap - minLap) / step) + 1 },
    (_, index) => minLap + index * step,
  );
}

/**
 * Decimals depend on the range of the whole chart, not on the single value, so all texts of a
 * chart have the same number.
 */
function valueText(metric: ChartElement['metric'], value: number, { minValue, maxValue }: ChartData): string {
  // Or the texts of close values would be the same.
  const decimals = maxValue - minValue < 1 ? 2 : 1;
  if (metric === 'lapTime') return formatLapTime(value, decimals);
  // Places need no rounding. A gap of -0.04 s with one decimal would read -0.0 and comes out as
  // 0.0.
  if (metric !== 'gapToFirst') return String(value);
  // Adding 0 turns -0 into 0.
  return (Number(value.toFixed(decimals)) + 0).toFixed(decimals);
}
