/*
 * Draws one card for both a fastest lap and a fastest sector: a head with title, sector and class,
 * and below it number, driver and time. What differs between the two comes in through the props;
 * the look of the class, the entrance and the race flag come from hooks. The card lives in an
 * `AnimatePresence`, so a new `cardKey` lets the old card leave before the next comes in.
 */
import './popups.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverCell } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';

interface Props {
  /**
   * Picks the name setting of the overlay and also ends up in the class name, as
   * "is-fastest-sector", so styles can tell the two apart.
   */
  overlayKey: 'fastest-lap' | 'fastest-sector';
  /** Another one brings a new card in. */
  cardKey: string;
  title: string;
  /** "S2". */
  sector?: string;
  /**
   * Null takes the card off; `AnimatePresence` keeps the last one drawn until its exit is over.
   */
  card:
    | (Pick<StandingsCar, 'carNumber' | 'className' | 'classColor' | 'driverName' | 'team'> & {
        /**
         * In seconds; the scene's setting for decimals decides how many are written.
         */
        timeSec: number;
      })
    | null;
}

const NAME_TYPE = 29;

/** Who has just been faster than all others of his class, and how fast. */
export function MomentCard({ overlayKey, cardKey, title, sector, card }: Props) {
  const nameOf = useOverlayName(overlayKey);
  const decimals = useSceneValue(lapTimeDecimals);
  const classStyle = useClassStyle();
  const entrance = useEntrance('moment');
  const raceFlag = useRaceFlag();
  // `--accent` is set after the class style is spread, so the plain class colour wins over an
  // accent from there.
  return (
    <AnimatePresence mode="wait">
      {card && (
        <motion.div
          key={cardKey}
          className={`air-card moment-card is-${overlayKey}`}
          style={{ ...classStyle(card.classColor), '--accent': card.classColor } as CSSProperties}
          data-race-flag={raceFlag}
          data-slot="card"
          {...entrance}
        >
          <div className="air-head moment-head" data-slot="header">
            <i className="moment-gem" />
            <b className="air-say" data-slot="headerTitle">
              {title}
            </b>
            {sector && (
              <b className="air-say moment-sector" data-slot="sectorCell">
                {sector}
              </b>
            )}
            <ClassChip name={card.className} />
          </div>
          <div className="air-solid moment-body">
            <NumberPlate carNumber={card.carNumber} />
            <DriverCell car={card} chosen={nameOf(card)} size={NAME_TYPE} />
            <b className="air-big" data-slot="lapTime">
              {formatLapTime(card.timeSec, decimals)}
            </b>
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}
