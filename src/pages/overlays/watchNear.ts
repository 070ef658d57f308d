// Pages with a hundred pictures draw only those that are seen or about to be, one after another, so that scrolling stays
// smooth and a page that lies behind another costs nothing.

type OnChange = (isNear: boolean) => void;

/** Beyond the edges of whatever scrolls. */
const MARGIN = '300px';
/** Who scrolls to and fro finds them as they were. */
const LEAVE_MS = 1500;
/** A page that is never idle draws them all the same. */
const LONGEST_WAIT_MS = 100;
/** Most pictures are drawn in less. */
const ENOUGH_MS = 10;

interface Watched {
  readonly onChange: OnChange;
  isNear: boolean;
  leaving?: ReturnType<typeof setTimeout> | undefined;
}

const watched = new Map<Element, Watched>();
const waiting = new Set<Element>();
let observer: IntersectionObserver | undefined;
let request = 0;

/** Tells when the element comes near the visible part, and when it has been away for a while. Answers the end of it. */
export function watchNear(element: Element, onChange: OnChange): () => void {
  observer ??= new IntersectionObserver(follow, { rootMargin: MARGIN, scrollMargin: MARGIN });
  watched.set(element, { onChange, isNear: false });
  observer.observe(element);
  return () => {
    clearTimeout(watched.get(element)?.leaving);
    watched.delete(element);
    waiting.delete(element);
    observer?.unobserve(element);
  };
}

function follow(entries: readonly IntersectionObserverEntry[]): void {
  for (const { target, isIntersecting } of entries) {
    const entry = watched.get(target);
    if (!entry) continue;
    clearTimeout(entry.leaving);
    if (isIntersecting && !entry.isNear) waiting.add(target);
    if (isIntersecting) continue;
    waiting.delete(target);
    if (entry.isNear) entry.leaving = setTimeout(() => tell(entry, false), LEAVE_MS);
  }
  showNext();
}

/** As many at a time as the page has leisure for. */
function showNext(): void {
  if (request !== 0 || waiting.size === 0) return;
  request = requestIdleCallback(
    (leisure) => {
      request = 0;
      for (const next of waiting) {
        waiting.delete(next);
        const entry = watched.get(next);
        if (entry) tell(entry, true);
        if (leisure.timeRemaining() < ENOUGH_MS) break;
      }
      showNext();
    },
    { timeout: LONGEST_WAIT_MS },
  );
}

function tell(entry: Watched, isNear: boolean): void {
  entry.isNear = isNear;
  entry.onChange(isNear);
}
