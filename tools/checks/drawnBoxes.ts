// What graphics paint around their texts: plates, pictures, and the rows of their lists.
import type { Frame } from 'playwright-core';
import type { Looked } from './drawnTexts.ts';
import type { Place } from './seenTexts.ts';

export interface DrawnBox extends Place {
  /** Of the element that draws it. */
  readonly id: string;
  readonly picture: number;
  readonly kind: 'plate' | 'picture' | 'row';
  /** Nothing stands in it. */
  readonly isEmpty: boolean;
  /** What it is painted with. */
  readonly ground: string;
  /** Of a row: the same for all rows of a list. */
  readonly list: number;
}

export const drawnBoxes = (frame: Frame, looked: Looked): Promise<readonly DrawnBox[]> =>
  frame.evaluate(readBoxes, looked);

/** Runs in the page, so it uses only what it declares itself. */
function readBoxes({ pictures, drawnBy }: Looked): readonly DrawnBox[] {
  const shown = 'img, svg, canvas, video';
  const lists: (Element | null)[] = [];
  const hasPicture = (node: Element) => /url\(/.test(getComputedStyle(node).backgroundImage);
  const kindOf = (node: Element): DrawnBox['kind'] | null => {
    if (node.matches(shown) || hasPicture(node)) return 'picture';
    const style = getComputedStyle(node);
    const { backgroundColor, backgroundImage, backgroundClip } = style;
    const isSeen = (colour: string) => !/[,/] 0(\.[0-4]\d*)?\)$|^transparent$/.test(colour);
    const hasFrame = ['top', 'right', 'bottom', 'left'].every(
      (side) =>
        style.getPropertyValue(`border-${side}-width`) !== '0px' &&
        isSeen(style.getPropertyValue(`border-${side}-color`)),
    );
    const isSolid = isSeen(backgroundColor) || hasFrame || /inset/.test(style.boxShadow);
    // Those of a fixed size are lines between cells.
    const isShaded = backgroundImage !== 'none' && style.backgroundSize === 'auto';
    return (isSolid || isShaded) && !backgroundClip.includes('text') ? 'plate' : null;
  };
  return [...document.querySelectorAll(pictures)].flatMap((picture, index) =>
    [...picture.querySelectorAll('*')].flatMap((node): DrawnBox[] => {
      if (
        node.parentElement?.closest('svg') ||
        !node.checkVisibility({ opacityProperty: true, visibilityProperty: true })
      )
        return [];
      const { x, y, width: w, height: h } = node.getBoundingClientRect();
      const id = node.closest(`[${drawnBy}]`)?.getAttribute(drawnBy) ?? '';
      if (w < 1 || h < 1) return [];
      const { backgroundColor, backgroundImage } = getComputedStyle(node);
      const box = { id, picture: index, x, y, w, h, ground: `${backgroundColor} ${backgroundImage}` };
      // Lamps say all by their colour, and others only keep a place.
      const isEmpty =
        !node.matches('[data-state], [data-flag], [data-slot="flagImage"], [aria-hidden="true"]') &&
        !node.textContent?.trim() &&
        !node.querySelector(shown) &&
        ![...node.querySelectorAll('*')].some(kindOf);
      const kind = kindOf(node);
      const boxes: DrawnBox[] = kind ? [{ ...box, kind, isEmpty, list: -1 }] : [];
      if (node.matches('li, [data-slot="row"]')) {
        if (!lists.includes(node.parentElement)) lists.push(node.parentElement);
        boxes.push({ ...box, kind: 'row', isEmpty, list: lists.indexOf(node.parentElement) });
      }
      return boxes;
    }),
  );
}
