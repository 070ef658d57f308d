/*
 * Puts together a driver card whose layout depends on whether the driver's camera is really
 * sending. ZebCamWindow reports that back through state, and the card then gives up the drawing of
 * the car and narrows the room for the name. Name, team and statistics come from the pieces shared
 * with other driver cards, and the settings from the scene.
 */
import './lookTexts.ts';
import './zebCard.css';
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { isTeamName } from '../../../core/drivers/names.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Digits } from '../../kit/NumberPlate.tsx';
import { ZebCamWindow } from '../../kit/ZebCamWindow.tsx';
import {
  CardCar,
  CardCountry,
  CardPlace,
  StatCells,
  useCardName,
  useCardStats,
} from '../driver/cardPieces.tsx';
import { cardRoom } from '../driver/cardRoom.ts';
import { useWipe } from './useWipe.ts';

const CAM_HEIGHT_PX = 152;
const CAM_RATIO = 16 / 9;
/**
 * The name never gets less than this, however large the camera is set.
 */
const LEAST_NAME_PX = 220;

/** A framed card of chrome chips; the driver's own camera stands beside it. */
export function ZebCard({ car }: { car: StandingsCar }) {
  // Compared by content, so a new but identical settings object changes nothing.
  const settings = useSceneValue(({ driverCard }) => driverCard, equal);
  // False until the window reports a picture, so a camera that is merely allowed takes no room.
  const [isCamLive, setCamLive] = useState(false);
  const stats = useCardStats(car).filter(({ key }) => key !== 'num');
  // Both are needed: when the setting is switched off the window is unmounted, and the last report
  // may still say live.
  const hasCam = settings.showCam && isCamLive;
  // At 100 percent this is 152 × 16 / 9, about 270 px; at 50 percent about 135.
  const camPx = hasCam ? (CAM_HEIGHT_PX * CAM_RATIO * settings.camSizePct) / 100 : 0;
  // Car and camera exclude each other, so the car asks for room only while no camera is live.
  const room = cardRoom({ plate: true, flag: true, car: settings.showCar && !hasCam });
  // With a room.name of 450 and a camera at 100 percent, about 180 px would be left, and the name
  // gets 220.
  const nameRoom = Math.max(LEAST_NAME_PX, room.name - camPx);
  const { name } = useCardName(car, nameRoom, 42);
  const team = car.team?.trim();
  // The name on the card can be that of a team, which has no surname to set apart and stays whole.
  // The team line below is left out when it would repeat that name.
  const { lead, surname } = isTeamName(name, car) ? { lead: '', surname: name } : surnameApart(name);
  // useClassStyle and useWipe are hooks called inside the markup, so no early return may be put
  // above this one.
  return (
    <motion.div
      className="zeb-dc"
      style={useClassStyle()(car.classColor) as Record<string, string>}
      {...useWipe('zeb')}
    >
      {settings.showCam && (
        <ZebCamWindow
          custId={car.custId}
          baseHeightPx={CAM_HEIGHT_PX}
          sizePct={settings.camSizePct}
          onLiveChange={setCamLive}
        />
      )}
      <div
        className="air-card driver-card"
        data-leader={car.classPosition === 1 ? '' : undefined}
        data-slot="card"
      >
        <div className="driver-side">
          <CardPlace car={car} />
          <div className="driver-plate">
            <b className="air-plate" data-slot="carNumber">
              <small>#</small>
              <Digits text={car.carNumber} />
            </b>
          </div>
        </div>
        <div className="driver-main">
          <div className="air-solid driver-id">
            <div className="driver-who">
              {lead && <span className="driver-lead">{lead}</span>}
              <DriverName name={surname} room={nameRoom} size={34} />
              <div className="driver-team">
                <CardCountry country={car.country} />
                {team && team !== name && (
                  <FittedText text={team} room={nameRoom - 120} size={18} slot="teamName" />
                )}
                <ClassChip name={car.className} />
              </div>
            </div>
          </div>
          {stats.length > 0 && (
            <div className="air-head driver-data">
              <div className="air-cells driver-cells">
                <StatCells stats={stats} />
              </div>
            </div>
          )}
        </div>
        {room.hasCar && !hasCam && (
          <div className="air-solid driver-end">
            <CardCar car={car} />
          </div>
        )}
        <i className="zeb-dc-sheen" />
      </div>
    </motion.div>
  );
}
