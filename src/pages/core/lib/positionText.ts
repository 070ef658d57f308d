import { isPlaced } from '../../../common/domain/enums.ts';

type Count = number | null | undefined;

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
