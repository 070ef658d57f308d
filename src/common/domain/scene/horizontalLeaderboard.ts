/*
 * Builds one settings section from four fields, each with its own fallback, and derives the
 * section's value type from it.
 */
import { horizontalKeys } from '../columns/surfaces.ts';
import { int, oneOf, section, type ValueOf } from './section.ts';

export const horizontalLeaderboard = section({
  metric: oneOf(horizontalKeys, 'interval'),
  topCount: int(5, 1, 10),
  bottomCount: int(5, 1, 10),
  cyclePageMs: int(6000, 2000, 15_000),
});
export type HorizontalLeaderboard = ValueOf<typeof horizontalLeaderboard>;
