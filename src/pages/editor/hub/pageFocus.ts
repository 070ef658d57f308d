// Where the keyboard goes when a page of the home opens: to the card that was opened last, else to the page's heading.

/** Of the list of designs. */
let opened: string | null = null;

export function noteOpenedCard(key: string | null): void {
  opened = key;
}

const PERIOD_MS = 50;
/** In which lists usually arrive. */
const CARD_MS = 1000;
const LAST_MS = 4000;

/** Answers the end of it. */
export function focusPage(page: Element): () => void {
  const key = opened;
  opened = null;
  return focusWhenFree((passedMs) => {
    const card = key === null ? null : page.querySelector<HTMLElement>(`[data-design="${CSS.escape(key)}"]`);
    const heading = page.querySelector<HTMLElement>('[data-hub-heading]');
    return card ?? (key === null || passedMs > CARD_MS ? heading : null);
  });
}

/** As soon as it is found, unless somebody has gone on by himself. Answers the end of it. */
export function focusWhenFree(
  find: (passedMs: number) => HTMLElement | null,
  options?: FocusOptions,
): () => void {
  const began = Date.now();
  const timer = setInterval(look, PERIOD_MS);
  const stop = () => clearInterval(timer);
  look();
  return stop;

  function look() {
    const now = document.activeElement;
    const passed = Date.now() - began;
    // The key that led here has done its part.
    const isFree = !now || now === document.body || !now.checkVisibility() || now.closest('.hub-pages');
    const target = find(passed);
    if (isFree) target?.focus(options);
    if (!isFree || target || passed > LAST_MS) stop();
  }
}
