import { isPlaced } from '#common/domain/enums.ts';

type Count = number | null | undefined;

/** No field is larger. */
const LAST_PLACE = 65;

/** "7"; "—" for a car without a place. */
export function positionText(position: Count): string {
  return isPlaced(position) ? String(position) : '—';
}

/** "P3". */
export function classPositionText(position: Count): string {
  return isPlaced(position) ? `P${position}` : '—';
}

/** "▲3", "▼2"; `none` for no change. */
export function gainText(net: Count, none = ''): string {
  return net ? `${net > 0 ? '▲' : '▼'}${Math.abs(net)}` : none;
}

/** Whether cards and lists of the field show the number as a place. */
export function isFieldPlace(place: number): boolean {
  return place >= 1 && place <= LAST_PLACE;
}

/** "7"; "-" for a number that no field has. */
export function fieldPlaceText(place: number): string {
  return isFieldPlace(place) ? String(place) : '-';
}
