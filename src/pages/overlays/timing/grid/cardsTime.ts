import type { Grid } from '#common/domain/scene/grid.ts';

/** Seconds. */
export const CARDS_MOVE = 0.45;
export const CARDS_STAGGER = 0.06;
/** The cars after these come in together. */
export const CARDS_STAGGERED = 24;

/** How long the whole field stays on air, from the first to the last movement, ms. */
export function cardsStayMs(
  cars: number,
  { transition, animation, holdSec }: Pick<Grid, 'transition' | 'animation' | 'holdSec'>,
): number {
  const move = transition === 'cut' ? 0 : CARDS_MOVE;
  const last = animation === 'stagger' ? Math.min(Math.max(cars - 1, 0), CARDS_STAGGERED) : 0;
  const cascade = last * CARDS_STAGGER + CARDS_MOVE;
  return Math.round((move + cascade + holdSec + move) * 1000);
}
