// The keyboard goes into a panel that was opened, and back to where it came from.
import { focusableIn } from '../../core/ui/moveFocus.ts';

/** Of the panel that is open. */
export const panelElementId = 'studio-panel';

/** Longer nobody waits for the keyboard: he has gone on by himself. */
const waitMs = 2000;

/** `isAsked`: something else asked for the panel, so its title takes the focus where nothing can. Answers the end of it. */
export function focusInto(panel: HTMLElement, isAsked: boolean): () => void {
  const before = document.activeElement;
  const tryNow = () => {
    const target = firstIn(panel);
    target?.focus({ preventScroll: true });
    return target !== undefined;
  };
  if (tryNow()) return () => {};

  // Its content is on its way.
  const stop = () => {
    changes.disconnect();
    clearTimeout(timer);
  };
  const changes = new MutationObserver(() => {
    if (document.activeElement !== before || tryNow()) stop();
  });
  changes.observe(panel, { childList: true, subtree: true });
  const timer = setTimeout(() => {
    stop();
    if (isAsked && document.activeElement === before)
      panel.querySelector<HTMLElement>('.studio-panel-title')?.focus();
  }, waitMs);
  return stop;
}

/** Its search, else the first control of its body. */
function firstIn(panel: HTMLElement): HTMLElement | undefined {
  const search = panel.querySelector<HTMLElement>('.studio-panel-search input');
  if (search) return search;
  const body = panel.querySelector('.studio-panel-body');
  return body ? focusableIn(body)[0] : undefined;
}

/** Only when the closed panel has taken the focus with it. */
export function giveFocusBack(asker: Element | null): void {
  const { activeElement, body } = document;
  const isLost = activeElement === null || activeElement === body || !activeElement.checkVisibility();
  if (isLost && asker instanceof HTMLElement && asker.isConnected) asker.focus({ preventScroll: true });
}
