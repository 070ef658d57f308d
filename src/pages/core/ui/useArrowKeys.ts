import { type KeyboardEvent, type RefObject, useLayoutEffect } from 'react';
import { focusableIn, moveFocus } from './moveFocus.ts';

/** Makes one stop of the Tab key out of a group: its last used item. The result goes to the group's element. */
export function useArrowKeys(
  group: RefObject<HTMLElement | null>,
  axis: 'row' | 'column' | 'both' = 'both',
  selector = 'button, a[href], select, input, [data-roving]',
) {
  // Items may have come or gone with any change.
  useLayoutEffect(() => lookAfterDrawing(group, selector));

  return {
    onFocus: (event: { target: Element }) =>
      group.current && keepOneStop(findStop(group.current, selector, event.target)),
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
      // Text fields, sliders and selects have their own use for these keys.
      if (!group.current || (event.target as Element).matches('input:not([type=checkbox]), select, textarea'))
        return;
      moveFocus(event, focusableIn(group.current, selector), axis);
    },
  };
}

interface Stop {
  items: readonly HTMLElement[];
  stop: HTMLElement | undefined;
}

function findStop(group: HTMLElement, selector: string, current?: Element): Stop {
  const items = focusableIn(group, selector);
  const stop =
    items.find((item) => item === current) ??
    items.find((item) => item.tabIndex === 0 && item.dataset.stop === '1') ??
    items.find((item) => item.matches('.on, .sel, [aria-selected="true"]')) ??
    items[0];
  return { items, stop };
}

function keepOneStop({ items, stop }: Stop): void {
  for (const item of items) {
    item.tabIndex = item === stop ? 0 : -1;
    item.dataset.stop = item === stop ? '1' : '0';
  }
}

/** Groups that were drawn just now, with their selectors. */
const drawn = new Map<RefObject<HTMLElement | null>, string>();

/** All groups are read before any is changed: else the browser works out the styles of the window anew for each. */
function lookAfterDrawing(group: RefObject<HTMLElement | null>, selector: string): void {
  if (drawn.size === 0) {
    queueMicrotask(() => {
      const stops = [...drawn].flatMap(([{ current }, own]) => (current ? findStop(current, own) : []));
      drawn.clear();
      stops.forEach(keepOneStop);
    });
  }
  drawn.set(group, selector);
}
