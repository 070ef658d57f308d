import { bool, decimal, oneOf, section, type ValueOf } from './section.ts';

/** The light panel that shows the flag. */
export const flagBoard = section({
  brightness: decimal(1.4, 0.6, 2.2),
  /** What the car in front of the field is called. */
  pacing: oneOf(['pace-car', 'safety-car']),
  /** A lighter drawing, for slow machines. */
  leanPaint: bool(false),
});
export type FlagBoard = ValueOf<typeof flagBoard>;
