// What the drivers of a list are called where not all whole names have room: all take on the same form, the first in which
// the longest can be read. A single one that would take much more from the others is shortened alone.
import { useCallback, useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useNamesakes } from '../../core/drivers/useNamesakes.ts';
import { useCommonMost, useSharedNeed } from '../../core/frame/CommonMost.tsx';
import { sharedNeed } from '../../core/frame/sharedNeed.ts';
import { listForms } from './nameForms.ts';
import { type Lettering, useLettersInRow, useNameRuler } from './useNameInRoom.ts';

type NamedCar = Pick<StandingsCar, 'driverName'>;
type Forms = ReturnType<typeof listForms>;
/** Whether a name in this form can be read in so many px. */
type Fits = (name: string, px: number, form: number, ease?: number) => boolean;

/**
 * Letters in parts of the type size: where all are set as wide as the longest name, narrower ones look like another font.
 * Whole names may go further than short ones.
 */
const leastLetter = { whole: 0.38, short: 0.43 };
/** Beside a sign a name gets so much narrower before it alone changes its form. */
const BESIDE_SIGN = 0.85;

interface ListPlace {
  themeId: string;
  /** Px for each name. */
  room: number;
  size?: number;
  /** Where the list isn't the field: see `namesakesAmong`. */
  hasNamesake?: (driverName: string) => boolean;
}

/**
 * For a list whose names are all known. What the operator has chosen to show stays. `of` names the place: names that have
 * got shorter there stay so within a session. Signs beside a name take `takenPx` of its room.
 */
export function useListNames<C extends NamedCar>(
  of: string,
  cars: readonly C[],
  nameOf: (car: C) => string,
  { themeId, room, size = 21, hasNamesake: among }: ListPlace,
): (car: C, takenPx?: number) => string {
  const fits = useFits(themeId, size, leastLetter);
  const inField = useNamesakes();
  const hasNamesake = among ?? inField;
  // Most that is told of the cars doesn't change their names.
  const listed = cars
    .filter((car) => nameOf(car) === car.driverName.trim())
    .map(nameOf)
    .join('\n');
  const needed = useMemo(
    () =>
      commonForm(
        listed.split('\n').map((name) => neededForm(listForms(name, hasNamesake(name)), room, fits)),
      ),
    [listed, hasNamesake, fits, room],
  );
  const common = useCommonMost(`${of} form ${room}`, needed);
  return useCallback(
    (car, takenPx = 0) => {
      const own = nameOf(car);
      const forms = own === car.driverName.trim() ? listForms(own, hasNamesake(own)) : [[own]];
      return shownForm(forms, common, room, fits, takenPx);
    },
    [nameOf, room, common, hasNamesake, fits],
  );
}

/** Letters of the longest name, in which it can be read: all are set as wide as that one. */
export function useWidestName<C extends NamedCar>(
  cars: readonly C[],
  shownName: (car: C) => string,
  { themeId, room, size = 21 }: ListPlace,
  lettering: Lettering,
): number {
  const most = useLettersInRow(themeId)(room, size, leastLetter.whole);
  const wide = useNameRuler(themeId);
  return useMemo(
    () => Math.max(1, ...cars.map((car) => Math.min(wide(shownName(car), lettering), most))),
    [cars, shownName, most, wide, lettering],
  );
}

export interface RowName {
  shown: string;
  /** The form of the others. */
  form: number;
  /** It is too long to look like the others. */
  isAlone: boolean;
}

interface RowPlace extends Omit<ListPlace, 'hasNamesake'> {
  /** A sign has taken some of the room: the others don't change their form for it. */
  hasSign?: boolean;
}

/**
 * The same for a row that knows only its own name. Whole names get as narrow as there; others further, since narrower
 * letters are better than no initial.
 */
export function useNameInList(of: string, forms: Forms, place: RowPlace): RowName {
  const { themeId, room, size = 21, hasSign = false } = place;
  const least = { whole: forms.length > 1 ? leastLetter.whole : 0, short: 0 };
  const fits = useFits(themeId, size, least, hasSign ? BESIDE_SIGN : 1);
  const needed = neededForm(forms, room, fits);
  const form = useSharedNeed(of, hasSign ? 0 : needed);
  return {
    shown: shownForm(forms, Math.max(form, needed), room, fits),
    form,
    isAlone: needed > form,
  };
}

function useFits(themeId: string, size: number, least: typeof leastLetter, usualEase = 1): Fits {
  const letters = useLettersInRow(themeId);
  const wide = useNameRuler(themeId);
  return useCallback(
    (name, px, form, ease = usualEase) =>
      wide(name, 'is-narrow') <= letters(px, size, ease * (form === 0 ? least.whole : least.short)),
    [letters, wide, size, least.whole, least.short, usualEase],
  );
}

/** Where most are too long in any form, as beside namesakes, the others don't stand among their initials with whole names. */
function commonForm(needed: readonly number[]): number {
  const endless = needed.filter((form) => form === Infinity);
  return Math.max(sharedNeed(needed), 2 * endless.length > needed.length ? 1 : 0);
}

/** Infinity for a word without an end: it is too long in any form. */
function neededForm(forms: Forms, room: number, fits: Fits): number {
  const first = forms.findIndex((names, form) => names.some((name) => fits(name, room, form)));
  return first < 0 ? Infinity : first;
}

function shownForm(forms: Forms, common: number, room: number, fits: Fits, takenPx = 0): string {
  const names = forms.slice(Math.min(common, forms.length - 1)).flat();
  const usual = names.slice(names.findIndex((name) => fits(name, room, common)));
  const beside = usual.findIndex((name) => fits(name, room - takenPx, common, BESIDE_SIGN));
  return usual.at(beside) ?? '';
}
