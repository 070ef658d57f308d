// Which parts of a graphic lie under the pointer. Pictures take no presses themselves, so their places are measured.
import type { DesignSurface, SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';

/** In pixels of the window. */
interface Point {
  readonly x: number;
  readonly y: number;
}

/** From the innermost outwards; where one element is several parts, the later of the list first. */
export function slotsAtPoint({ slots }: DesignSurface, root: Element, point: Point): readonly SurfaceSlot[] {
  const found = slots
    .flatMap((slot, index) => {
      // Asked with each move of the pointer: most of a tower's hundreds of places lie elsewhere.
      const depths = [...root.querySelectorAll(slot.selector)]
        .filter((place) => holds(place, point) && isSeen(place))
        .map((place) => depthOf(place, root));
      return depths.length > 0 ? [{ slot, index, depth: Math.max(...depths) }] : [];
    })
    .sort((a, b) => b.depth - a.depth || b.index - a.index);
  return found.map(({ slot }) => slot);
}

/** All elements that are this part and can be seen. */
export function placesOf({ selector }: SurfaceSlot, root: Element): readonly Element[] {
  return [...root.querySelectorAll(selector)].filter(isSeen);
}

const isSeen = (element: Element) =>
  element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

function holds(element: Element, { x, y }: Point): boolean {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  return x >= left && x <= right && y >= top && y <= bottom;
}

function depthOf(element: Element, root: Element): number {
  let depth = 0;
  for (let at: Element | null = element; at && at !== root; at = at.parentElement) depth += 1;
  return depth;
}
