import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { surnameInField } from '../../core/drivers/names.ts';
import { useNamesakes } from '../../core/drivers/useNamesakes.ts';
import { DriverName } from './DriverName.tsx';
import { NameAmongOthers } from './ListName.tsx';
import { useRoom } from './useRoom.ts';

interface Props {
  /** The list that it stands in. */
  of: string;
  car: Pick<StandingsCar, 'driverName'>;
  /** As the operator wants it: see `useOverlayName`. */
  chosen: string;
  room: number;
  size: number;
  /** See `DriverName`. */
  hasSign?: boolean;
}

/** A car in a list whose names stand in one form and one size: those which the longest needs. */
export function AlikeDriverName({ of, car, chosen, ...place }: Props) {
  const hasNamesake = useNamesakes();
  const driver = car.driverName.trim();
  const isSurname = chosen !== driver && chosen === surnameInField(driver, hasNamesake);
  // Teams, and names with an initial, stay as they were chosen.
  if (!isSurname && chosen !== driver) {
    return <DriverName name={chosen} {...place} list={of} />;
  }
  const name = { name: chosen, hasNamesake: hasNamesake(chosen), isSurname };
  return <NameAmongOthers {...name} {...place} of={of} />;
}

/** The same as a cell of a row: it takes what the others leave. */
export function AlikeDriverCell(name: Omit<Props, 'room'>) {
  const [place, room] = useRoom(0);
  return (
    <span ref={place} className="air-rest">
      {room > 0 && <AlikeDriverName {...name} room={room} />}
    </span>
  );
}
