import { bool, decimal, int, section } from './section.ts';

export const relative = section({
  /** Cars shown before and behind the focused one. */
  range: int(2, 1, 8),
  hideUnderCaution: bool(true),
  /** By place on the road instead of running order. */
  onTrackRelative: bool(true),
  fitNames: bool(false),
  fontScale: decimal(1, 0.8, 1.6),
});
