// The keyboard stays where it was when its key goes away or is switched off.
import { focusableIn, isFocusable } from './moveFocus.ts';
import { backToWork } from './workPlace.ts';

/** Whoever closes a panel or a dialog gives the focus back himself. */
const waitMs = 60;

interface Place {
  readonly node: Element;
  readonly parent: Element;
  readonly index: number;
}

/** For all that stands in this element. Answers the end of it. */
export function keepFocus(root: HTMLElement): () => void {
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const onLeave = ({ target, relatedTarget }: FocusEvent) => {
    if (relatedTarget || !(target instanceof HTMLElement)) return;
    const canvas = target.closest<HTMLElement>('[role=application]');
    const places = placesOf(target, root);
    const timer = setTimeout(() => {
      timers.delete(timer);
      const isLost = document.activeElement === document.body && !(target.isConnected && isFocusable(target));
      if (!isLost) return;
      const next = canvas?.isConnected ? canvas : nextTo(target, places);
      if (next) next.focus({ preventScroll: true });
      else if (root.isConnected) backToWork(root.querySelector('[data-work]') ?? root);
    }, waitMs);
    timers.add(timer);
  };
  root.addEventListener('focusout', onLeave);
  return () => {
    root.removeEventListener('focusout', onLeave);
    for (const timer of timers) clearTimeout(timer);
  };
}

/** Where it stands, from the inside out, within its part of the page. */
function placesOf(target: Element, root: Element): readonly Place[] {
  const places: Place[] = [];
  for (let node = target; node !== root && !node.matches('[data-region], [role=dialog]'); ) {
    const parent = node.parentElement;
    if (!parent) break;
    places.push({ node, parent, index: [...parent.children].indexOf(node) });
    node = parent;
  }
  return places;
}

/** What stands in its place now, else the nearest before it, else further out. In a row like its own: the same key. */
function nextTo(target: Element, places: readonly Place[]): HTMLElement | undefined {
  for (const { node, parent, index } of places) {
    if (!parent.isConnected) continue;
    const keysOf = (row: Element) => [...(row.matches(keys) ? [row] : []), ...row.querySelectorAll(keys)];
    const own = keysOf(node);
    const now = [...parent.children];
    for (const row of [...now.slice(index), ...now.slice(0, index).reverse()]) {
      const pressable = (row.matches(keys) ? [row as HTMLElement] : focusableIn(row)).filter(isFocusable);
      // Of a row of choices the one in use comes first: another would change it with the next press.
      const free = pressable.toSorted((a, b) => Number(b.tabIndex >= 0) - Number(a.tabIndex >= 0));
      const all = keysOf(row);
      // The first key of a row that has more of them may do something else: whoever presses Enter again must not meet it.
      const same =
        all.length === own.length ? all[own.indexOf(target)] : all.find((key) => isSaidAlike(key, target));
      const found = free.find((key) => key === same) ?? free.find((key) => !key.matches(typed)) ?? free[0];
      if (found) return found;
    }
    if (parent instanceof HTMLElement && parent.tabIndex === -1 && parent.hasAttribute('tabindex'))
      return parent;
  }
  return undefined;
}

const isSaidAlike = (a: Element, b: Element) => a.textContent !== '' && a.textContent === b.textContent;

const keys = 'button, a[href], input, select, textarea, [tabindex]';
const typed = 'input, textarea';
