// How wide a text is when it is drawn. Measured by the page's own layout, which knows widths of letters that no canvas can
// be told about.

/** The font that a text is really drawn in, with all that the theme says about it. */
export interface FontInUse {
  readonly fontFamily: string;
  readonly fontStretch: string;
  readonly fontVariantNumeric: string;
}

export function fontInUse(node: Element): FontInUse {
  const { fontFamily, fontStretch, fontVariantNumeric } = getComputedStyle(node);
  return { fontFamily, fontStretch, fontVariantNumeric };
}

interface Type extends FontInUse {
  readonly fontSize: string;
  readonly fontWeight: string;
  readonly fontStyle: string;
}

let ruler: HTMLSpanElement | null = null;
const known = new Map<string, number>();
let arrivals = 0;
/** Names and gaps come again and again; beyond that many the old ones aren't worth their room. */
const MOST_KNOWN = 4000;

export function textWidth(text: string, type: Type): number {
  const key = `${Object.values(type).join()} ${text}`;
  const before = known.get(key);
  if (before !== undefined) return before;
  ruler ??= makeRuler();
  Object.assign(ruler.style, type);
  ruler.textContent = text;
  const { width } = ruler.getBoundingClientRect();
  if (known.size >= MOST_KNOWN) known.clear();
  known.set(key, width);
  return width;
}

function makeRuler(): HTMLSpanElement {
  const span = document.createElement('span');
  span.ariaHidden = 'true';
  span.style.cssText =
    'position:fixed;top:0;left:0;visibility:hidden;pointer-events:none;white-space:pre;contain:layout style';
  document.documentElement.append(span);
  // A font that has just arrived measures otherwise than the one that stood in for it.
  document.fonts.addEventListener('loadingdone', () => {
    known.clear();
    arrivals += 1;
  });
  return span;
}

/** Names what the font measures like: it is another word once the file of a font has arrived. */
export const widthsOf = (font: FontInUse): string => `${Object.values(font).join()} ${arrivals}`;
