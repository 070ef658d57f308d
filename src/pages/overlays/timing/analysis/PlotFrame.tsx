import type { CSSProperties, ReactNode } from 'react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { type ChartBox, chartDrawMs } from '../../../logic/chart/plot.ts';
import { CHART_COLOURS } from '../../../logic/chart/positionSeries.ts';

interface Tick {
  /** Of the view box. */
  at: number;
  text: string;
}

export interface PlotLine {
  carIdx: number;
  colorIndex: number;
  /** For an SVG polyline. */
  points: string;
}

interface Props {
  box: ChartBox;
  rows: readonly Tick[];
  laps: readonly Tick[];
  lines: readonly PlotLine[];
  /** Of all lines: they take as long to appear. */
  pointCount: number;
  textScale: number;
  children: ReactNode;
}

/** Themes may set other colours. */
export function chartColour(index: number): string {
  return `var(--pch-c${index}, ${CHART_COLOURS[index] ?? CHART_COLOURS[0]})`;
}

/** Scale, laps and lines of a chart; what marks single laps stands in it. */
export function PlotFrame({ box: { w, h, pad }, rows, laps, lines, pointCount, textScale, children }: Props) {
  const drawMs = chartDrawMs(pointCount, motionReduced());
  return (
    <svg
      className="pch-plot"
      viewBox={`0 0 ${w} ${h}`}
      style={{ '--pch-draw-ms': `${drawMs}ms` } as CSSProperties}
      aria-hidden="true"
      data-slot="chart"
    >
      {rows.map(({ at, text }) => (
        <path key={text} className="pch-grid" d={`M${pad.l} ${at}H${w - pad.r}`} />
      ))}
      {apart(rows, 24 * textScale).map(({ at, text }) => (
        <text key={text} x={pad.l - 9} y={at} className="pch-row">
          {text}
        </text>
      ))}
      {apart(laps, 44 * textScale).map(({ at, text }) => (
        <text key={text} x={at} y={h - 10 * textScale} className="pch-lap">
          {text}
        </text>
      ))}
      {/* The first one lies on top. */}
      {lines.toReversed().map(({ carIdx, colorIndex, points }) => (
        <polyline
          key={carIdx}
          className={carIdx === lines[0]?.carIdx ? 'pch-line is-me' : 'pch-line'}
          points={points}
          pathLength={1}
          stroke={chartColour(colorIndex)}
          data-slot="chartLine"
        />
      ))}
      <g className="pch-marks">{children}</g>
    </svg>
  );
}

/** Labels that would touch the first or the last one are left out. */
function apart(ticks: readonly Tick[], least: number): readonly Tick[] {
  const ends = [ticks[0], ticks.at(-1)];
  return ticks.filter(
    (tick) => ends.includes(tick) || ends.every((end) => !end || Math.abs(end.at - tick.at) >= least),
  );
}

/** Where the car is now. Pulses once for each new lap. */
export function LiveDot({
  x,
  y,
  lap,
  colorIndex,
}: {
  x: number;
  y: number;
  lap: number;
  colorIndex: number;
}) {
  return (
    <circle
      key={lap}
      className="pch-live"
      data-still={motionReduced() ? '' : undefined}
      cx={x}
      cy={y}
      r={6}
      fill={chartColour(colorIndex)}
    />
  );
}
