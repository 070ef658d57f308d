/*
 * Draws lap times as lines, with triangles for clipped laps, chips for pit stops and, if asked, a
 * dot at the newest lap. Laps and times become coordinates through `lapTimePoint` with the same
 * view and box throughout, so lines, ticks and markers line up. `PlotFrame` gets the lines and
 * ticks as props and the markers as children.
 */
import type { PitLogEntry } from '#common/domain/live/raceRecords.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapTicks, scaleChartBox } from '../../../logic/chart/plot.ts';
import { type LapTimeView, lapTimePoint, lapTimeTicks } from './lapTimeView.ts';
import { chartColour, LiveDot, PlotFrame } from './PlotFrame.tsx';
import { CHIP_H, placePitChips } from './pitChips.ts';

/**
 * The padding leaves 774 by 314 for the plot itself, before the text scale is applied.
 */
const BOX = { w: 900, h: 400, pad: { l: 100, r: 26, t: 44, b: 42 } };

interface Props {
  view: LapTimeView;
  /** Empty where stops aren't marked. */
  pitLog: readonly PitLogEntry[];
  textScale: number;
  isLive?: boolean;
}

export function LapTimePlot({ view, pitLog, textScale, isLive = false }: Props) {
  const t = useTranslate();
  const box = scaleChartBox(BOX, textScale);
  const { series, fromLap, toLap, minCs } = view;
  // Adds x and y to each point but keeps its lap, which the stops and the live dot look up later.
  const lines = series.map((one) => ({
    ...one,
    points: one.points.map((point) => ({ ...point, ...lapTimePoint(point, view, box) })),
  }));
  // Stops outside the laps shown are dropped. Only x is read from `lapTimePoint` here, so `minCs`
  // merely fills the time. A stop sits on its car's line at the entry lap; if a car has laps 10,
  // 11 and 13 but stopped on 12, it goes to the top of the plot instead.
  const stops = lines.flatMap(({ carIdx, colorIndex, points }) =>
    pitLog
      .filter((stop) => stop.carIdx === carIdx && stop.entryLap >= fromLap && stop.entryLap <= toLap)
      .map(({ entryLap }) => ({
        key: `${carIdx}:${entryLap}`,
        colorIndex,
        x: lapTimePoint({ lap: entryLap, cs: minCs }, view, box).x,
        y: points.find(({ lap }) => lap === entryLap)?.y ?? box.pad.t,
      })),
  );
  // Only the first series gets the live dot, at the last point in its list. With no series or no
  // points there is none.
  const [first] = lines;
  const newest = first?.points.at(-1);
  // Times are divided by 100 before formatting, so 9050 goes in as 90.5. A clipped lap gets a
  // small triangle pointing up: at x 200 and y 50 it runs from 194,55 over 200,46 to 206,55.
  return (
    <PlotFrame
      box={box}
      rows={lapTimeTicks(view).map((cs) => ({
        at: lapTimePoint({ lap: fromLap, cs }, view, box).y,
        text: formatLapTime(cs / 100, 1),
      }))}
      laps={lapTicks({ minLap: fromLap, maxLap: toLap }).map((lap) => ({
        at: lapTimePoint({ lap, cs: minCs }, view, box).x,
        text: String(lap),
      }))}
      lines={lines.map((one) => ({
        ...one,
        points: one.points.map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`).join(' '),
      }))}
      pointCount={series.reduce((sum, { points }) => sum + points.length, 0)}
      textScale={textScale}
    >
      {lines.flatMap(({ carIdx, colorIndex, points }) =>
        points
          .filter(({ isClipped }) => isClipped)
          .map(({ lap, x, y }) => (
            <path
              key={`${carIdx}:${lap}`}
              d={`M${x - 6} ${y + 5}L${x} ${y - 4}L${x + 6} ${y + 5}Z`}
              fill={chartColour(colorIndex)}
            />
          )),
      )}
      {isLive && first && newest && (
        <LiveDot x={newest.x} y={newest.y} lap={newest.lap} colorIndex={first.colorIndex} />
      )}
      {placePitChips(stops, t('overlay.pch.pitStop'), box).map((chip) => (
        <g key={chip.key} fill={chartColour(chip.colorIndex)} stroke={chartColour(chip.colorIndex)}>
          <path className="pch-stem" d={`M${chip.x} ${chip.y}V${chip.stemY}`} />
          <circle cx={chip.x} cy={chip.y} r={4} />
          <rect x={chip.left} y={chip.top} width={chip.width} height={CHIP_H} />
          <text x={chip.left + chip.width / 2} y={chip.top + CHIP_H / 2} className="pch-chip">
            {t('overlay.pch.pitStop')}
          </text>
        </g>
      ))}
    </PlotFrame>
  );
}
