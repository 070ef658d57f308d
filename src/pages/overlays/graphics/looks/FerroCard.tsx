/*
 * Builds the driver card from the car it is given, the whole field and the operator's settings.
 * The portrait is chosen first, because its width decides the room for the name; then the session
 * decides whether a place or the car number leads. The strip below shows lap times until the race
 * is under way, and after that gaps to the neighbours, laps and stops. The camera frame reports
 * back whether it is online, and that state can change the portrait and with it the room for the
 * name.
 */
import './lookTexts.ts';
import './ferroCard.css';
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import { type CSSProperties, useState } from 'react';
import { countryAlpha3 } from '#common/domain/countries.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isBeforeStart, isHome, isNotRunning } from '#common/race/raceStates.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { isTeamName } from '../../../core/drivers/names.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { splitFerroName } from '../../../logic/ferro/splitFerroName.ts';
import { carInterval } from '../../../logic/race/gapText.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { isFieldPlace } from '../../../logic/race/positionText.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { usePlacesInClass, useShownPlace } from '../../../logic/tower/shownPlaces.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { LastLap } from '../../kit/LastLap.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { useCardCarImage, useCardName, useCardTimeDecimals } from '../driver/cardPieces.tsx';
import type { DriverCardLookProps } from '../driver/driverCardLooks.ts';
import { classNeighbours, type Neighbour } from './classNeighbours.ts';
import { useWipe } from './useWipe.ts';

/**
 * One shared list, so field stays the same object from render to render while there are no
 * standings.
 */
const noCars: readonly StandingsCar[] = [];
/** Of the card without a portrait, and what that takes, px. */
const NAME_PX = 560;
/**
 * Widths at a signalPhotoPct of 100; the setting scales them.
 */
const PORTRAIT_PX = { photo: 122, cam: 270, car: 240, none: 0 } as const;

/** Place, name and portrait; in a race below them what the fight with the neighbours is like. */
export function FerroCard({ car, history }: DriverCardLookProps) {
  const t = useTranslate();
  const settings = useSceneValue(({ driverCard }) => driverCard, equal);
  const field = useTopic('standings', ({ cars }) => cars) ?? noCars;
  const withOwnLaps = useOwnLaps();
  const session = useTopic('session', ({ sessionKind: kind, racePhase: phase }) => ({ kind, phase }), equal);
  // Set by DriverCamFrame below. The frame is therefore mounted whenever showCam is on, even while
  // another portrait shows: if it waited for the camera to be online, nothing would ever report
  // that it is.
  const [isOnline, setOnline] = useState(false);
  const profile = profileOf(useDriverProfiles(), car.custId);
  // The hook runs in any case, and gets null in place of an address when photos are switched off.
  const photo = useFirstPicture([settings.showPhoto ? headshotUrl(car.custId, profile?.photoHash) : null]);
  const carImage = useFirstPicture([useCardCarImage(car)]);
  // A live camera wins over everything. The car is taken only if the setting asks for it and its
  // picture can be had; otherwise the photo follows, even with signalPicture on 'car'.
  const portrait =
    settings.showCam && isOnline
      ? 'cam'
      : settings.signalPicture === 'car' && carImage
        ? 'car'
        : photo
          ? 'photo'
          : 'none';
  const scale = settings.signalPhotoPct / 100;

  const isRace = session?.kind === 'race';
  // On the grid there is neither a gap nor a stop to tell of.
  const isUnderWay = isRace && !isBeforeStart(session.kind, session.phase);
  const inClass = usePlacesInClass();
  const place = useShownPlace()(car);
  // Outside a race a place means something only after a timed lap; a best lap of null or 0 doesn't
  // count. Without a place the car number moves into the head and is left out beside the name.
  const hasPlace = isFieldPlace(place) && (isRace || (car.bestLapTimeSec ?? 0) > 0);
  // Above 0 is places gained, below 0 places lost. A car that placesGained doesn't list gets 0,
  // which draws no arrow.
  const gain =
    isRace && hasPlace ? (placesGained(field, 'race', session.phase, inClass).get(car.carIdx) ?? 0) : 0;
  // isHome is asked before isNotRunning, so a car that has finished keeps its word even if it no
  // longer runs. Null leaves the word out for a car that stopped without finishing; the grid and
  // the other sessions get 'current'.
  const kicker = isUnderWay
    ? isHome(car)
      ? 'finished'
      : isNotRunning(car, false)
        ? null
        : 'running'
    : 'current';
  // With the camera at 80 percent the portrait takes 270 × 0.8 = 216 px and leaves 560 − 216 = 344
  // px for the name.
  const room = NAME_PX - PORTRAIT_PX[portrait] * scale;
  const { name, shown } = useCardName(car, room, 44);
  const team = car.team?.trim();
  // A team's name is passed on whole; a driver's goes in the form that useCardName found for the
  // room.
  const { lead, surname } = splitFerroName(isTeamName(name, car) ? name : shown, car);
  // The class chip is drawn only when some car of the field is in another class, so an empty field
  // has none.
  const hasClasses = field.some(({ classId }) => classId !== car.classId);
  const country = countryAlpha3(car.country);
  // The strip gets this car's entry from the standings, and the car of the props only where the
  // field lacks it. It is told isUnderWay, not isRace, so on the grid of a race it still shows lap
  // times as in practice.
  return (
    <motion.div
      className="air-card fe-dc"
      style={useClassStyle()(car.classColor) as Record<string, string>}
      data-slot="card"
      {...useWipe('ferro')}
    >
      <div className="air-head fe-dc-place">
        {hasPlace ? (
          <>
            {kicker && <span className="air-note">{t(`overlay.driverCard.ferro.${kicker}`)}</span>}
            <b className="air-big" data-digits={String(place).length} data-slot="position">
              P{place}
            </b>
            {gain !== 0 && (
              <span className="fe-dc-gain" data-tone={gain > 0 ? 'gain' : 'loss'}>
                {gain > 0 ? '▲' : '▼'} {Math.abs(gain)}
              </span>
            )}
          </>
        ) : (
          <b className="air-big" data-digits={car.carNumber.length} data-slot="carNumber">
            {car.carNumber}
          </b>
        )}
      </div>
      <div className="fe-dc-main">
        <div className="air-solid fe-dc-name">
          {hasClasses && <i className="fe-dc-class" data-slot="classChip" />}
          <div>
            <span className="fe-dc-lead">
              {lead && <b>{lead}</b>}
              {country && <small>{country}</small>}
              {team && team !== name && <FittedText text={team} room={room / 2} size={18} slot="teamName" />}
            </span>
            <DriverName name={surname} room={room} size={44} />
          </div>
          {hasPlace && (
            <b className="air-big fe-dc-number" data-slot="carNumber">
              #{car.carNumber}
            </b>
          )}
        </div>
        <FerroStrip
          car={withOwnLaps(carByIdx(field, car.carIdx) ?? car)}
          field={field}
          history={history}
          isRace={isUnderWay}
        />
      </div>
      <div
        className={portrait === 'car' ? 'air-livery is-wall fe-dc-portrait' : 'air-solid fe-dc-portrait'}
        data-kind={portrait}
        style={{ '--portrait': `${PORTRAIT_PX[portrait] * scale}px` } as CSSProperties}
      >
        {portrait === 'photo' && <Picture sources={[photo]} data-slot="headshot" />}
        {portrait === 'car' && <Picture sources={[carImage]} data-slot="carImage" />}
        {settings.showCam && (
          <DriverCamFrame
            className="fe-dc-cam"
            custId={car.custId > 0 ? car.custId : null}
            collapse
            onOnlineChange={setOnline}
          />
        )}
        {portrait === 'cam' && <span className="air-say fe-dc-live">{t('overlay.driverCam.live')}</span>}
      </div>
    </motion.div>
  );
}

interface StripProps extends DriverCardLookProps {
  field: readonly StandingsCar[];
  /**
   * Narrower than isRace in FerroCard: false until the race is under way.
   */
  isRace: boolean;
}

function FerroStrip({ car, field, history, isRace }: StripProps) {
  const t = useTranslate();
  const hasBehind = useSceneValue(({ driverCard }) => driverCard.signalGapBehind);
  const decimals = useSceneValue(gapDecimals);
  const timeDecimals = useCardTimeDecimals();
  const { ahead, behind } = classNeighbours(car, field, history);
  const lapTime = (sec: number) => formatLapTime(sec, timeDecimals);
  // Some simulators write 0 for no lap.
  const best = car.bestLapTimeSec ? (
    <Cell label={t('overlay.stat.best')} value={lapTime(car.bestLapTimeSec)} />
  ) : null;
  const last = car.lastLapTimeSec ? (
    <Cell label={t('overlay.stat.last')} value={<LastLap car={car}>{lapTime(car.lastLapTimeSec)}</LastLap>} />
  ) : null;
  // With neither a best nor a last lap the strip is left out, so that no empty bar stands under
  // the name.
  if (!isRace) {
    if (!best && !last) return null;
    return (
      <div className="air-head air-cells fe-dc-strip">
        {best}
        {last}
      </div>
    );
  }
  // A side without a neighbour gives null and so takes up no cell.
  const gap = (side: 'ahead' | 'behind', neighbour: Neighbour | null) =>
    neighbour && (
      <Cell
        label={t(`overlay.driverCard.ferro.${side}`)}
        value={carInterval(neighbour.chaser, neighbour.gapSec, decimals)}
        mark={<Trend side={side} trend={neighbour.trend} />}
      />
    );
  // Null means there is no count to show; 0 stops is a count and is printed.
  const stops = stopCount(car, false);
  // The gap behind and the best lap share one place. The setting alone decides between them, so
  // with signalGapBehind on the best lap stays away even when no car follows, and there are never
  // more than four cells.
  return (
    <div className="air-head air-cells fe-dc-strip">
      {gap('ahead', ahead)}
      {hasBehind && gap('behind', behind)}
      {last}
      {!hasBehind && best}
      {stops !== null && <Cell label={t('overlay.driverCard.ferro.pitStops')} value={String(stops)} />}
    </div>
  );
}

function Cell({ label, value, mark }: { label: string; value: React.ReactNode; mark?: React.ReactNode }) {
  return (
    <div data-slot="statCell">
      <span className="air-note" data-slot="statLabel">
        {label}
      </span>
      <b className="air-big" data-slot="statValue">
        {value}
        {mark}
      </b>
    </div>
  );
}

/** Seconds a lap that are more than chance. */
const LEAST_TREND = 0.05;

/** Points together while the cars come closer, which is good news only towards the car ahead. */
function Trend({ side, trend }: { side: 'ahead' | 'behind'; trend: number | null }) {
  // A trend of -0.03 draws nothing, one of exactly 0.05 does.
  if (trend === null || Math.abs(trend) < LEAST_TREND) return null;
  const isCloser = trend < 0;
  // A trend of -0.2 means closing in: towards the car ahead that is a gain, from behind a loss. A
  // growing gap turns both round, so +0.2 behind is a gain. The arrow tells only the direction of
  // the gap, the tone whether it is good.
  return (
    <i className="fe-dc-trend" data-tone={isCloser === (side === 'ahead') ? 'gain' : 'loss'}>
      {isCloser ? '▼' : '▲'}
    </i>
  );
}
