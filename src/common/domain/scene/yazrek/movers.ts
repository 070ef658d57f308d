import { bool, int, oneOf, optional, section, text, type ValueOf } from '../section.ts';
import { textScale } from './textScale.ts';

export const yazrekMovers = optional(
  section({
    /** Blank = the championship's name. */
    headline: text(120),
    /** On each side. */
    rows: int(3, 1, 5),
    mode: oneOf(['both', 'gains', 'losses']),
    showPoints: bool(true),
    showFlag: bool(true),
    showAsOf: bool(true),
    textScale,
    /** Hides once the standings are this many rounds behind; 0 = never. */
    hideWhenBehind: int(1, 0, 10),
  }),
);
export type YazrekMovers = NonNullable<ValueOf<typeof yazrekMovers>>;
