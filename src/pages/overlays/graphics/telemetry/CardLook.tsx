/*
 * Draws the telemetry card with the tachometer in the middle, speed on one side and gear on the
 * other. The same Readout is handed down whole to the rows below, and its show switches decide
 * about livery, lap times, sectors and tyre. The last row, Meta, works out for itself whether it
 * has anything to say and vanishes if not.
 */
import { useRef } from 'react';
import { formatLapTime } from '#common/lib/timeText.ts';
import { gearText } from '../../kit/gearText.ts';
import { Tachometer } from '../../kit/Tachometer.tsx';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { useCellFit } from '../looks/useCellFit.ts';
import { Cell, GapCells, hasGaps, Identity, LapCells, Livery } from './readoutPieces.tsx';
import type { Readout } from './useReadout.ts';

/** A round instrument between speed and gear. */
export function CardLook(readout: Readout) {
  const { car, rpm, peakRpm, gear, speed, show } = readout;
  // The paragraph for the speed stays even when there is no speed, so the row keeps its three
  // parts.
  return (
    <>
      <Identity car={car} />
      <div className="air-solid tele-hero" data-livery={show.livery ? undefined : 'off'}>
        {show.livery && <Livery car={car} />}
        <p className="tele-speed">
          {speed && (
            <>
              <b className="air-big" data-slot="speed">
                {speed.value}
              </b>
              <small data-slot="speedUnit">{speed.unit}</small>
            </>
          )}
        </p>
        <div className="tele-tach" data-slot="gauge">
          <Tachometer rpm={rpm} peak={peakRpm} />
        </div>
        <b className="air-big tele-gear" data-slot="gear">
          {gearText(gear)}
        </b>
      </div>
      {show.lapTimes && (
        <div className="air-solid tele-line tele-laps">
          <LapCells {...readout} />
        </div>
      )}
      <Meta {...readout} />
    </>
  );
}

function Meta(readout: Readout) {
  const { car, show } = readout;
  const row = useRef<HTMLDivElement>(null);
  const sectors = show.sectors ? (car.sectorTimes ?? []) : [];
  const isGapShown = hasGaps(readout);
  const isTyreShown = show.tyre && Boolean(car.tyreCompound);
  // Has to match the conditions of the cells below. A cell added there but not here would stay
  // hidden whenever it is the only one.
  const isEmpty = !isTyreShown && !sectors.some(isTime) && !isGapShown;
  // A long track has long sectors.
  useCellFit(row, !isEmpty);
  // Comes after the hooks, which must run at every render. useCellFit is told about the empty
  // case, since the ref then has no element.
  if (isEmpty) return null;
  return (
    <div ref={row} className="air-solid tele-meta">
      {isTyreShown && <TyreChip code={car.tyreCompound} />}
      {sectors.map(
        (sec, index) =>
          isTime(sec) && <Cell key={index} label={`S${index + 1}`} value={formatLapTime(sec, 1)} />,
      )}
      {isGapShown && <GapCells {...readout} />}
    </div>
  );
}

/**
 * Null, zero and negative times get no cell. The others keep their number: without a first time,
 * the row starts at S2.
 */
function isTime(sec: number | null | undefined): sec is number {
  return typeof sec === 'number' && sec > 0;
}
