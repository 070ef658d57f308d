// What a name that is too long for its place does: the theme's own letters give way to the narrow ones of its figures, and
// where those would be small too, the first name to an initial, or to nothing.
import { useCallback, useMemo, useSyncExternalStore } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { hasOnlyCapitals } from '#common/domain/themes/fonts.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useNamesakes } from '../../core/drivers/useNamesakes.ts';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import {
  capitalsWidth,
  hasWidthAxis,
  lettersOf,
  letterWidth,
  onFontMeasured,
} from '../../core/theme/letterWidths.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { cutAfter, lettersWide } from './lettersWide.ts';
import { longestThatFits, nameForms } from './nameForms.ts';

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
  const longest = useLongestForm(themeId);
  const readable = useReadableName(themeId);
  const hasNamesake = useNamesakes();
  return useCallback(
    (car: C, takenPx = 0) => {
      const name = nameOf(car);
      const place = room - takenPx;
      if (name !== car.driverName.trim()) return readable(name, place, size);
      return longest(nameForms(name, hasNamesake(name)), place, size);
    },
    [nameOf, room, size, longest, readable, hasNamesake],
  );
}

/** What a driver is called who stands alone, from all that he can be called: see `nameForms`. */
export function useLongestForm(
  themeId: string,
): (forms: readonly string[], room: number, size: number) => string {
  const easy = useEasyLetters(themeId);
  const readable = useReadableLetters(themeId);
  const ruler = useNameRuler(themeId);
  return useCallback(
    (forms, room, size) => {
      const wide = (line: string) => ruler(line, 'is-narrow');
      const most = readable(room, size);
      return cutAfter(most, longestThatFits(forms, easy(room, size), most, wide), wide);
    },
    [easy, readable, ruler],
  );
}

/** How many usual letters are as wide as a name in the theme, in capitals where it writes them so: `--len`. */
export function useNameRuler(themeId: string): (name: string, lettering?: Lettering) => number {
  const { fonts, isCapital, capitals } = useLetters(themeId);
  return useCallback(
    (name, lettering = '') =>
      Math.max(1, lettersWide(name, lettersOf(fonts[lettering]), isCapital) / capitals),
    [fonts, isCapital, capitals],
  );
}

/** How many letters of a name are easy to read in a place of so many px. */
export function useEasyLetters(themeId: string): (room: number, size: number) => number {
  const { narrow } = useLetters(themeId);
  return useCallback((room, size) => room / (LEAST_SIZE * size * narrow), [narrow]);
}

/**
 * The same beside others: letters that are much narrower than theirs look like another font. `least`: in parts of the type
 * size.
 */
export function useLettersInRow(themeId: string): (room: number, size: number, least: number) => number {
  const easy = useEasyLetters(themeId);
  const { capitals, fonts } = useLetters(themeId);
  const getsNarrow = hasWidthAxis(fonts['is-narrow']);
  return useCallback(
    (room, size, least) =>
      Math.min(easy(room, size), getsNarrow ? room / (least * size * capitals) : Infinity),
    [easy, capitals, getsNarrow],
  );
}

/** Names get narrower and smaller until nobody could read them: then they end in dots. */
export function useReadableName(themeId: string): (name: string, room: number, size?: number) => string {
  const letters = useReadableLetters(themeId);
  const wide = useNameRuler(themeId);
  return useCallback(
    (name, room, size) => cutAfter(letters(room, size), name, (line) => wide(line, 'is-tiny')),
    [letters, wide],
  );
}

/** How many letters of a name can just be read. */
function useReadableLetters(themeId: string): (room: number, size?: number) => number {
  const { least } = useLetters(themeId);
  return useCallback((room, size = 21) => room / Math.min(READABLE_PX, READABLE * size) / least, [least]);
}

/** How much wider the theme writes names than they are entered. */
export const useCapitals = (themeId: string): number => useLetters(themeId).capitals;

/** How many letters have room in the font of names at its usual size. */
export function useOwnLetters(themeId: string, size = 21): (room: number) => number {
  const px = size * useLetters(themeId).own;
  return useCallback((room: number) => Math.floor(room / px), [px]);
}

/** What a line is set in, as its class: the font of all, the narrower one of figures, or the theme's narrowest. */
export type Lettering = '' | 'is-narrow' | 'is-tiny';

/** Px. A chosen font in which a line would get smaller gives way after all: better two fonts than nothing to read. */
const LEAST_PX = 12;

/** Smaller words are a line to viewers. */
const LEAST_WORDS_PX = 11;
/** The same of names: px, and part of the usual size. */
const READABLE_PX = 14;
const READABLE = 0.66;

/** For a name of so many letters. */
function useLettering(themeId: string, size = 21): (letters: number, room: number) => Lettering {
  const ownLetters = useOwnLetters(themeId, size);
  const { narrowLetter } = useLetters(themeId);
  return useCallback(
    (letters, room) => {
      if (letters <= ownLetters(room)) return '';
      return room / letters / narrowLetter < LEAST_PX ? 'is-tiny' : 'is-narrow';
    },
    [ownLetters, narrowLetter],
  );
}

/** From the one that all names begin with. */
const letterings: readonly Lettering[] = ['', 'is-narrow', 'is-tiny'];

/** The same for each name of a list, which stands in one font: that of the longest. */
export function useListLettering(
  themeId: string,
  names: readonly number[],
  room: number,
  size = 21,
): (letters: number, room: number) => Lettering {
  const lettering = useLettering(themeId, size);
  const common = Math.max(0, ...names.map((letters) => letterings.indexOf(lettering(letters, room))));
  return useCallback(
    // Signs can take room from a single row.
    (letters, place) => letterings[Math.max(common, letterings.indexOf(lettering(letters, place)))] ?? '',
    [lettering, common],
  );
}

/** For a name beside others of its size, or its list, in the same graphic: all stand in one font, that of the longest. */
export function useCommonLettering(
  themeId: string,
  size: number,
  letters: number,
  room: number,
  of = String(size),
): Lettering {
  const { own, narrow } = useLetters(themeId);
  const needed = letterings.indexOf(useLettering(themeId, size)(letters, room));
  return letterings[useCommonMost(`${of} ${own} ${narrow}`, needed)] ?? '';
}

/** How many letters of words that are no names can just be read. */
export function useReadableWords(themeId: string): (room: number) => number {
  const { tiny } = useLetters(themeId);
  return (room) => room / LEAST_WORDS_PX / tiny;
}

/** For words that are no names. */
export function useIsTiny(themeId: string): (letters: number, room: number) => boolean {
  const { letter } = useLetters(themeId);
  return (letters, room) => room / letters / letter < LEAST_PX;
}

/** How much wider words that speak are: they are written in capitals, and a little apart. */
export const SAID = 1.2;
const SAID_SPACE = 0.025;

/** How wide words that are no names are, in usual letters; those that speak, in so much wider ones. */
export function useWordRuler(
  themeId: string,
): (words: string, isSaid?: boolean, lettering?: Lettering) => number {
  const { fonts } = useLetters(themeId);
  return (words, isSaid = false, lettering = '') => {
    const letters = lettersOf(fonts[lettering]);
    if (!isSaid) return lettersWide(words, letters);
    const space = ([...words].length * SAID_SPACE) / letters.letter;
    return (lettersWide(words, letters, true) + space) / SAID;
  };
}

/** The same for words beside others that tell the same in other rows: all stand in one font. */
export function useIsCommonTiny(themeId: string, what: string, letters: number, room: number): boolean {
  const { letter } = useLetters(themeId);
  return useCommonMost(`${what} ${letter}`, useIsTiny(themeId)(letters, room) ? 1 : 0) === 1;
}

/**
 * Width of a letter in parts of the type size, in the font of names and in the one that takes over; `own` and `narrow` at
 * the usual size. A font that the operator has chosen takes over from itself: a column of names would stand in two.
 */
function useLetters(themeId: string) {
  const { theme: onAir } = useTheme();
  const chosenFont = onAir.fontOverride ? onAir.fontId : null;
  const theme = findTheme(themeId);
  const font = chosenFont ?? theme?.font ?? '';
  const ownFigures = theme?.figures ?? theme?.font ?? font;
  const narrowFont = chosenFont ?? ownFigures;
  const capitals = theme?.capitals ? capitalsWidth(font, narrowFont) : 1;
  // An uploaded one may arrive late.
  const letter = useSyncExternalStore(onFontMeasured, () => letterWidth(font));
  const inFont = (id: string) => usualSize(letterWidth(id)) * letterWidth(id) * capitals;
  const tiny = letterWidth(ownFigures);
  const fonts: Readonly<Record<Lettering, string>> = useMemo(
    () => ({ '': font, 'is-narrow': narrowFont, 'is-tiny': ownFigures }),
    [font, narrowFont, ownFigures, letter],
  );
  const hasCapitals = chosenFont !== null && hasOnlyCapitals(chosenFont);
  return {
    capitals,
    isCapital: theme?.capitals === true || hasCapitals,
    fonts,
    own: inFont(font),
    narrow: inFont(narrowFont),
    letter,
    /** In the narrowest font that takes over. */
    least: tiny * capitals,
    tiny,
    narrowLetter: letterWidth(narrowFont) * capitals,
  };
}

/** Wide letters are set smaller, as the themes' sheets have it. */
const usualSize = (letter: number) => clamp(1.4 - 0.95 * letter, 0.87, 1);
