// What viewers see of an overlay's elements: where something is painted, and the lines of its letters.
import { type Rect, sharedRect } from '#common/lib/rects.ts';
import { rectOf } from './rectOf.ts';

/** A line of a text. */
export interface Letters extends Rect {
  readonly text: string;
}

/** What is paler is an ornament. */
const PALE = 0.35;

/** Of the elements that are `wanted`, as far as nothing around cuts them off. */
export function paintedIn(
  frame: Element,
  stage: Rect,
  wanted: (element: Element) => boolean,
): readonly Rect[] {
  const painted: Rect[] = [];
  const visit = (element: Element, within: Rect) => {
    const { opacity, visibility, overflowX, overflowY } = getComputedStyle(element);
    if (Number(opacity) < PALE) return;
    const rect = rectOf(element);
    const seen = rect && sharedRect(rect, within);
    if (seen && visibility === 'visible' && wanted(element)) painted.push(seen);
    if (element instanceof SVGElement) return;
    const room = overflowX === 'visible' && overflowY === 'visible' ? within : seen;
    if (room) for (const child of element.children) visit(child, room);
  };
  for (const child of frame.children) visit(child, stage);
  return painted;
}

export function lettersIn(frame: Element): readonly Letters[] {
  const texts = document.createTreeWalker(frame, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  const letters: Letters[] = [];
  for (let text = texts.nextNode(); text; text = texts.nextNode()) {
    const words = text.textContent?.trim() ?? '';
    if (!words || !text.parentElement || opacityOf(text.parentElement, frame) < PALE) continue;
    range.selectNodeContents(text);
    for (const { x, y, width: w, height: h } of range.getClientRects()) {
      // Lines are higher than letters.
      if (w > 0 && h > 0) letters.push({ text: words, x, y: y + h / 5, w, h: (3 * h) / 5 });
    }
  }
  return letters;
}

function opacityOf(element: Element, frame: Element): number {
  let opacity = 1;
  for (let at: Element | null = element; at && at !== frame; at = at.parentElement) {
    const style = getComputedStyle(at);
    if (style.visibility === 'hidden') return 0;
    opacity *= Number(style.opacity);
  }
  return opacity;
}
