import { bool, idOrNull, int, oneOf, section, text, type ValueOf } from './section.ts';

export const fastestLaps = section({
  mode: oneOf(['popup', 'board']),
  rows: int(5, 1, 10),
  title: text(32),
  showTrack: bool(false),
  partnerId: idOrNull(),
});
export type FastestLaps = ValueOf<typeof fastestLaps>;
