/*
 * Declares the settings section for fastest laps, shown as popup or board.
 */
import { bool, idOrNull, int, oneOf, section, text } from './section.ts';

export const fastestLaps = section({
  mode: oneOf(['popup', 'board']),
  rows: int(5, 1, 10),
  title: text(32),
  showTrack: bool(false),
  partnerId: idOrNull(),
});
