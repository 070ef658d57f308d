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
      const depths = placesOf(slot, root).flatMap((place) =>
        holds(place, point) ? [depthOf(place, root)] : [],
      );
      return depths.length > 0 ? [{ slot, index, depth: Math.max(...depths) }] : [];
    })
    .sort((a, b) => b.depth - a.depth || b.index - a.index);
  return found.map(({ slot }) => slot);
}

/** All elements that are this part and can be seen. */
export function placesOf({ selector }: SurfaceSlot, root: Element): readonly Element[] {
  return [...root.querySelectorAll(selector)].filter((element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
  );
}

function holds(element: Element, { x, y }: Point): boolean {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  return x >= left && x <= right && y >= top && y <= bottom;
}

function depthOf(element: Element, root: Element): number {
  let depth = 0;
  for (let at: Element | null = element; at && at !== root; at = at.parentElement) depth += 1;
  return depth;
}
