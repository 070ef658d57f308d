/**
 * Works out the box of a card from its anchor and the wanted side, in the unit and origin of the
 * anchor; to the right is the default. The card keeps its size, and nothing is fitted to the
 * window.
 */
export interface PopoverCard {
  readonly w: number;
  readonly h: number;
  readonly gap?: number;
  /** Of the anchor. */
  readonly placement?: 'right' | 'left' | 'over' | 'below';
}

interface Box {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/** Where a card beside a row stands. */
export function placePopover(
  anchor: Pick<Box, 'left' | 'top' | 'width'>,
  anchorHeight: number,
  { w, h, gap = 0, placement = 'right' }: PopoverCard,
): Box {
  const { left, top, width } = anchor;
  const size = { width: w, height: h };
  if (placement === 'left') return { ...size, left: left - gap - w, top };
  if (placement === 'over') return { ...size, left, top };
  // Only this side needs the anchor's height.
  if (placement === 'below') return { ...size, left, top: top + anchorHeight + gap };
  return { ...size, left: left + width + gap, top };
}
