import { type KeyboardEvent, type RefObject, useLayoutEffect, useRef } from 'react';
import { focusableIn, isFocusable, moveFocus } from './moveFocus.ts';
import { moveInGrid } from './rovingFocus.ts';
import { keepsArrows } from './workPlace.ts';

const chosenOne = '.on, .sel, [aria-selected="true"]';

/**
 * Makes one stop of the Tab key out of a group: its last used item. The result goes to the group's element. In a "grid"
 * the arrows go by where the items stand, also out of text fields.
 */
export function useArrowKeys(
  group: RefObject<HTMLElement | null>,
  axis: 'row' | 'column' | 'both' | 'grid' = 'both',
  selector = 'button, a[href], select, input, [data-roving]',
) {
  /** What floats above an item of the group is no part of it. */
  const isOwn = (item: Element) => item.closest('[popover]') === group.current?.closest('[popover]');
  const ownItems = (of: HTMLElement) => {
    const items = focusableIn(of, selector);
    return of.querySelector('[popover]') ? items.filter(isOwn) : items;
  };
  const keepOneStop = (current?: Element | null) => {
    if (!group.current) return;
    const items = ownItems(group.current);
    const stop =
      items.find((item) => item === current) ??
      items.find((item) => item.tabIndex === 0 && item.dataset.stop === '1') ??
      items.find((item) => item.matches(chosenOne)) ??
      items[0];
    for (const item of items) {
      item.tabIndex = item === stop ? 0 : -1;
      item.dataset.stop = item === stop ? '1' : '0';
    }
  };
  const known = useRef<readonly HTMLElement[]>([]);
  const chosen = useRef<HTMLElement | undefined>(undefined);
  // Items may come, go or be enabled with any change. To look whether each one is seen takes longer than most changes.
  useLayoutEffect(() => {
    const items = [...(group.current?.querySelectorAll<HTMLElement>(selector) ?? [])];
    const isSame =
      items.length === known.current.length &&
      items.every(
        (item, at) => item === known.current[at] && (item.dataset.stop || item.matches(':disabled')),
      );
    known.current = items;
    // Whoever comes back begins at what is chosen now, however that was done.
    const now = items.find((item) => item.matches(chosenOne));
    if (now && now !== chosen.current && !group.current?.contains(document.activeElement)) {
      for (const item of items) item.dataset.stop = '0';
      keepOneStop();
    }
    chosen.current = now;
    const stop = items.find((item) => item.dataset.stop === '1');
    if (!isSame || stop?.tabIndex !== 0 || !isFocusable(stop)) keepOneStop();
  });

  return {
    onFocus: (event: { target: Element }) => keepOneStop(event.target),
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
      if (!group.current || !isOwn(event.target as Element) || keepsArrows()) return;
      const items = ownItems(group.current);
      if (axis === 'grid') {
        moveInGrid(event, items);
        return;
      }
      // Text fields, sliders and selects have their own use for these keys.
      if ((event.target as Element).matches('input:not([type=checkbox]), select, textarea')) return;
      moveFocus(event, items, axis);
    },
  };
}
