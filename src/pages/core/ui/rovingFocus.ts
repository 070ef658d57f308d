// The arrow keys among buttons that stand in several rows, and out of text fields between them.
import type { KeyboardEvent } from 'react';

type Direction = 'first' | 'last' | 'prev' | 'next' | 'up' | 'down';

const directions: Readonly<Record<string, Direction | undefined>> = {
  Home: 'first',
  End: 'last',
  ArrowLeft: 'prev',
  ArrowRight: 'next',
  ArrowUp: 'up',
  ArrowDown: 'down',
};

type Box = Pick<DOMRect, 'top' | 'left' | 'width' | 'height'>;

/** Middles that are nearer than this stand in one row; px. */
const SAME_ROW = 4;

/** The item in that direction, by where the items stand; -1 at the ends. */
export function nextRovingIndex(boxes: readonly Box[], index: number, direction: Direction): number {
  const from = boxes[index];
  if (!from) return -1;
  if (direction === 'first') return 0;
  if (direction === 'last') return boxes.length - 1;
  const isLaidOut = boxes.some(({ top, left }) => top !== from.top || left !== from.left);
  if (direction === 'prev' || (direction === 'up' && !isLaidOut)) return index - 1;
  if (direction === 'next' || (direction === 'down' && !isLaidOut))
    return index + 1 < boxes.length ? index + 1 : -1;

  const middles = boxes.map(({ top, left, width, height }) => ({ x: left + width / 2, y: top + height / 2 }));
  const { x, y } = middles[index] as { x: number; y: number };
  const ahead = direction === 'down' ? 1 : -1;
  const distances = middles.map((middle) => (middle.y - y) * ahead);
  const nearest = Math.min(...distances.filter((distance) => distance > 1));
  let found = -1;
  for (const [at, middle] of middles.entries()) {
    const distance = distances[at] as number;
    if (distance <= 1 || distance > nearest + SAME_ROW) continue;
    const best = middles[found];
    if (!best || Math.abs(middle.x - x) < Math.abs(best.x - x)) found = at;
  }
  return found;
}

/** Moves the focus among the items, without going around at the ends. True when the key was meant for that. */
export function moveInGrid(event: KeyboardEvent, items: readonly HTMLElement[]): boolean {
  const { altKey, ctrlKey, metaKey, shiftKey, target } = event;
  if (altKey || ctrlKey || metaKey) return false;
  if (target instanceof HTMLInputElement && target.type !== 'checkbox')
    return leaveField(event, items, target);
  const direction = directions[event.key];
  const index = items.findIndex((item) => item.contains(target as Node));
  if (!direction || shiftKey || index < 0) return false;
  const boxes = items.map((item) => item.getBoundingClientRect());
  items[nextRovingIndex(boxes, index, direction)]?.focus();
  event.preventDefault();
  return true;
}

/**
 * A text field keeps the arrow keys until its caret stands at the end. Escape leads back to the buttons; in what floats
 * it closes that, as everywhere.
 */
function leaveField(event: KeyboardEvent, items: readonly HTMLElement[], field: HTMLInputElement): boolean {
  const index = items.indexOf(field);
  const isButton = (item: HTMLElement) => item instanceof HTMLButtonElement;
  let next: HTMLElement | undefined;
  if (event.key === 'Escape') {
    if (field.closest('[popover]')) return false;
    next = items.slice(0, index).findLast(isButton) ?? items.slice(index + 1).find(isButton);
  } else if ((event.key === 'ArrowLeft' || event.key === 'ArrowRight') && !event.shiftKey) {
    const { selectionStart, selectionEnd, value } = field;
    const end = event.key === 'ArrowLeft' ? 0 : value.length;
    if (selectionStart !== null && (selectionStart !== selectionEnd || selectionStart !== end)) return false;
    next = items[index + (event.key === 'ArrowLeft' ? -1 : 1)];
  }
  if (index < 0 || !next) return false;
  event.preventDefault();
  event.stopPropagation();
  next.focus();
  return true;
}
