import { formatDriverName } from '#common/race/driverNames.ts';
import { DriverName } from '../../kit/DriverName.tsx';

interface Props {
  name: string;
  /** Width of its place in px. */
  room: number;
  size?: number;
}

/** Below this share of the type size, letters are as narrow as they get, and only get smaller. */
const LEAST_LETTER = 0.36;
const formats = ['fullname', 'shortname', 'surname'] as const;

/** Standings hold full names. One that could only be written small gives up its first name. */
export function RowName({ name, room, size = 21 }: Props) {
  return <DriverName name={fittingName(name, room / size)} room={room} size={size} />;
}

/** `room` in type sizes. */
export function fittingName(name: string, room: number): string {
  const forms = formats.map((format) => formatDriverName(name, format) || name);
  return forms.find((form) => form.length * LEAST_LETTER <= room) ?? forms.at(-1) ?? name;
}
