import { bool, int, optional, orNull, positiveId, section, text, type ValueOf } from '../section.ts';
import { textScale } from './textScale.ts';

export const yazrekTitleFight = optional(
  section({
    title: text(120),
    /** A class's name; "" = the overall championship. */
    classFilter: text(80),
    /** Member ids of the two sides; null = the first and second of the standings. */
    pinA: orNull(positiveId()),
    pinB: orNull(positiveId()),
    /** Contenders below the two. */
    strip: int(4, 0, 8),
    showCars: bool(true),
    showFlag: bool(true),
    showFacts: bool(true),
    showAsOf: bool(true),
    textScale,
    /** Hides once the standings are this many rounds behind; 0 = never. */
    hideWhenBehind: int(2, 0, 10),
  }),
);
export type YazrekTitleFight = NonNullable<ValueOf<typeof yazrekTitleFight>>;
