// What a name that is too long for its place does: the theme's own letters give way to the narrow ones of its figures,
// and where those would be small too, the first name to an initial, or to nothing.
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { clamp } from '#common/lib/clamp.ts';
import { splitDriverName } from '#common/race/driverNames.ts';
import { initialDotSurname } from '../../core/drivers/names.ts';
import { letterWidth } from '../../core/theme/letterWidths.ts';

/** Part of the usual type size below which a name is hard to read across a room. */
const LEAST_SIZE = 0.9;
/** A letter of the figures' fonts, in parts of the type size. */
const NARROW_LETTER = 0.38;

/** Whole names get shorter where they would be too small to read. What the operator has chosen to show stays. */
export function useNameInRoom<C extends Pick<StandingsCar, 'driverName'>>(
  themeId: string,
  nameOf: (car: C) => string,
  room: number,
  size = 21,
): (car: C) => string {
  const leastPx = size * LEAST_SIZE * Math.min(NARROW_LETTER, letterOf(themeId));
  return useCallback(
    (car: C) => {
      const name = nameOf(car);
      const isWhole = name === car.driverName.trim();
      return isWhole ? longestThatFits(name, Math.floor(room / leastPx)) : name;
    },
    [nameOf, room, leastPx],
  );
}

export function longestThatFits(name: string, letters: number): string {
  const { last, core } = splitDriverName(name);
  return [name, initialDotSurname(name), last].find(({ length }) => length <= letters) ?? core;
}

/** The letters that have room in the theme's own font at its usual size. Longer names are marked "is-narrow". */
export function ownLetters(themeId: string, room: number, size = 21): number {
  const letter = letterOf(themeId);
  // Wide letters are set smaller, as the themes' sheets have it.
  const usualPx = size * clamp(1.4 - 0.95 * letter, 0.87, 1);
  return Math.floor(room / (usualPx * letter));
}

function letterOf(themeId: string): number {
  return letterWidth(findTheme(themeId)?.font ?? '');
}
