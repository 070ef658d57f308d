import { initialDotSurname, lastNameOf } from '../../../core/drivers/names.ts';
import { DriverName } from '../../kit/DriverName.tsx';

interface Props {
  name: string;
  /** Width of its place in px. */
  room: number;
  size?: number;
}

/** Below this share of the type size, letters are as narrow as they get, and only get smaller. */
const LEAST_LETTER = 0.36;

/** Standings hold full names. One that could only be written small gives up its first name. */
export function RowName({ name, room, size = 21 }: Props) {
  return <DriverName name={fittingName(name, room / size)} room={room} size={size} />;
}

/** `room` in type sizes. */
export function fittingName(name: string, room: number): string {
  const forms = [name.trim(), initialDotSurname(name)];
  return forms.find((form) => hasRoomFor(form, room)) ?? (lastNameOf(name) || name);
}

export const hasRoomFor = (name: string, room: number): boolean => name.length * LEAST_LETTER <= room;
