export interface Size {
  readonly width: number;
  readonly height: number;
}
export interface Box extends Size {
  readonly top: number;
  readonly left: number;
}

const MARGIN = 12;

/**
 * Below the place, else above it, else at the foot of the window, beside the place where it has room there: never outside,
 * or nobody could go on.
 */
export function placeTourCard(target: Box, card: Size, view: Size): { left: number; top: number } {
  const below = target.top + target.height + MARGIN;
  const above = target.top - card.height - MARGIN;
  const lowest = view.height - card.height - MARGIN;
  const free = [below, above].find((top) => top >= MARGIN && top <= lowest);
  const beside = target.left - card.width - MARGIN;
  const wouldCover = free === undefined && target.top < view.height;
  const left = Math.min(target.left, view.width - card.width - MARGIN);
  return {
    left: wouldCover && beside >= MARGIN ? beside : Math.max(MARGIN, left),
    top: free ?? Math.max(MARGIN, lowest),
  };
}
