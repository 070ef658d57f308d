/*
 * Draws the strap that names the driver in a camera picture: place, number plate, name and, if
 * wanted, the team. The place comes from useShownPlace rather than straight from the car, and each
 * plate can be missing. The plates are sized from the strap's height, and what they leave of the
 * width goes to DriverName as the room for the name.
 */
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useShownPlace } from '../../../logic/tower/shownPlaces.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { Digits } from '../../kit/NumberPlate.tsx';

interface Props {
  car: StandingsCar;
  name: string;
  showPosition: boolean;
  showNumber: boolean;
  showTeam: boolean;
  /** Begins the style classes: "dcc" on the card, "dcw" on the wall. */
  className?: 'dcc' | 'dcw';
  /** Px that the strap is wide and high. */
  width: number;
  height: number;
}

/** Who is in the picture. */
export function Strap({
  car,
  name,
  showPosition,
  showNumber,
  showTeam,
  className: prefix = 'dcc',
  width,
  height,
}: Props) {
  const classStyle = useClassStyle();
  const place = useShownPlace()(car);
  const position = showPosition && isPlaced(place) ? place : null;
  const team = showTeam ? car.team?.trim() : '';
  // Counted in strap heights, with the same 1.3 and 1.85 that size the two plates below; change
  // them together. At 400 by 40 px with both plates, 3.15 heights and another half go, so the name
  // gets 400 - 40 * 3.65 = 254 px.
  const plates = (position === null ? 0 : 1.3) + (showNumber && car.carNumber ? 1.85 : 0);
  const room = width - height * (plates + 0.5);
  return (
    <div className={`cam-strap air-solid ${prefix}-strap`} style={{ ...classStyle(car.classColor), height }}>
      {position !== null && (
        <span className={`cam-pos air-head ${prefix}-pos`} style={{ width: Math.round(height * 1.3) }}>
          <small className={`${prefix}-pos-p`}>P</small>
          {position}
        </span>
      )}
      {showNumber && car.carNumber && (
        <span className={`air-plate cam-num ${prefix}-num`} style={{ width: Math.round(height * 1.85) }}>
          <Digits text={car.carNumber} sign="#" />
        </span>
      )}
      <span className={`cam-id ${prefix}-id`}>
        <DriverName
          className={`${prefix}-name`}
          name={name}
          room={room}
          size={Math.round(height * (team ? 0.48 : 0.54))}
        />
        {team && <span className={`air-note cam-team ${prefix}-team`}>{team}</span>}
      </span>
    </div>
  );
}
