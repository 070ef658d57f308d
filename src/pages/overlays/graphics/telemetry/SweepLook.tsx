/*
 * Draws telemetry round a wide dial: a header with the driver, then the dial with speed and engine
 * speed inside and the gear next to it, then rows for lap times and gaps if wanted. Head has the
 * harder part, since it must know how much width the name has left before it is drawn. It adds up
 * what stands beside the name and has the name chosen for the rest.
 */
import { surnameApart } from '#common/race/driverNames.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { isFieldPlace } from '../../../logic/race/positionText.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { DriverName } from '../../kit/DriverName.tsx';
import { gearText } from '../../kit/gearText.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { rpmText } from '../../kit/rpm.ts';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { LETTERS_BY_NAME, useClassWord } from '../../kit/useClassWord.ts';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import { FlagMarker, GapCells, hasGaps, LapCells, Livery, Place } from './readoutPieces.tsx';
import { flagMarker } from './readoutTexts.ts';
import { SweepDial } from './SweepDial.tsx';
import type { Readout } from './useReadout.ts';

/** A wide dial under the driver's name. */
export function SweepLook(readout: Readout) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { car, rpm, peakRpm, gear, speed, show } = readout;
  // Without a speed the dial still carries the engine speed. The row for gaps asks hasGaps first,
  // so no empty bar is left behind.
  return (
    <>
      <Head {...readout} />
      <div className="air-solid tele-body" data-livery={show.livery ? undefined : 'off'}>
        {show.livery && <Livery car={car} />}
        <SweepDial rpm={rpm} peak={peakRpm}>
          {speed && (
            <>
              <small data-slot="speedUnit">{speed.unit}</small>
              <b className="air-big" data-slot="speed">
                {speed.value}
              </b>
            </>
          )}
          <small className="air-num tele-rpm">
            {rpmText(rpm, locale)} {t('overlay.units.rpm')}
          </small>
        </SweepDial>
        <p className="tele-gear">
          <small>{t('overlay.telemetry.gear')}</small>
          <b className="air-big" data-slot="gear">
            {gearText(gear)}
          </b>
        </p>
      </div>
      {show.lapTimes && (
        <div className="air-solid tele-line">
          <LapCells {...readout} />
        </div>
      )}
      {hasGaps(readout) && (
        <div className="air-solid tele-line">
          <GapCells {...readout} />
        </div>
      )}
    </>
  );
}

function Head(readout: Readout) {
  const { car, won, show } = readout;
  const className = useClassWord(LETTERS_BY_NAME)(car.className);
  // Px taken by place, places won or lost, class, tyre and flag. Each condition has to agree with
  // what is drawn below, or the name gets too much or too little room. With all of them and a
  // class word of three letters it is 44 + 34 + 50.5 + 34 + 42 = 204.5, which leaves 127.5 of 332
  // px for the name.
  const beside =
    (isFieldPlace(car.position) ? 44 : 10) +
    (won ? 34 : 0) +
    (className ? 22 + 9.5 * className.length : 0) +
    (show.tyre && car.tyreCompound ? 34 : 0) +
    (flagMarker(car.carFlag) ? 42 : 0);
  const room = 332 - beside;
  // Room and type size must be those given to DriverName below, so that the name is chosen for the
  // space it really gets.
  const nameOf = useNameInRoom(useOverlayThemeId(), useOverlayName('telemetry'), room, 22);
  const { lead, surname } = surnameApart(nameOf(car));
  // The arrow carries the direction, so the number is shown without its sign, and zero shows
  // nothing. The span for the name stays when names are switched off, which keeps its place
  // between the other parts.
  return (
    <div className="air-head tele-id" data-slot="header">
      <i className="tele-rail" />
      <Place car={car} />
      {won !== 0 && (
        <span className="air-num tele-won" data-dir={won > 0 ? 'up' : 'down'}>
          {won > 0 ? '▲' : '▼'} {Math.abs(won)}
        </span>
      )}
      <span className="tele-name">
        {show.name && <DriverName lead={lead} name={surname} room={room} size={22} />}
      </span>
      <NumberPlate carNumber={car.carNumber} />
      <ClassChip name={car.className} letters={LETTERS_BY_NAME} />
      {show.tyre && <TyreChip code={car.tyreCompound} />}
      <FlagMarker car={car} />
    </div>
  );
}
