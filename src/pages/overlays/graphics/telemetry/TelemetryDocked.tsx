/*
 * Draws the instruments of the followed car as a card with a head, a body round the dial and a
 * strip below. useReadout supplies one Readout, which is spread into the small components, so that
 * they agree on the same car and the same moment. The scene's layout decides where the lap and the
 * interval go: into the dial when tall, into the strip when wide. Parts without something to tell
 * return null and leave no empty cell.
 */
import './telemetryDocked.css';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import { formatLapTime } from '#common/lib/timeText.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useFormatLocale, useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { gainText, isFieldPlace } from '../../../logic/race/positionText.ts';
import { firstWord } from '../../../logic/race/statusGapText.ts';
import { fuelBand, fuelLapsLeft, fuelPercent, lapsPerTank } from '../../../logic/tower/fuel.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { NO_CLASS, useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { gearText } from '../../kit/gearText.ts';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { LastLap } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { REDLINE_FRACTION, rpmFraction, rpmText } from '../../kit/rpm.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { intervalText, isBestLap, lapDeltaText } from './readoutTexts.ts';
import { placeSuffix } from './segments.ts';
import { TelemetryDial } from './TelemetryDial.tsx';
import { type Readout, useReadout } from './useReadout.ts';

/**
 * Cells of the fuel gauge in the tall layout, so one cell stands for 5 percent of a tank.
 */
const CELLS = 20;

/** The instruments of the followed car, as a card in the dock of a tower. */
export function TelemetryDocked() {
  const readout = useReadout();
  const layout = useSceneValue(({ ovalPylon }) => ovalPylon.dock.telemetryLayout);
  const classStyle = useClassStyle();
  // This has to stay below the hooks: React needs them called in the same order on each render,
  // also while no car is followed.
  if (!readout) return null;
  const { car, rpm, peakRpm, show } = readout;
  // One fraction feeds both the data-redline mark of the card and the lamps of the dial, so the
  // two can't disagree about the red.
  const fraction = rpmFraction(rpm, peakRpm);
  // Read in the body and again in the strip. Both have to use the same test, or the lap and the
  // interval would show twice or not at all.
  const isTall = layout === 'tall';
  return (
    <section
      className="air-card tdk"
      style={classStyle(car.classColor || NO_CLASS)}
      data-layout={layout}
      data-redline={fraction >= REDLINE_FRACTION ? '1' : undefined}
    >
      <Head {...readout} />
      <div className="air-solid tdk-body" data-livery={show.livery ? undefined : 'off'}>
        {show.livery && <Bay readout={readout} hasTeam={isTall} />}
        {isTall ? (
          <div className="tdk-cockpit">
            <TelemetryDial fraction={fraction} layout="tall">
              <Speed {...readout} />
              <LapCell {...readout} isInDial />
              <IntervalCell {...readout} />
            </TelemetryDial>
            <Gear {...readout} />
            <EngineSpeed {...readout} isStacked />
          </div>
        ) : (
          <>
            <TelemetryDial fraction={fraction} layout="wide">
              <Speed {...readout} />
              <EngineSpeed {...readout} />
            </TelemetryDial>
            <Gear {...readout} />
          </>
        )}
      </div>
      <div className="air-solid tdk-strip">
        {!isTall && (
          <>
            <LapCell {...readout} />
            <IntervalCell {...readout} />
          </>
        )}
        <FuelCell {...readout} isTall={isTall} />
      </div>
      <i className="tdk-rule" />
    </section>
  );
}

/**
 * The place is left out when isFieldPlace refuses it, and the mark for places won when the count
 * is 0. When that mark is drawn, the name gets a room of 170 instead of 204, so the two widths
 * have to follow the same condition.
 */
function Head({ car, won }: Readout) {
  const locale = useFormatLocale();
  const artOf = useNumberArt();
  const { lead, surname } = surnameApart(car.driverName);
  const suffix = placeSuffix(car.position, locale);
  return (
    <header className="air-head tdk-head">
      {isFieldPlace(car.position) && (
        <b className="air-big tdk-place">
          {car.position}
          {/* A full stop stands on the line. */}
          {suffix === '.' ? suffix : <sup>{suffix}</sup>}
        </b>
      )}
      {won !== 0 && (
        <span className="air-num tdk-won" data-dir={won > 0 ? 'up' : 'down'}>
          {gainText(won)}
        </span>
      )}
      <span className="tdk-name">
        {inOwnDirection(
          surname,
          <>
            {lead && <small>{lead}</small>}
            <DriverName name={surname.toUpperCase()} room={won ? 170 : 204} size={23} />
          </>,
        )}
      </span>
      <NumberPlate carNumber={car.carNumber} art={artOf(car)} />
    </header>
  );
}

/**
 * The picture is drawn only when there is one and it isn't BLANK_IMAGE; the maker's logo is drawn
 * either way, with the make read from the car's path as its fallback. The team's name is asked for
 * in the tall layout only.
 */
function Bay({ readout: { car }, hasTeam }: { readout: Readout; hasTeam: boolean }) {
  const source = useSceneValue((config) => carAssetUrl(config, car));
  const image = useStableCarImage(source, carImageKey(car));
  // Trimmed, so that a name of nothing but spaces counts as no team and leaves no empty label.
  const team = car.team?.trim();
  return (
    <div className="air-livery is-wall tdk-bay">
      {image && image !== BLANK_IMAGE && <img className="tdk-car" src={image} alt="" draggable={false} />}
      {hasTeam && team && <span className="tdk-team">{team}</span>}
      <CarMfrLogo
        carId={car.carId}
        fallback={carMakeFromPath(car.carPath)}
        imgClass="tdk-mfr-logo"
        textClass="tdk-mfr-text"
      />
    </div>
  );
}

/**
 * A standing car has a null speed, which reads as "-". The unit then comes from the scene's units,
 * so the label stays while the car stands still.
 */
function Speed({ speed }: Readout) {
  const t = useTranslate();
  const isImperial = useSceneValue(({ units }) => units === 'imperial');
  return (
    <>
      <small>{speed?.unit ?? (isImperial ? 'mph' : t('units.kph'))}</small>
      <b className="air-big tdk-speed">{speed?.value ?? '-'}</b>
    </>
  );
}

function EngineSpeed({ rpm, isStacked = false }: Readout & { isStacked?: boolean }) {
  const t = useTranslate();
  // useFormatLocale is a hook, so the value is worked out before the branch on isStacked and not
  // inside it.
  const value = rpmText(rpm, useFormatLocale());
  const unit = t('overlay.units.rpm');
  // The wide layout puts figure and unit on one line within the dial; stacked, they stand beside
  // the tall one with the unit on top.
  if (!isStacked) {
    return (
      <small className="tdk-rpm">
        {value} {unit}
      </small>
    );
  }
  return (
    <p className="tdk-flank">
      <small>{unit}</small>
      <b className="air-big">{value}</b>
    </p>
  );
}

function Gear({ gear }: Readout) {
  const t = useTranslate();
  return (
    <p className="tdk-flank tdk-gear">
      <small>{t('overlay.telemetryDock.gear')}</small>
      <b className="air-big">{gearText(gear)}</b>
    </p>
  );
}

/** In the dial there is no room for both words. */
function LapCell({ car, deltaSec, decimals, show, isInDial = false }: Readout & { isInDial?: boolean }) {
  const t = useTranslate();
  // A last lap of 0 counts as missing, just as null does. The return comes after useTranslate,
  // which has to run on each render.
  if (!show.lapTimes || !car.lastLapTimeSec) return null;
  // deltaSec is null while the last or the best lap is missing, and that must not count as a best
  // lap: null <= 0 is true in JavaScript.
  const isBest = deltaSec !== null && isBestLap(deltaSec);
  return (
    <p className="tdk-cell">
      {!(isInDial && deltaSec !== null) && <small>{t('overlay.telemetry.last')}</small>}
      <b className="air-big">
        <LastLap car={car}>{formatLapTime(car.lastLapTimeSec, decimals)}</LastLap>
      </b>
      <i data-best={isBest ? '' : undefined}>{lapDeltaText(deltaSec, t('overlay.telemetry.best'))}</i>
    </p>
  );
}

function IntervalCell(readout: Readout) {
  const { car, gaps, isRace, show } = readout;
  const t = useTranslate();
  // An interval makes sense only in a race, for a car with a place in the field that is still
  // running; otherwise the whole cell is dropped, label included.
  if (!show.gaps || !isRace || !isFieldPlace(car.position) || gaps.notRunning) return null;
  // Nobody is ahead of the first car, so a word from firstWord takes the place of the interval.
  const text = car.position === 1 ? firstWord(t, car) : intervalText(readout);
  return (
    <p className="tdk-cell">
      <small>{t('overlay.telemetry.int')}</small>
      <b className="air-big">{text}</b>
    </p>
  );
}

/** Simulators don't tell the fuel of other cars: it is reckoned from the laps since the stop. */
function FuelCell({ car, isRace, isTall }: Readout & { isTall: boolean }) {
  const t = useTranslate();
  const language = useLanguage();
  // Compared by content, so that a new but equal plan object doesn't cause another render.
  const plan = useSceneValue(({ strategy }) => strategy.fuel, equal);
  const trackId = useTopic('session', (session) => session.trackId);
  // The laps a tank lasts depend on the plan and the track. Outside a race there is no such figure
  // here, and null is passed on instead.
  const tank = isRace ? lapsPerTank(plan, trackId) : null;
  const percent = fuelPercent(car.stintLap, tank);
  // Without a percentage there is no gauge at all, rather than an empty one that would look like
  // an empty tank.
  if (percent === null) return null;
  const lapsLeft = fuelLapsLeft(car.stintLap, tank);
  // Rounded to the nearest cell: with 2 of 30 laps left, 6.7 percent gives 1.33 and lights one
  // cell. Below 2.5 percent none is lit.
  const lit = Math.round((percent / 100) * CELLS);
  return (
    <div className="tdk-fuel" data-band={fuelBand(percent, plan)}>
      <small>{t('overlay.pylonPopout.fuel')}</small>
      <span className="tdk-tank">
        {t('overlay.telemetryDock.empty')}
        {isTall ? (
          <span className="tdk-cells">
            {Array.from({ length: CELLS }, (_, index) => (
              <i key={index} data-on={index < lit ? '' : undefined} />
            ))}
          </span>
        ) : (
          <i className="tdk-bar" style={{ '--v': percent / 100 } as CSSProperties} />
        )}
        {t('overlay.telemetryDock.full')}
      </span>
      {lapsLeft !== null && (
        <b className="tdk-left">
          {pluralText(language, lapsLeft, {
            one: 'overlay.telemetryDock.lapLeft',
            other: 'overlay.telemetryDock.lapsLeft',
          })}
        </b>
      )}
    </div>
  );
}
