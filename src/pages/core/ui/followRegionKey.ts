// F6 takes the focus to the next region of the window, Shift+F6 to the one before: those are the elements marked
// "data-region". Each gets the focus where it had it last.
import { wrap } from '#common/lib/wrap.ts';
import { focusableIn } from './moveFocus.ts';

export function followRegionKey(page: Document): () => void {
  const lastUsed = new WeakMap<Element, HTMLElement>();

  const onFocus = ({ target }: FocusEvent) => {
    if (!(target instanceof HTMLElement)) return;
    const region = target.closest('[data-region]');
    if (region && region !== target) lastUsed.set(region, target);
  };
  const onKey = (event: KeyboardEvent) => {
    if (event.key !== 'F6' || event.ctrlKey || event.altKey || event.metaKey) return;
    const regions = [...page.querySelectorAll('[data-region]')].filter(
      (region) => focusableIn(region).length > 0,
    );
    if (regions.length === 0) return;
    event.preventDefault();
    const now = regions.findLastIndex((region) => region.contains(page.activeElement));
    const step = event.shiftKey ? -1 : 1;
    const next = regions[wrap(Math.max(now, step < 0 ? 0 : -1) + step, regions.length)];
    if (!next) return;
    const last = lastUsed.get(next);
    const keys = focusableIn(next);
    // Beside the title of a panel stands what closes it: nobody goes there for that.
    const first = keys.find((key) => !key.closest('header')) ?? keys[0];
    (last?.isConnected && last.checkVisibility() ? last : first)?.focus();
  };
  page.addEventListener('focusin', onFocus);
  page.addEventListener('keydown', onKey);
  return () => {
    page.removeEventListener('focusin', onFocus);
    page.removeEventListener('keydown', onKey);
  };
}
