// Pictures and plates with a square corner where the plate below them has a round one.

export interface SquareCorner {
  readonly overlay: string;
  readonly part: string;
  readonly area: { readonly x: number; readonly y: number; readonly w: number; readonly h: number };
}

/** Runs in the page. */
export function squareCorners(): readonly SquareCorner[] {
  /** Px that nobody sees. */
  const LEAST = 1.5;
  const found: SquareCorner[] = [];

  // Helpers stay inside the function, because only its own source is sent to the page. A
  // background with an alpha below 1 doesn't count as solid, and an image does so by itself only
  // if it covers its box.
  const isSolid = (element: Element, { backgroundColor, objectFit }: CSSStyleDeclaration) =>
    ['video', 'iframe'].includes(element.localName) ||
    (element.localName === 'img' && objectFit === 'cover') ||
    !/^(transparent|rgba\(.*, 0(\.\d+)?\)|.*\/ 0(\.\d+)?\))$/.test(backgroundColor);

  /** How far the element's corner reaches towards that of its box, px from there along each side. */
  function radius(style: CSSStyleDeclaration, corner: number, scale: number): number {
    const { borderTopLeftRadius, borderTopRightRadius, borderBottomLeftRadius, borderBottomRightRadius } =
      style;
    // The order must match how the corner number is read below: odd is right, above 1 is bottom.
    const all = [borderTopLeftRadius, borderTopRightRadius, borderBottomLeftRadius, borderBottomRightRadius];
    return (Number.parseFloat(all[corner] ?? '0') || 0) * scale;
  }

  for (const frame of document.querySelectorAll<HTMLElement>('.layout-root:not([data-covered])')) {
    for (const element of frame.querySelectorAll('*')) {
      const style = getComputedStyle(element);
      const box = element.getBoundingClientRect();
      // Small things are passed over, as are those with nothing solid to show a corner.
      if (box.width < 12 || box.height < 12 || !isSolid(element, style)) continue;
      if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
      const isOut = [0, 1, 2, 3].some((corner) => {
        const [isRight, isBottom] = [corner % 2 === 1, corner > 1];
        // Computed radii don't know of transforms, while the measured box does. An element laid
        // out 100 high and shown 50 high has its radius halved.
        const scale = box.height / ((element as HTMLElement).offsetHeight || box.height);
        /** Of the outermost point that is left, px inwards from the corner along both sides. */
        let tip = radius(style, corner, scale) * (1 - Math.SQRT1_2);
        for (let at = element.parentElement; at && at !== frame; at = at.parentElement) {
          const outer = getComputedStyle(at);
          const around = at.getBoundingClientRect();
          const round = radius(outer, corner, around.height / (at.offsetHeight || around.height));
          const x = isRight ? around.right - box.right : box.left - around.left;
          const y = isBottom ? around.bottom - box.bottom : box.top - around.top;
          const isClipping = outer.overflow !== 'visible' || outer.clipPath !== 'none';
          // A clip path, or an overflow clip that the element sticks out of, cuts this corner off,
          // so it can't be judged by its box.
          if (isClipping && (outer.clipPath !== 'none' || x < -LEAST || y < -LEAST)) return false;
          // A round clipping ancestor trims the corner as well. This has to happen before the test
          // below, which may be against the same ancestor.
          if (isClipping) tip = Math.max(tip, round * (1 - Math.SQRT1_2) - Math.max(x, y));
          if (x < -LEAST || y < -LEAST || !isSolid(at, outer) || round < 4) continue;
          const [left, top] = [round - x - tip, round - y - tip];
          // Measured from the centre of the plate's rounding. A square corner flush with a plate
          // of radius 20 is 28.3 away, more than 21.5, so it shows; set in by 8 on both sides it
          // is 17 away and fits.
          if (left > 0 && top > 0 && Math.hypot(left, top) > round + LEAST) return true;
        }
        return false;
      });
      if (!isOut) continue;
      const name = element.getAttribute('class')?.split(' ').slice(0, 2).join('.') ?? element.localName;
      const area = { x: box.x, y: box.y, w: box.width, h: box.height };
      found.push({ overlay: frame.dataset.overlay ?? '', part: name, area });
      // One finding for each overlay frame, the first in document order.
      break;
    }
  }
  return found;
}
