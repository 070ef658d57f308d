import { wrap } from '#common/lib/wrap.ts';
import { bool, counter, orNull, section, type ValueOf } from '../section.ts';

/** The tower's pages turn by the clock, so that every open page shows the same one. */
export const rotation = section({
  paused: bool(false),
  pinnedPage: orNull(counter()),
  /** Wall clock at which page 0 was up, in milliseconds. */
  anchorMs: counter(),
});
export type PylonRotation = ValueOf<typeof rotation>;

export function pylonPageAt(
  nowMs: number,
  { pinnedPage, anchorMs }: PylonRotation,
  pages: number,
  cyclePageMs: number,
) {
  if (pages <= 1) return 0;
  if (pinnedPage !== null) return Math.min(pinnedPage, pages - 1);
  const turns = Math.floor((nowMs - anchorMs) / cyclePageMs);
  return wrap(turns, pages);
}
