/*
 * Shows items as numbered rows and reports each change of order as a whole new array. It keeps no
 * order itself: the rows move only when the owner passes the new `items` back in. Dragging and the
 * arrows both go through `moved`, which copies the list and leaves the owner's array as it was. An
 * arrow also notes its row and direction in a ref, which the layout effect reads after the next
 * render to put the focus back.
 */
import './ui.css';
import './uiTexts.ts';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button } from './Button.tsx';
import { type DraggedRow, useDragOrder } from './useDragOrder.ts';

interface Props<T> {
  label: string;
  items: readonly T[];
  /**
   * Must be unique in the list: it is the React key and also how the moved row is found again in
   * the page.
   */
  keyOf: (item: T) => string;
  nameOf: (item: T) => string;
  onMove: (items: T[]) => void;
  onRemove?: (item: T) => void;
  /** Those that can't be removed. */
  isKept?: (item: T) => boolean;
  /** Controls of each row, before its arrows. */
  children?: (item: T) => ReactNode;
  upLabel?: string;
  downLabel?: string;
}

/** A list that the operator puts in order, by dragging or with its arrows. */
export function OrderList<T>(props: Props<T>) {
  const { label, items, keyOf, nameOf, onMove, onRemove, isKept, children } = props;
  const t = useTranslate();
  const list = useRef<HTMLOListElement>(null);
  // `to` counts as the row's final index, with the row already taken out of its old place.
  const drag = useDragOrder(list, (from, to) => onMove(moved(items, from, to - from)));
  const pressed = useRef<{ key: string; step: number } | null>(null);

  // The focus goes along with the moved row, so that pressing again moves it on.
  useLayoutEffect(() => {
    const last = pressed.current;
    // The effect runs after every render, so the note is used once; otherwise later renders would
    // pull the focus back here.
    pressed.current = null;
    if (!last) return;
    const row = [...(list.current?.children ?? [])].find(
      (entry) => entry.getAttribute('data-key') === last.key,
    );
    const arrows = [...(row?.querySelectorAll<HTMLButtonElement>('[data-step]') ?? [])];
    const same = arrows.find((arrow) => Number(arrow.dataset.step) === last.step && !arrow.disabled);
    // At either end the same arrow is disabled and can't take the focus. The second of three rows,
    // moved down, becomes the last, so its up arrow gets it.
    (same ?? arrows.find((arrow) => !arrow.disabled))?.focus();
  });

  const arrow = (item: T, index: number, step: 1 | -1) => {
    const words = step < 0 ? (props.upLabel ?? t('ui.up')) : (props.downLabel ?? t('ui.down'));
    return (
      <Button
        kind="quiet"
        size="s"
        icon={step < 0 ? 'arrow-up' : 'arrow-down'}
        aria-label={`${nameOf(item)}: ${words}`}
        title={words}
        data-step={step}
        disabled={!items[index + step]}
        onClick={() => {
          pressed.current = { key: keyOf(item), step };
          onMove(moved(items, index, step));
        }}
      />
    );
  };
  return (
    <ol ref={list} className="ui-order" aria-label={label}>
      {items.map((item, index) => (
        <li
          key={keyOf(item)}
          data-key={keyOf(item)}
          className={dragClass(drag.dragged, index, items.length)}
          onPointerDown={(event) => drag.start(event, index)}
        >
          <span className="ui-order-place">{index + 1}</span>
          <span className="ui-order-text">{nameOf(item)}</span>
          {children?.(item)}
          <span className="ui-group joined">
            {arrow(item, index, -1)}
            {arrow(item, index, 1)}
          </span>
          {onRemove && !isKept?.(item) && (
            <Button
              kind="quiet"
              size="s"
              icon="x"
              aria-label={`${nameOf(item)}: ${t('ui.remove')}`}
              title={t('ui.remove')}
              onClick={() => onRemove(item)}
            />
          )}
        </li>
      ))}
    </ol>
  );
}

function dragClass(dragged: DraggedRow | null, index: number, count: number): string | undefined {
  if (!dragged) return undefined;
  if (dragged.from === index) return 'dragged';
  if (dragged.before === index) return 'lands-above';
  // No row follows the last place, so the last row marks it from below: with 3 rows, `before` is 3
  // and index 2 gets the class.
  return dragged.before === count && index === count - 1 ? 'lands-below' : undefined;
}

/** The items with one of them so many steps further down. */
function moved<T>(items: readonly T[], index: number, step: number): T[] {
  const next = [...items];
  // The inner splice runs first, so the target index counts without the item: a, b, c, d with
  // index 0 and step 2 gives b, c, a, d.
  next.splice(index + step, 0, ...next.splice(index, 1));
  return next;
}
