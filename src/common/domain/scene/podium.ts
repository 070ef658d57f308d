import { bool, int, oneOf, section, type ValueOf } from './section.ts';
import { sourcePick } from './sourcePick.ts';

export const podium = section({
  /** Up to three classes a page, up to four, or one after the other. */
  classMode: oneOf(['grid', 'grid2x2', 'scroll']),
  cycleMs: int(6000, 2000, 20_000),
  autoAtFinish: bool(true),
  showTeam: bool(true),
  sourcePick: sourcePick(),
});
export type Podium = ValueOf<typeof podium>;
