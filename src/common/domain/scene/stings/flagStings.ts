import { FLAG_MOMENTS, type FlagMoment } from '../../stings.ts';
import { bool, filledText, int, map, optional, section, type ValueOf } from '../section.ts';

const moment = section({
  enabled: bool(true),
  /** "band", "takeover:<preset id>" or "design:<design id>". */
  style: { ...filledText(200), fallback: 'band' },
  holdMs: optional(int(2100, 800, 5000)),
});

/** The wipes at a flag. A moment without an entry is on, with the band. */
export const flagStings = section({
  enabled: bool(false),
  holdMs: int(2100, 800, 5000),
  moments: map(moment, { keys: Object.keys(FLAG_MOMENTS) as FlagMoment[] }),
});
export type FlagStings = ValueOf<typeof flagStings>;
