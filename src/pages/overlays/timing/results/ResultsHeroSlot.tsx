/*
 * Draws one slot of the podium: a bay with the car if the operator wants it, and a plinth with
 * place, name, team and a last line. Most texts arrive ready to show from ResultsCards; the
 * winner's stats are put together here. What sets the first slot apart is its index, not its
 * place, and it shows stats where the others show their gap.
 */
import './cards.css';
import { motion, type Transition } from 'motion/react';
import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultPart } from '#common/domain/scene/results.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';

interface Props {
  car: StandingsCar;
  /** From 0, the winner. */
  index: number;
  /**
   * Digits get a "P" before them; a word such as "DNF" stands as it is.
   */
  place: string;
  name: string;
  /**
   * Null or an empty text leaves the line out.
   */
  team: string | null;
  /**
   * Drawn only in the first slot, and there only when no stat is left.
   */
  lap: ReactNode;
  /**
   * Drawn only in the slots after the first.
   */
  gap: string;
  /** What the winner is called. */
  label: string;
  timeDecimals: number;
}

/** Px for the words beside the place. */
const ROOM = 396;
/**
 * ResultsCards chooses the names with these same values, so a name is picked for the size it is
 * drawn at. The first slot has 48 px more, 444 in all, so a name chosen for 396 has room to spare
 * there.
 */
export const heroPlace = { room: ROOM, size: 38 };

/** One of the first three: the car on its bay, and the driver below it. */
export function ResultsHeroSlot({ car, index, place, name, team, lap, gap, label, timeDecimals }: Props) {
  const showCar = useSceneValue((config) => config.results.showCar);
  const classStyleOf = useClassStyle();
  const scene = useSceneMotion();
  // Index 0 keeps the larger slot and the stats even if its car has no place. The label needs the
  // place "1" as well: a first car that reads "DNF", or "2" behind a hidden one, goes without it.
  const isFirst = index === 0;
  const room = isFirst ? ROOM + 48 : ROOM;
  return (
    <motion.article
      className={isFirst ? 'rc-slot is-first' : 'rc-slot'}
      style={classStyleOf(car.classColor) as Record<string, string>}
      data-slot={isFirst ? 'winnerSlot' : 'slot'}
      initial={motionReduced() ? { opacity: 0 } : { opacity: 0, y: 26 }}
      animate={{ opacity: 1, y: 0 }}
      transition={scene.transition<Transition>({
        duration: 0.45,
        ease: [0.16, 1, 0.3, 1],
        delay: scene.stagger(index * 0.12),
      })}
    >
      {showCar && <ResultsCarBay car={car} />}
      <div className="air-solid rc-plinth" data-slot="plinth">
        <div className={isFirst ? 'air-point rc-place' : 'air-head rc-place'}>
          {isFirst && place === '1' && (
            <FittedText text={label} room={112} size={17} className="air-say" slot="winnerBadge" />
          )}
          <b className="air-big" data-slot="slotPosition">
            {/^\d+$/.test(place) ? (
              <>
                <i>P</i>
                {place}
              </>
            ) : (
              place
            )}
          </b>
        </div>
        <div className="rc-who">
          <DriverName name={name} room={room} size={heroPlace.size} slot="slotName" list="slots" />
          {team && <FittedText text={team} room={room} size={23} className="air-note" slot="slotTeam" />}
          {isFirst ? (
            <WinnerStats car={car} lap={lap} timeDecimals={timeDecimals} />
          ) : (
            <b className="air-big rc-gap" data-slot="slotGap">
              {gap}
            </b>
          )}
        </div>
      </div>
    </motion.article>
  );
}

/** His lap alone when the operator has switched all of them off. */
function WinnerStats({ car, lap, timeDecimals }: Pick<Props, 'car' | 'lap' | 'timeDecimals'>) {
  const t = useTranslate();
  const { show, headings } = useSceneValue((config) => config.results);
  // Each part is a key of both show and headings, because one name looks up the switch and the
  // operator's own heading. A heading that is blank falls back to the translated label. Zero
  // completed laps read "0"; only a missing count gives the dash.
  const all: { part: ResultPart & keyof typeof headings; label: string; value: string }[] = [
    { part: 'statCar', label: t('overlay.stat.car'), value: `#${car.carNumber}` },
    {
      part: 'statBest',
      label: t('overlay.results.bestLap'),
      value: formatLapTime(car.bestLapTimeSec, timeDecimals),
    },
    { part: 'statLaps', label: t('overlay.results.laps'), value: String(car.lapsCompleted ?? '—') },
  ];
  // A part that isn't in the settings stays, as only false removes it. With statCar and statBest
  // off one cell is left; with statLaps off too, the lap takes the place of the whole list.
  const stats = all.filter(({ part }) => show[part] !== false);
  if (stats.length === 0) return <b className="air-big rc-gap">{lap}</b>;
  return (
    <dl className="rc-stats" data-slot="statsRow">
      {stats.map(({ part, label, value }) => (
        <div key={part} data-slot="statCell">
          <dt>
            <FittedText text={headings[part]?.trim() || label} room={100} size={17} className="" />
          </dt>
          <dd className="air-big">{value}</dd>
        </div>
      ))}
    </dl>
  );
}

/** Without a picture the number stands there, large. */
function ResultsCarBay({ car }: { car: StandingsCar }) {
  const src = useSceneValue((config) => carAssetUrl(config, car));
  const image = useStableCarImage(src, carImageKey(car));
  // A GIF as a data URL counts as no picture, just as null does, so the bay shows the number
  // instead of an image that is there but isn't the car.
  const hasPicture = image !== null && !image.startsWith('data:image/gif');
  return (
    <div className="air-livery is-wall rc-bay" data-slot="liveryBay">
      {hasPicture ? (
        <>
          <img src={image} alt="" draggable={false} data-slot="liveryImage" />
          <NumberPlate carNumber={car.carNumber} slot="liveryPlate" />
        </>
      ) : (
        <b className="air-big" data-slot="liveryFallback">
          {car.carNumber}
        </b>
      )}
      <i className="rc-light" data-slot="liveryLed" />
    </div>
  );
}
