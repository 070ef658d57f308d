// What a name that is too long for its place does: the theme's own letters give way to the narrow ones of its figures, and
// where those would be small too, the first name to an initial, or to nothing.
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { clamp } from '#common/lib/clamp.ts';
import { splitDriverName } from '#common/race/driverNames.ts';
import { initialDotSurname } from '../../core/drivers/names.ts';
import { letterWidth } from '../../core/theme/letterWidths.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { capitalsWide, lettersWide } from './lettersWide.ts';

/** Part of the usual type size below which a name is hard to read across a room. */
const LEAST_SIZE = 0.9;

/**
 * Whole names get shorter where they would be too small to read. What the operator has chosen to show stays. Signs beside
 * the name take `takenPx` of the room.
 */
export function useNameInRoom<C extends Pick<StandingsCar, 'driverName'>>(
  themeId: string,
  nameOf: (car: C) => string,
  room: number,
  size = 21,
): (car: C, takenPx?: number) => string {
  const capitals = capitalsIn(themeId);
  const leastPx = LEAST_SIZE * size * useLetters(themeId).narrow;
  return useCallback(
    (car: C, takenPx = 0) => {
      const name = nameOf(car);
      const isWhole = name === car.driverName.trim();
      const letters = (room - takenPx) / leastPx / capitals(name);
      return isWhole ? longestThatFits(name, Math.floor(letters)) : name;
    },
    [nameOf, room, leastPx, capitals],
  );
}

/** `--caps` of a name that is entered in capitals. Themes that write all names so have reckoned with it. */
export function capitalsIn(themeId: string): (name: string) => number {
  return findTheme(themeId)?.capitals === undefined ? capitalsWide : alike;
}

const alike = () => 1;

export function longestThatFits(name: string, letters: number): string {
  const { last, core } = splitDriverName(name);
  return [name, initialDotSurname(name), last].find((text) => lettersWide(text) <= letters) ?? core;
}

/** How many letters have room in the font of names at its usual size. Longer names are marked "is-narrow". */
export function useOwnLetters(themeId: string, size = 21): (room: number) => number {
  const px = size * useLetters(themeId).own;
  return useCallback((room: number) => Math.floor(room / px), [px]);
}

/**
 * Width of a letter at the usual size, in parts of the type size: in the font of names, and in the one that takes over. A
 * font that the operator has chosen never gives way: a column of names would stand in two.
 */
function useLetters(themeId: string): { own: number; narrow: number } {
  const { theme: onAir } = useTheme();
  const chosenFont = onAir.fontOverride ? onAir.fontId : null;
  const theme = findTheme(themeId);
  const font = chosenFont ?? theme?.font ?? '';
  const inFont = (id: string) => usualSize(letterWidth(id)) * letterWidth(id) * (theme?.capitals ?? 1);
  return { own: inFont(font), narrow: inFont(chosenFont ?? theme?.figures ?? font) };
}

/** Wide letters are set smaller, as the themes' sheets have it. */
const usualSize = (letter: number) => clamp(1.4 - 0.95 * letter, 0.87, 1);
