/*
 * Draws places over laps within the common plot frame, with dots for pit stops and, if live, one
 * for the newest lap. The bounds of all series together set the scale, and lines, ticks and dots
 * go through the same bounds and box, so they fit each other. Without bounds there is nothing to
 * draw.
 */
import type { PitLogEntry } from '#common/domain/live/raceRecords.ts';
import {
  chartBounds,
  chartPoint,
  lapTicks,
  polylinePoints,
  positionTicks,
  scaleChartBox,
} from '../../../logic/chart/plot.ts';
import { type ChartSeries, pitMarkers } from '../../../logic/chart/positionSeries.ts';
import { chartColour, LiveDot, PlotFrame } from './PlotFrame.tsx';

/**
 * Before scaling, the padding leaves 808 by 336 for the lines.
 */
const BOX = { w: 900, h: 400, pad: { l: 66, r: 26, t: 22, b: 42 } };

interface Props {
  series: readonly ChartSeries[];
  /** Empty where stops aren't marked. */
  pitLog: readonly PitLogEntry[];
  textScale: number;
  isLive?: boolean;
}

/** Places lap by lap, the best at the top. */
export function PositionPlot({ series, pitLog, textScale, isLive = false }: Props) {
  const box = scaleChartBox(BOX, textScale);
  const bounds = chartBounds(series);
  if (!bounds) return null;
  const at = (lap: number, pos: number) => chartPoint({ lap, pos }, bounds, box);
  // The live dot belongs to the first series alone, the one PlotFrame lays on top, so the order of
  // the series matters.
  const [first] = series;
  const newest = first?.points.at(-1);
  return (
    <PlotFrame
      box={box}
      rows={positionTicks(bounds).map((pos) => ({ at: at(bounds.minLap, pos).y, text: `P${pos}` }))}
      laps={lapTicks(bounds).map((lap) => ({ at: at(lap, bounds.minPos).x, text: String(lap) }))}
      lines={series.map((one) => ({ ...one, points: polylinePoints(one.points, bounds, box) }))}
      pointCount={series.reduce((sum, { points }) => sum + points.length, 0)}
      textScale={textScale}
    >
      {pitMarkers(series, pitLog).map(({ key, colorIndex, lap, pos }) => {
        const { x, y } = at(lap, pos);
        return <circle key={key} cx={x} cy={y} r={7} fill={chartColour(colorIndex)} />;
      })}
      {isLive && first && newest && (
        <LiveDot {...at(newest.lap, newest.pos)} lap={newest.lap} colorIndex={first.colorIndex} />
      )}
    </PlotFrame>
  );
}
