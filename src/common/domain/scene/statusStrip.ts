/*
 * Defines the strip's look, size and visible parts; the type is derived from the section, so a new
 * field needs adding only once.
 */
import { bool, int, oneOf, section, type ValueOf, whenTrue } from './section.ts';

/** The strip with flag, clock and weather. */
export const statusStrip = section({
  style: oneOf(['classic', 'tower', 'monument', 'bookends', 'tag', 'ticket', 'dial']),
  sizePct: int(100, 50, 200),
  showSession: bool(true),
  showSplit: bool(true),
  showTrack: bool(true),
  showTemps: bool(true),
  showCond: bool(true),
  showSponsor: whenTrue(),
});
export type StatusStrip = ValueOf<typeof statusStrip>;
