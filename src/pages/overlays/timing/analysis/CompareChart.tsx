/*
 * Compares the picked drivers by lap time or by position, with a legend or pit tiles below the
 * plot. `view` decides between the two: it is set only for lap times, and plot, title and footer
 * all follow it. Both kinds of series carry a `colorIndex`, which ties a line to its colour and to
 * its driver in `picked`.
 */
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { initialDotSurname } from '../../../core/drivers/names.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { chartLastLap, chartNet, seriesPoints } from '../../../logic/chart/positionSeries.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { ChartBoard, type ChartInput } from './ChartBoard.tsx';
import { LapTimePlot } from './LapTimePlot.tsx';
import { lapTimeView } from './lapTimeView.ts';
import { PitTiles } from './PitTiles.tsx';
import { chartColour } from './PlotFrame.tsx';
import { PositionPlot } from './PositionPlot.tsx';
import { netText } from './watchStats.ts';

/** Up to four drivers on one chart. */
export function CompareChart({ picked, ...input }: ChartInput & { picked: readonly StandingsCar[] }) {
  const t = useTranslate();
  const { settings, history, cars, pitLog } = input;
  const { metric, axis, textScale } = settings;
  const view = metric === 'lapTime' ? lapTimeView(picked, cars, history, settings) : null;
  // `colorIndex` is given before the filter, so a driver keeps his colour when another drops out.
  // If the second of three has a single point, 0 and 2 remain. A line needs two points, and a car
  // without history gets none.
  const places = picked
    .map(({ carIdx, lapsCompleted }, colorIndex) => {
      const track = history.cars[carIdx];
      const laps = { ...settings, anchorLap: history.anchorLap, lastLap: chartLastLap(lapsCompleted, cars) };
      return { carIdx, colorIndex, points: track ? seriesPoints(track, axis, laps) : [] };
    })
    .filter(({ points }) => points.length >= 2);
  // Nothing to draw means no board at all, not an empty frame.
  if (metric === 'lapTime' ? !view : places.length === 0) return null;
  // Switching the markers off clears them from the plots only; the pit tiles below still get the
  // full log.
  const shownStops = settings.pitMarkers ? pitLog : [];
  return (
    <ChartBoard mode="compare" isLapTime={view !== null} textScale={textScale}>
      <header className="air-head pch-head" data-slot="header">
        <b className="air-say" data-slot="headerTitle">
          {t(view ? 'overlay.pch.lapTimes' : 'overlay.pch.title')}
        </b>
      </header>
      <div className="pch-body">
        {view ? (
          <LapTimePlot view={view} pitLog={shownStops} textScale={textScale} />
        ) : (
          <PositionPlot series={places} pitLog={shownStops} textScale={textScale} />
        )}
      </div>
      {view && settings.pitTiles ? (
        <PitTiles
          view={view}
          cars={cars}
          history={history}
          pitLog={pitLog}
          settings={settings}
          withIdentity
        />
      ) : (
        <ul className="air-head pch-legend">
          {(view?.series ?? places).map(({ carIdx, colorIndex }, index) => {
            // Looked up by `colorIndex` and not by `index`, which shifts as soon as a driver has
            // been filtered out.
            const car = picked[colorIndex];
            // Without a view the list being mapped is `places` itself, so `index` fits here. A net
            // of null hides the figure, while an empty text from `netText` is shown as 0.
            const net = view ? null : chartNet(places[index]?.points ?? []);
            return (
              car && (
                <li
                  key={carIdx}
                  style={{ '--line-c': chartColour(colorIndex) } as CSSProperties}
                  data-slot="statCell"
                >
                  <i />
                  <DriverName name={legendName(car)} room={330} size={22} list="legend" />
                  {net !== null && (
                    <b className="air-num" data-way={Math.sign(net)}>
                      {netText(net) || 0}
                    </b>
                  )}
                </li>
              )
            );
          })}
        </ul>
      )}
    </ChartBoard>
  );
}

function legendName({ carNumber, driverName }: StandingsCar): string {
  return `#${carNumber} ${initialDotSurname(driverName).toUpperCase()}`;
}
