import { oneOf, optional, section, type ValueOf } from './section.ts';

/** The board of places gained and lost. */
export const movers = section({
  style: oneOf(['classic', 'blade', 'plates', 'swing', 'marquee']),
  mode: oneOf(['both', 'gains', 'losses']),
  /** Places are counted from the last restart instead of the start; absent = start. */
  baseline: optional(oneOf(['start', 'restart'])),
});
export type Movers = ValueOf<typeof movers>;
