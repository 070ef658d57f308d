import { bool, counter, int, section } from './section.ts';

/** The driver cards before the start. `manual` and `step` turn the pages of every grid style. */
export const gridIntro = section({
  active: bool(false),
  rows: int(2, 1, 4),
  holdSec: int(7, 1, 60),
  showTeam: bool(true),
  showTeamDrivers: bool(false),
  manual: bool(false),
  step: counter(),
  headshots: bool(false),
  showFlag: bool(true),
});
