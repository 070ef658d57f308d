import { useCallback } from 'react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { findTheme } from '../../../../common/domain/themes/lookup.ts';
import { initialDotSurname } from '../../../core/lib/names.ts';
import { letterWidth } from '../../../core/theme/letterWidths.ts';

/** Part of the usual type size below which nobody reads a name across a room. */
const LEAST_SIZE = 0.62;

/** Whole names get an initial where they would be too small to read. What the operator has chosen to show stays. */
export function useNameInRoom<C extends Pick<StandingsCar, 'driverName'>>(
  themeId: string,
  nameOf: (car: C) => string,
  room: number,
  size = 21,
): (car: C) => string {
  const leastPx = size * LEAST_SIZE * letterWidth(findTheme(themeId)?.font ?? '');
  return useCallback(
    (car: C) => {
      const name = nameOf(car);
      const isWhole = name === car.driverName.trim();
      return isWhole && room / name.length < leastPx ? initialDotSurname(name) : name;
    },
    [nameOf, room, leastPx],
  );
}
