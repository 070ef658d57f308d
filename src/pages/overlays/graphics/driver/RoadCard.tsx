/*
 * Draws the driver's card as a row of signs with a second row for the figures, if there are any.
 * The px for the name are worked out first, from the parts beside it and the scale of the number,
 * and both the name and the team are fitted into them. The class colour is looked up in the
 * session's theme before the car's own is used.
 */
import { motion } from 'motion/react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import {
  CardCar,
  CardCountry,
  CardPlace,
  CardPlate,
  StatCells,
  useCardName,
  useCardStats,
  useNumberScale,
} from './cardPieces.tsx';
import { cardRoom } from './cardRoom.ts';

/** Signs beside each other: place, number, name, and the figures below. */
export function RoadCard({ car }: { car: StandingsCar }) {
  const classStyle = useClassStyle();
  const colour = useRoadClassColour(car);
  const team = car.team?.trim();
  // The plate already shows the number.
  const stats = useCardStats(car).filter(({ key }) => key !== 'num');
  const showCar = useSceneValue(({ driverCard }) => driverCard.showCar);
  const numberScale = useNumberScale();
  // At scale 1, with a tyre and the car, the name gets 900 - 450 - 46 - 98 = 306 px. A number at
  // 150 % widens the plate by 70 and leaves 236.
  const { name: room } = cardRoom(
    {
      place: true,
      plate: true,
      flag: true,
      tyre: car.tyreCompound,
      car: showCar,
    },
    numberScale,
  );
  // `shown` is what gets drawn, while the whole `name` is compared with the team, so that a team
  // of the same name isn't written twice.
  const { name, shown } = useCardName(car, room, 44);
  return (
    <motion.div
      className="driver-road"
      style={{ ...classStyle(colour), '--num-scale': numberScale } as Record<string, string | number>}
      data-race-flag={useRaceFlag()}
      data-slot="card"
      {...useEntrance('fromBelow')}
    >
      <CardCar car={car} />
      <div className="driver-signs">
        <div className="driver-road-row">
          <CardPlace car={car} />
          <CardPlate car={car} hasArt />
          <div className="air-solid driver-who">
            <div className="driver-name">
              <DriverName name={shown} room={room} size={44} />
              <CardCountry country={car.country} />
              <TyreChip code={car.tyreCompound} />
            </div>
            <div className="driver-team">
              <ClassChip name={car.className} />
              {team && team !== name && <FittedText text={team} room={room} size={23} slot="teamName" />}
            </div>
          </div>
        </div>
        {stats.length > 0 && (
          <div className="driver-road-row">
            <StatCells stats={stats} />
          </div>
        )}
      </div>
    </motion.div>
  );
}

/** The colour that the operator has given the class. */
function useRoadClassColour({ className, classColor }: StandingsCar): string {
  // With `||` an empty colour falls back to the car's own too, not just a missing one.
  return (
    useTopic('session', ({ theme }) => {
      const classes = theme?.teamTable.byClassName;
      // `Object.hasOwn` keeps a class called, say, "constructor" from finding something that each
      // object inherits.
      return classes && Object.hasOwn(classes, className) ? classes[className]?.color : undefined;
    }) || classColor
  );
}
