import { filledText, int, optional, record, text, type ValueOf } from './section.ts';

/** The camera's walk along the grid, car by car. */
export const gridWalk = record({
  /** Name of a camera group; "" = the one that runs. */
  camera: text(120),
  dwellSec: int(8, 1, 120),
  startSequenceId: optional(filledText(80)),
});
export type GridWalk = ValueOf<typeof gridWalk>;
