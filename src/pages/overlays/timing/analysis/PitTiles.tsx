/*
 * Lists a tile for each charted car with the stop time and the cycle time of its last pit stop.
 * Cars come from the series of the lap time view, in its order, and are matched with the standings
 * and with the times found in history and pit log. A tile may carry the driver's identity or the
 * times alone, which also decides whether a car without times gets one. With no tile left, nothing
 * is rendered.
 */
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitLogEntry, PositionHistory } from '#common/domain/live/raceRecords.ts';
import type { PositionChart } from '#common/domain/scene/positionChart.ts';
import { scaledSeconds } from '#common/lib/seconds.ts';
import { clockText } from '#common/lib/timeText.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { type LapTimeView, lastPitTimes } from './lapTimeView.ts';
import { chartColour } from './PlotFrame.tsx';

interface Props {
  view: LapTimeView;
  cars: readonly StandingsCar[];
  history: PositionHistory;
  pitLog: readonly PitLogEntry[];
  settings: PositionChart;
  /** Who it is; a chart of one driver says so already. */
  withIdentity: boolean;
}

/** What the last stop of each car has cost. */
export function PitTiles({ view, cars, history, pitLog, settings, withIdentity }: Props) {
  // Filters and maps in one go: a car missing from the standings gives an empty array and so no
  // tile.
  const tiles = view.series.flatMap(({ carIdx, colorIndex }) => {
    const car = cars.find((one) => one.carIdx === carIdx);
    const times = lastPitTimes(carIdx, view, history, pitLog);
    // Only a tile without identity can be empty, since one with a name still tells something. A
    // cycle time of 0 counts as none, but a stop time of 0 is a time: a stop of 0 s without a
    // cycle keeps its tile.
    const isEmpty = !withIdentity && !times?.cycleSec && (times?.stopSec ?? null) === null;
    return car && !isEmpty ? [{ car, colorIndex, times }] : [];
  });
  // Stands before the early return, since hooks must run in the same order on each render.
  const classStyle = useClassStyle();
  if (tiles.length === 0) return null;
  return (
    <ul className="pch-tiles">
      {tiles.map(({ car, colorIndex, times }) => (
        <li
          key={car.carIdx}
          className="air-head"
          style={{ ...classStyle(car.classColor), '--line-c': chartColour(colorIndex) } as CSSProperties}
          data-stopped={times ? '' : undefined}
          data-slot="pane"
        >
          {withIdentity && <Identity car={car} settings={settings} />}
          <div className="pch-times">
            <Time labelKey="overlay.pch.pitStopTime" sec={times?.stopSec ?? null} />
            <Time labelKey="overlay.pch.pitCycleTime" sec={times?.cycleSec ?? null} />
          </div>
        </li>
      ))}
    </ul>
  );
}

/**
 * A component of its own, so that the hooks for names, number art and profiles run only for tiles
 * that show who it is. The face comes without a photo hash while no profile is known.
 */
function Identity({ car, settings }: { car: StandingsCar; settings: PositionChart }) {
  const nameOf = useOverlayName('position-chart');
  const artOf = useNumberArt({ withBuiltIn: true });
  const profile = profileOf(useDriverProfiles(), car.custId);
  return (
    <>
      <div className="pch-tile-head">
        {settings.showPitFaces && (
          <Picture sources={[headshotUrl(car.custId, profile?.photoHash)]} data-slot="headshot" />
        )}
        <NumberPlate carNumber={car.carNumber} art={artOf(car)} />
        {settings.showMfr && <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} />}
      </div>
      <DriverName name={nameOf(car)} room={212} size={22} list="tiles" />
    </>
  );
}

/** As with repairs, or two laps of a very long track: such a time reads as a clock. */
const LONG_SEC = 600;

/**
 * Without a time the label goes too, so a tile may show one time or none.
 */
function Time({ labelKey, sec }: { labelKey: string; sec: number | null }) {
  const t = useTranslate();
  if (sec === null) return null;
  // From 600 s on the clock text stands alone, without the unit. Below that, scaledSeconds gives
  // tenths, hence the division by 10: 234 reads as 23.4 with the unit behind it.
  const isLong = sec >= LONG_SEC;
  return (
    <div data-slot="statCell">
      <span className="air-say">{t(labelKey)}</span>
      <b className="air-num">
        {isLong ? clockText(sec) : (scaledSeconds(sec, 1) / 10).toFixed(1)}
        {!isLong && <small>{t('overlay.pch.sec')}</small>}
      </b>
    </div>
  );
}
