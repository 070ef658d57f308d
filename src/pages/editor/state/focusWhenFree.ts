const PERIOD_MS = 50;
const LAST_MS = 4000;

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
