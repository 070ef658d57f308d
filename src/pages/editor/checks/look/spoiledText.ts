// Whether the letters of a text can be read where they are drawn: not cut off, and not on those of another one.

/** Letters may lean so far out of their place, px. */
const TOLERANCE = 1;

export interface TextPlace {
  readonly text: Element;
  /** What around it shows nothing beyond its edges. */
  readonly holder: Element;
  /** The words in its line. */
  readonly others: readonly Element[];
}

/** As it stands while its letters touch no others. */
export function placeOf(text: Element, root: Element): TextPlace {
  let holder = text;
  while (holder !== root && holder.parentElement && getComputedStyle(holder).overflowX === 'visible')
    holder = holder.parentElement;
  const own = lettersOf(text);
  const others = wordsIn(root).filter((other) => {
    if (other.contains(text) || text.contains(other)) return false;
    const { top, bottom, height } = lettersOf(other);
    const isInLine = Math.min(bottom, own.bottom) - Math.max(top, own.top) > Math.min(height, own.height) / 2;
    return isInLine && !overlap(own, lettersOf(other));
  });
  return { text, holder, others };
}

export function isSpoiled({ text, holder, others }: TextPlace): boolean {
  if (text.scrollWidth - text.clientWidth > TOLERANCE) return true;
  const own = lettersOf(text);
  const { left, right } = holder.getBoundingClientRect();
  const isCutOff = own.left < left - TOLERANCE || own.right > right + TOLERANCE;
  return isCutOff || others.some((other) => overlap(own, lettersOf(other)));
}

function lettersOf(element: Element): DOMRect {
  const range = document.createRange();
  range.selectNodeContents(element);
  return range.getBoundingClientRect();
}

const overlap = (a: DOMRect, b: DOMRect) => Math.min(a.right, b.right) - Math.max(a.left, b.left) > TOLERANCE;

/** Elements that hold words themselves. */
export const wordsIn = (root: Element) =>
  [...root.querySelectorAll('*')].filter((element) =>
    [...element.childNodes].some((child) => child instanceof Text && child.data.trim() !== ''),
  );
