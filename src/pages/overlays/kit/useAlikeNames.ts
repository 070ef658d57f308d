import { useCallback, useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useNamesakes } from '../../core/drivers/useNamesakes.ts';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import { lettersWide } from './lettersWide.ts';
import { LIST_FORMS, nameForms, shortened } from './nameForms.ts';
import { capitalsIn, capitalsOf, useEasyLetters, useReadableName } from './useNameInRoom.ts';

type NamedCar = Pick<StandingsCar, 'driverName'>;

export interface AlikeNames<C extends NamedCar> {
  /** Signs beside the name take `takenPx` of the room. */
  name: (car: C, takenPx?: number) => string;
  /** Letters of the longest name: all are set as wide as that one. */
  longest: number;
}

/** Letters in parts of the type size: narrower ones look like another font. Whole names may go further than short ones. */
const leastLetter = { whole: 0.38, short: 0.43 };
/** Beside a sign a name gets so much narrower before it alone changes its form. */
const BESIDE_SIGN = 0.85;

/**
 * Names of a list that stand in one form and one width, those that its longest needs: where one whole name would be narrow
 * or small, all get an initial, or the surname alone. What the operator has chosen to show stays. `of` names the place.
 */
export function useAlikeNames<C extends NamedCar>(
  of: string,
  themeId: string,
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
  size = 21,
): AlikeNames<C> {
  const easy = useEasyLetters(themeId);
  const readable = useReadableName(themeId);
  const hasNamesake = useNamesakes();
  const lettersFor = useCallback(
    (name: string, px: number, least: number) => {
      const capitals = capitalsOf(themeId) * capitalsIn(themeId)(name);
      return Math.min(easy(name, px, size), px / (least * size * capitals));
    },
    [themeId, easy, size],
  );

  // Most that is told of the cars doesn't change their names.
  const chosen = cars.filter((car) => nameOf(car) === car.driverName.trim()).map(nameOf);
  const listed = chosen.join('\n');
  const needed = useMemo(() => {
    const all = listed.split('\n').map((name) => formsOf(name, hasNamesake(name)));
    const fits = (forms: (typeof all)[number], index: number) =>
      forms[index]?.some((name) => lettersWide(name) <= lettersFor(name, room, leastIn(index))) ?? false;
    // A word without an end is too long in any form.
    const curable = all.filter((forms) => forms.some((_, index) => fits(forms, index)));
    const form = Array.from({ length: LIST_FORMS }).findIndex((_, index) =>
      curable.every((forms) => fits(forms, index)),
    );
    return form < 0 ? LIST_FORMS - 1 : form;
  }, [listed, hasNamesake, lettersFor, room]);
  const common = useCommonMost(`${of} form ${room}`, needed);

  const name = useCallback(
    (car: C, takenPx = 0) => {
      const own = nameOf(car);
      const left = room - takenPx;
      const isWhole = own === car.driverName.trim();
      const forms = isWhole ? formsOf(own, hasNamesake(own)).slice(common).flat() : [own];
      const fitting = (texts: readonly string[], px: number, least: number) =>
        texts.findIndex((text) => lettersWide(text) <= lettersFor(text, px, least));
      const usual = fitting(forms, room, leastIn(common));
      const others = forms.slice(usual);
      const beside = fitting(others, left, leastIn(common) * BESIDE_SIGN);
      return readable(others.at(beside) ?? own, left, size);
    },
    [nameOf, room, size, common, hasNamesake, lettersFor, readable],
  );
  const longest = useMemo(() => {
    const letters = cars.map((car) => {
      const shown = name(car);
      return (
        Math.min(lettersWide(shown), lettersFor(shown, room, leastLetter.whole)) * capitalsIn(themeId)(shown)
      );
    });
    return Math.max(1, ...letters);
  }, [cars, name, lettersFor, room, themeId]);
  return { name, longest };
}

const leastIn = (form: number) => (form === 0 ? leastLetter.whole : leastLetter.short);

/** Each form of a name, and the same with a double surname cut short. */
const formsOf = (name: string, hasNamesake: boolean): readonly (readonly string[])[] =>
  nameForms(name, hasNamesake)
    .slice(0, LIST_FORMS)
    .map((form, index) => (index === 0 ? [form] : [form, shortened(form)]));
