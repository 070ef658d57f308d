// The keyboard goes into a panel that was opened, and back to where it came from.
import { focusableIn } from '../../core/ui/moveFocus.ts';

/** Of the panel that is open. */
export const panelElementId = 'studio-panel';

/** Longer nobody waits for the keyboard: he has gone on by himself. */
const waitMs = 2000;

/** `isAsked`: something else asked for the panel, so its title takes the focus where nothing can. Answers the end of it. */
export function focusInto(panel: HTMLElement, isAsked: boolean): () => void {
  let holder = document.activeElement;
  const focusFirst = () => {
    const target = firstIn(panel);
    if (!target || target === holder) return;
    target.focus({ preventScroll: true });
    holder = document.activeElement;
  };

  // Its content comes bit by bit, and not from above: the first control may be a later one at first.
  const stop = () => {
    changes.disconnect();
    clearTimeout(timer);
    for (const type of ['keydown', 'pointerdown']) document.removeEventListener(type, stop, true);
  };
  const changes = new MutationObserver(() => {
    if (document.activeElement === holder || !holder?.isConnected) focusFirst();
    else stop();
  });
  const before = holder;
  focusFirst();
  changes.observe(panel, { childList: true, subtree: true });
  for (const type of ['keydown', 'pointerdown']) document.addEventListener(type, stop, true);
  const timer = setTimeout(() => {
    stop();
    if (isAsked && document.activeElement === before)
      panel.querySelector<HTMLElement>('.studio-panel-title')?.focus();
  }, waitMs);
  return stop;
}

/** Its search, also one further down, else the first control of its body. */
function firstIn(panel: HTMLElement): HTMLElement | undefined {
  const search = panel.querySelector<HTMLElement>('input[inputmode=search]');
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
