// Tab goes from group to group; within a group the arrow keys move, and Home and End go to its ends.
import { wrap } from '#common/lib/wrap.ts';

type Axis = 'row' | 'column' | 'both';

const steps: Readonly<Record<string, { readonly axis: Axis; readonly step: number }>> = {
  ArrowLeft: { axis: 'row', step: -1 },
  ArrowRight: { axis: 'row', step: 1 },
  ArrowUp: { axis: 'column', step: -1 },
  ArrowDown: { axis: 'column', step: 1 },
};

interface KeyPress {
  readonly key: string;
  readonly altKey: boolean;
  readonly ctrlKey: boolean;
  readonly metaKey: boolean;
  preventDefault: () => void;
}

/** Focuses the next of the items and returns it; null when the key means something else. */
export function moveFocus(
  event: KeyPress,
  items: readonly HTMLElement[],
  axis: Axis = 'both',
): HTMLElement | null {
  if (event.altKey || event.ctrlKey || event.metaKey || items.length === 0) return null;
  const now = items.findIndex((item) => item.contains(document.activeElement));
  const target = placeAfter(event.key, now, items.length, axis);
  const item = target === null ? undefined : items[target];
  if (!item) return null;
  event.preventDefault();
  item.focus();
  return item;
}

function placeAfter(key: string, now: number, count: number, axis: Axis): number | null {
  if (key === 'Home') return 0;
  if (key === 'End') return count - 1;
  const move = steps[key];
  if (!move || (axis !== 'both' && move.axis !== axis)) return null;
  if (now < 0) return move.step > 0 ? 0 : count - 1;
  return wrap(now + move.step, count);
}

const pressable =
  'button, a[href], input, select, textarea, [tabindex]:not([tabindex="-1"]), [data-roving][tabindex]';

/** What can take the focus now, in the order of the page. */
export function focusableIn(container: Element, selector = pressable): HTMLElement[] {
  return [...container.querySelectorAll<HTMLElement>(selector)].filter(isFocusable);
}

export const isFocusable = (item: HTMLElement) =>
  !item.matches(':disabled, [inert] *') && item.checkVisibility({ visibilityProperty: true });
