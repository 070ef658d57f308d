import type { FormatWords } from '#common/document/format/elements.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { type GapField, type StatusGapOptions, statusGapText } from '../../../logic/race/statusGapText.ts';
import type { FormatOptions } from './formatValue.ts';

/** What race gaps need of the session. */
export interface RaceGapOptions
  extends Pick<FormatOptions, 'lang'>,
    Pick<StatusGapOptions, 'isNonRace' | 'listedAs' | 'preGreen' | 'towToDnfSec'> {
  gapDecimals?: number;
  /** The race is: its gaps are results. */
  isOver?: boolean;
}

/** The gap or interval of a car with all that a race can do to it: out, in the pits, laps down. Null when it's empty. */
export function raceGapText(
  field: GapField,
  car: StandingsCar | null | undefined,
  cars: readonly StandingsCar[] | null | undefined,
  decimals: number | undefined,
  { lang, gapDecimals = 1, isOver = false, ...race }: RaceGapOptions,
  words?: FormatWords,
): string | null {
  if (!car || !cars) return null;
  // Built-in lists say it in place of a position, which is a number here.
  if (car.carFlag === 'dsq' && !race.preGreen) return 'DSQ';
  const text = statusGapText(field, car, cars, {
    ...race,
    decimals: decimals ?? inGapDecimals(race.isNonRace || isOver, gapDecimals),
    t: (key, vars) => translateIn(lang, key, vars),
    ...(words && { words }),
  });
  return text || null;
}
