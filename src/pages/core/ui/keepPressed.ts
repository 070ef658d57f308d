/** So long what a press brings may take to come. */
const SETTLE_MS = 500;

/**
 * What was pressed stays under the pointer when something above it in the scrolling element comes, goes or grows: a second
 * press meets the same. For `ref`.
 */
export function keepPressed(scroller: HTMLElement | null): (() => void) | undefined {
  if (!scroller) return undefined;
  let places = new Map<Element, number>();
  let rest: ReturnType<typeof setTimeout> | undefined;
  /** Within all that scrolls. */
  const topOf = (element: Element) => element.getBoundingClientRect().top + scroller.scrollTop;
  const note = ({ target }: Event) => {
    places = new Map();
    // The browser's own way leaves out what stands at the top, and would come on top of this one.
    scroller.style.overflowAnchor = 'none';
    clearTimeout(rest);
    rest = setTimeout(() => {
      places = new Map();
      scroller.style.overflowAnchor = '';
    }, SETTLE_MS);
    for (let at = target as Element | null; at && at !== scroller; at = at.parentElement) {
      // It stays by itself.
      if (getComputedStyle(at).position === 'sticky') places.clear();
      else places.set(at, topOf(at));
    }
  };
  const settle = () => {
    // What was pressed may be gone; then what it stood in counts.
    const found = [...places].find(([element]) => element.isConnected && element.checkVisibility());
    if (!found) return;
    const [element, top] = found;
    scroller.scrollTop += topOf(element) - top;
    for (const known of places.keys()) places.set(known, topOf(known));
  };
  const changes = new MutationObserver(settle);
  changes.observe(scroller, { childList: true, subtree: true, characterData: true });
  scroller.addEventListener('click', note, true);
  return () => {
    changes.disconnect();
    scroller.removeEventListener('click', note, true);
  };
}
