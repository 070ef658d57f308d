/*
 * Shows one driver's race as a board: a header with name and number, then a plot of places or of
 * lap times, with a media bay and pit tiles where the settings ask for them. The metric decides
 * early between a lap time view and a list of points, and from then on a view that isn't null
 * stands for lap times. Too little data gives no board at all. The media bay reports back how many
 * items it has, and the board is laid out by that count.
 */
import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { chartLastLap, chartNet, seriesPoints } from '../../../logic/chart/positionSeries.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { ChartBoard, type ChartInput } from './ChartBoard.tsx';
import { LapTimePlot } from './LapTimePlot.tsx';
import { lapTimeView } from './lapTimeView.ts';
import { MediaBay } from './MediaBay.tsx';
import { PitTiles } from './PitTiles.tsx';
import { PositionPlot } from './PositionPlot.tsx';
import { netText } from './watchStats.ts';

/** The race of one driver, or his lap times. */
export function SingleChart({ car, ...input }: ChartInput & { car: StandingsCar }) {
  const t = useTranslate();
  const { settings, history, cars, pitLog } = input;
  const { metric, axis, media, textScale } = settings;
  const classStyle = useClassStyle();
  const name = useOverlayName('position-chart')(car);
  const art = useNumberArt({ withBuiltIn: true })(car);
  const classWord = useClassWord()(car.className);
  // Set by MediaBay through onCount. It starts at 0, so the board is first laid out as if the bay
  // were empty.
  const [bayCount, setBayCount] = useState(0);
  const hasBay = media.carRender || media.cam || media.photo;

  const track = history.cars[car.carIdx];
  const view = metric === 'lapTime' ? lapTimeView([car], cars, history, settings) : null;
  const lastLap = chartLastLap(car.lapsCompleted, cars);
  // A car without a track in the history gets no points, and so no chart of places below.
  const points = track
    ? seriesPoints(track, axis, { ...settings, anchorLap: history.anchorLap, lastLap })
    : [];
  // A line needs two points, so a chart of places waits for the second. Lap times depend on their
  // view alone. All hooks stand above this return.
  if (metric === 'lapTime' ? !view : points.length < 2) return null;
  const net = chartNet(points);
  // Empties only the marks in the plot. The pit tiles get the full log even when marks are off.
  const shownStops = settings.pitMarkers ? pitLog : [];
  // A team name of nothing but blanks becomes an empty string and isn't shown, nor is one equal to
  // the driver's name.
  const team = settings.showTeam ? car.team?.trim() : undefined;
  // A net of 0 still gets its headline, as only null rules it out. Lap times have none.
  const hasHeadline = !view && settings.showHeadline && net !== null;
  // What is left of 960 for the name. A class word of 4 letters takes 56, which leaves 588 with
  // the headline and 704 without. The team name below gets the same room.
  const room = 960 - 116 - 24 - (hasHeadline ? 116 : 0) - 60 - classWord.length * 14;
  return (
    <ChartBoard
      mode="single"
      isLapTime={view !== null}
      textScale={textScale}
      bayCount={hasBay ? bayCount : 0}
      layout={media.layout}
    >
      <header className="air-head pch-who" style={classStyle(car.classColor)} data-slot="header">
        <NumberPlate carNumber={car.carNumber} art={art} />
        <div>
          <p>
            <DriverName name={name} room={room} size={36} />
            <Flag country={car.country} />
            <ClassChip name={car.className} />
          </p>
          {team && team !== name && <FittedText text={team} room={room} size={20} slot="teamName" />}
        </div>
        {hasHeadline && (
          <div className="pch-net" data-way={Math.sign(net)} data-slot="statValue">
            <b className="air-big">{netText(net) || 0}</b>
            <FittedText
              text={t('overlay.pch.positions', { n: Math.abs(net) })}
              room={104}
              size={16}
              className="air-say"
            />
          </div>
        )}
      </header>
      <div className="pch-body">
        {view ? (
          <LapTimePlot view={view} pitLog={shownStops} textScale={textScale} isLive />
        ) : (
          <PositionPlot
            series={[{ carIdx: car.carIdx, colorIndex: 0, points }]}
            pitLog={shownStops}
            textScale={textScale}
            isLive
          />
        )}
        {hasBay && <MediaBay car={car} media={media} onCount={setBayCount} />}
      </div>
      {view && settings.pitTiles && (
        <PitTiles
          view={view}
          cars={cars}
          history={history}
          pitLog={pitLog}
          settings={settings}
          withIdentity={false}
        />
      )}
    </ChartBoard>
  );
}
