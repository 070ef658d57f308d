/*
 * Draws the card of one driver as leaning planes: position, car picture and number on one side,
 * name and figures on the other. The caller hands in the figures ready-made as stats; bladeLap
 * picks a best or last lap among them for the large rung, and the others follow below it. The
 * number of rungs, the lap and the picture decide the heights that bladePlanes returns, so
 * whatever adds a rung has to be counted there too. The picture takes part only once it has
 * loaded.
 */
import './blade.css';
import { type CSSProperties, type ReactNode, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { splitDriverName } from '#common/race/driverNames.ts';
import { BLANK_IMAGE } from '../../../../core/cars/carImage.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { addTexts } from '../../../../core/texts/translate.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { fieldPlaceText } from '../../../../logic/race/positionText.ts';
import { useShownPlace } from '../../../../logic/tower/shownPlaces.ts';
import { ClassChip } from '../../../kit/ClassChip.tsx';
import { FittedText } from '../../../kit/FittedText.tsx';
import { LastLap } from '../../../kit/LastLap.tsx';
import { lettersWide } from '../../../kit/lettersWide.ts';
import { LETTERS_BY_NAME, useClassWord } from '../../../kit/useClassWord.ts';
import { isOpenWheelOut } from '../../tower/openWheelTiming.ts';
import { bladeClassColour, bladeTextColour } from './bladeColours.ts';
import { bladeLap } from './bladeLap.ts';
import { bladePlanes } from './bladePlanes.ts';
import texts from './texts.en.json' with { type: 'json' };

// Runs on import, so the texts are there before the first card renders.
addTexts(texts);

export interface BladeStat {
  /** "best" and "last" may take the large rung; "num" stands on the plate already. */
  key: string;
  node: ReactNode;
  cls?: string;
}

interface Props {
  car: StandingsCar;
  /** For a driver without a name of their own. */
  name: string;
  team?: string | null;
  classColor: string;
  carImage?: string | null;
  carScale?: number;
  onCarImageError?: () => void;
  stats: readonly BladeStat[];
  /** Whose laps the best one is compared with. */
  fieldCars: readonly StandingsCar[];
  /** Thousandths decide a qualifying. */
  isQual?: boolean;
  /**
   * Counts only without isQual, which sets three decimals.
   */
  timeDecimals?: number;
  /**
   * Set to false, it keeps the pit rung off even for a car on pit road.
   */
  pitLive?: boolean;
}

/** Up to here the first name fits above. */
const SHORT_NAME = 10;
/** For class and team, what the class takes, and each letter of it. */
const META_PX = 330;
const CHIP_PX = 23;
const CHIP_LETTER_PX = 9;
/** A time of so many characters is set smaller. */
const LONG_TIME = 9;

/** A driver as a rake of planes: position, car and number beside what there is to say. */
export function BladeCard({
  car,
  name,
  team,
  classColor,
  carImage = null,
  carScale = 1,
  onCarImageError,
  stats,
  fieldCars,
  isQual = false,
  timeDecimals = 1,
  pitLive = true,
}: Props) {
  const t = useTranslate();
  // Outside a race there is no phase, and the topic may have nothing yet; isOpenWheelOut gets null
  // for both.
  const phase = useTopic('session', (session) => (session.sessionKind === 'race' ? session.racePhase : null));
  const place = useShownPlace()(car);
  // Holds the address of the picture that has loaded, not just a yes or no: when carImage changes,
  // the comparison below fails by itself until the new one is there.
  const [loaded, setLoaded] = useState<string | null>(null);
  const isOut = isOpenWheelOut(car, phase ?? null);
  const isInPits = car.onPitRoad && !isOut && pitLive;
  // Only the keys of the stats matter here, as the large rung formats the lap itself and doesn't
  // use the node passed in.
  const lap = bladeLap(
    car,
    stats.map(({ key }) => key),
    fieldCars,
  );
  const time = lap && formatLapTime(lap.sec, isQual ? 3 : timeDecimals);
  // The lap that went to the large rung is taken out, as it would otherwise appear twice.
  const rungs = stats.filter(({ key }) => key !== lap?.stat && key !== 'num');
  const hasCar = carImage !== null && carImage !== BLANK_IMAGE && loaded === carImage;
  // The pit rung isn't among the stats and so is added here. Two rungs and a lap make a card of
  // 273 without a picture; four rungs with lap and picture make 375, with 150 for the car.
  const planes = bladePlanes(rungs.length + Number(isInPits), { hasTime: lap !== null, hasCar });
  const { first, last } = nameParts(car.driverName, name);
  const number = car.carNumber.trim() || '--';
  // The chip and the width reckoned for it have to use the same letters, or the team's room
  // wouldn't match what is drawn.
  const classLetters = team ? LETTERS_BY_NAME : undefined;
  const classWord = useClassWord(classLetters)(car.className);
  // The team gets what the class leaves: a word of four letters takes 23 + 4 × 9 = 59, so 330 - 59
  // = 271 remain. Without a class word it has all 330.
  const teamRoom = META_PX - (classWord ? CHIP_PX + CHIP_LETTER_PX * classWord.length : 0);

  // The hidden image does the loading, as the visible one isn't drawn before that has finished;
  // its key makes a new element for each address. The rungs' --rk-i starts at 1 where a lap stands
  // above them.
  return (
    <article
      className="bc rk"
      data-shape="rake"
      data-out={isOut ? '1' : undefined}
      data-slot="card"
      style={
        {
          '--rk-card-h': `${planes.card}px`,
          '--rk-cls': bladeClassColour(classColor),
          '--cls': classColor,
          '--cls-ink': bladeTextColour(classColor),
        } as CSSProperties
      }
    >
      {carImage && (
        <img
          key={carImage}
          src={carImage}
          alt=""
          hidden
          onLoad={() => setLoaded(carImage)}
          onError={onCarImageError}
        />
      )}
      <div className="rk-side">
        <Plane
          className={place === 1 ? 'rk-pos air-point' : 'rk-pos air-head'}
          slot="position"
          state={place === 1 ? 'leader' : undefined}
        >
          <small className="air-note">{t('overlay.driverCard.pos')}</small>
          <b className="air-big">{fieldPlaceText(place)}</b>
        </Plane>
        {planes.car > 0 && carImage && (
          <Plane className="rk-car air-livery is-wall" style={{ height: planes.car }}>
            <img src={carImage} alt="" data-slot="carImage" style={{ transform: `scale(${carScale})` }} />
          </Plane>
        )}
        <Plane className="rk-num" slot="carNumber">
          <b data-len={Math.min(3, Math.max(1, number.length))}>{number}</b>
        </Plane>
      </div>
      <div className="rk-rungs">
        <Plane className="rk-id air-solid" slot="header">
          {first && last.length <= SHORT_NAME && <small className="air-note">{first}</small>}
          <b
            className="air-name"
            data-slot="driverName"
            style={
              {
                '--len': lettersWide(last.toUpperCase()),
                '--room': 330,
                '--size': 39,
                '--caps': 1,
              } as CSSProperties
            }
          >
            {last.toUpperCase()}
          </b>
          <span className="rk-meta">
            <ClassChip name={car.className} letters={classLetters} />
            {team && <FittedText text={team} room={teamRoom} slot="teamName" />}
          </span>
        </Plane>
        {lap && time && (
          <Plane className="rk-rung rk-time air-head" slot="statCell" state={lap.state}>
            <small className="air-note" data-slot="statLabel">
              {t(lap.stat === 'best' ? 'overlay.leaderboard.best' : 'overlay.leaderboard.last')}
            </small>
            <b
              className="air-big"
              data-slot="statValue"
              data-long={time.length >= LONG_TIME ? '' : undefined}
            >
              {lap.stat === 'last' ? <LastLap car={car}>{time}</LastLap> : time}
            </b>
          </Plane>
        )}
        {rungs.map(({ key, node, cls }, index) => (
          <Plane
            key={key}
            className={['rk-rung air-solid', cls].filter(Boolean).join(' ')}
            slot="statCell"
            style={{ '--rk-i': index + Number(lap !== null) } as CSSProperties}
          >
            {node}
          </Plane>
        ))}
        {isInPits && (
          <Plane className="rk-rung rk-pit air-head">
            <b className="air-say">{t('overlay.driverCard.pitRoad')}</b>
          </Plane>
        )}
      </div>
    </article>
  );
}

interface PlaneProps {
  className: string;
  slot?: string;
  state?: string;
  style?: CSSProperties;
  children: ReactNode;
}

/** Leans; what stands on it doesn't. */
function Plane({ className, slot, state, style, children }: PlaneProps) {
  // Two elements, so that the outer one can lean and the inner one can undo it for the content.
  return (
    <div className={`rk-plane ${className}`} data-slot={slot} data-state={state} style={style}>
      <div>{children}</div>
    </div>
  );
}

function nameParts(driverName: string, fallback: string): { first: string; last: string } {
  const { first, last } = splitDriverName(driverName);
  // Where the split yields no last name the whole name is shown, and a blank one gives way to the
  // fallback.
  return { first, last: last || driverName.trim() || fallback };
}
