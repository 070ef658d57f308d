/*
 * Turns presses, clicks and focus among the rows of a table into focus moves, choices and calls of
 * the table's own callbacks. An event finds its row through the `data-key` of the nearest `tr`. A
 * move by key notes the wanted row, makes it the Tab stop and scrolls if it isn't drawn; the
 * effect after a render then gives it the focus. The choice itself belongs to the caller: it comes
 * in as `chosen` and goes out as a new set through `onChoose`.
 */
import { type KeyboardEvent, type MouseEvent, useLayoutEffect, useRef, useState } from 'react';
import { wrap } from '#common/lib/wrap.ts';
import { scrollerOf } from '../scrollerOf.ts';
import type { Line } from './rowOrder.ts';
import { type RowWindow, topInside } from './useRowWindow.ts';

type Key = string | number;

interface Facts<R> {
  readonly body: HTMLElement | null;
  /** As they stand. */
  readonly rows: readonly R[];
  /**
   * `seen` counts these and not `rows`: a line without a `row` takes up a place too.
   */
  readonly lines: readonly Line<R>[];
  readonly seen: RowWindow;
  readonly keyOf: (row: R) => Key;
  readonly chosen: ReadonlySet<Key> | undefined;
  readonly onOpen: ((row: R) => void) | undefined;
  readonly onPick: ((row: R) => void) | undefined;
  readonly onChoose: ((keys: ReadonlySet<Key>) => void) | undefined;
  /**
   * When false, only the keys rest; clicks still pick, choose and open.
   */
  readonly isAlive: boolean;
}

/** Hand and keys among the rows of a table. They are one stop of the Tab key. */
export function useRowKeys<R>(facts: Facts<R>) {
  const { body, rows, lines, seen, keyOf, chosen, onOpen, onPick, onChoose, isAlive } = facts;
  const [lastStop, setStop] = useState<Key | null>(null);
  const drawn = lines.slice(seen.from, seen.to).flatMap((line) => ('row' in line ? [keyOf(line.row)] : []));
  // Once the last stop is scrolled out of the drawn lines or its row is gone, the first drawn row
  // stands in, so that Tab still finds a way in.
  const stop = lastStop !== null && drawn.includes(lastStop) ? lastStop : drawn[0];
  /** A row that was clicked has the focus too, but Enter isn't meant for it. */
  const isClicked = useRef(false);
  /** Where a choice with Shift begins. */
  const from = useRef<Key | null>(null);
  const wanted = useRef<Key | null>(null);

  // The row may have to be drawn first.
  useLayoutEffect(() => {
    // Without an element yet, `wanted` stays set and a later render tries again.
    const row = wanted.current !== null && elementOf(wanted.current);
    if (!row) return;
    wanted.current = null;
    row.focus({ preventScroll: true });
    row.scrollIntoView({ block: 'nearest' });
  });

  const elementOf = (key: Key) =>
    body?.querySelector<HTMLElement>(`tr[data-key="${CSS.escape(String(key))}"]`) ?? null;
  const rowAt = (target: EventTarget): R | undefined => {
    const key = (target as Element).closest<HTMLElement>('tr[data-key]')?.dataset.key;
    // The attribute holds text, so a number as key must be compared as text too.
    return key === undefined ? undefined : rows.find((row) => String(keyOf(row)) === key);
  };

  const goTo = (key: Key) => {
    wanted.current = key;
    isClicked.current = false;
    setStop(key);
    if (!body || elementOf(key)) return;
    const line = lines.findIndex((one) => 'row' in one && keyOf(one.row) === key);
    const scroller = scrollerOf(body);
    const top = topInside(body.closest('table') ?? body, scroller) + line * seen.height;
    // `top` is a distance from where the scroller stands now, hence added. With `top` 1000 and a
    // height of 400 it moves by 800, which leaves the row near the middle.
    scroller.scrollTop += top - scroller.clientHeight / 2;
  };

  const choose = (key: Key, isMore: boolean, isRange: boolean) => {
    if (!onChoose) return;
    const keys = rows.map(keyOf);
    if (isRange && from.current !== null) {
      // Sorted, so a range can also run upwards: from place 3 to place 1 gives [1, 3], and the
      // slice takes 1, 2 and 3. `from` stays, so the next Shift starts at the same row.
      const ends = [keys.indexOf(from.current), keys.indexOf(key)].sort((a, b) => a - b);
      onChoose(new Set([...(isMore ? (chosen ?? []) : []), ...keys.slice(ends[0], (ends[1] ?? 0) + 1)]));
      return;
    }
    from.current = key;
    const next = new Set(isMore ? chosen : []);
    if (isMore && chosen?.has(key)) next.delete(key);
    else next.add(key);
    onChoose(next);
  };

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const target = event.target as HTMLElement;
    // Text fields, sliders and selects have their own use for these keys.
    if (!isAlive || target.matches('input:not([type=checkbox]), select, textarea')) return;
    const row = rowAt(target);
    if (row === undefined) return;
    const key = keyOf(row);
    // False for a button or box inside the row, which keeps its own Enter and Space.
    const isOnRow = target.dataset.key !== undefined;
    const hasCommand = event.ctrlKey || event.metaKey;
    if (event.key === 'Enter' && isOnRow && (onChoose || !isClicked.current)) {
      event.preventDefault();
      (onOpen ?? onPick)?.(row);
    } else if (event.key === ' ' && isOnRow && onChoose) {
      event.preventDefault();
      choose(key, true, event.shiftKey);
    } else if (event.key === 'a' && hasCommand && onChoose) {
      event.preventDefault();
      onChoose(new Set(rows.map(keyOf)));
    } else if (!event.altKey && !hasCommand) {
      // Two rows less than fit, so some stay in sight: 480 px at 24 px a row gives 18.
      const page = Math.max(1, Math.floor((body ? scrollerOf(body).clientHeight : 0) / seen.height) - 2);
      const next = placeAfter(event.key, rows.indexOf(row), rows.length, page);
      const nextRow = next === null ? undefined : rows[next];
      // Other keys end here with their default intact.
      if (nextRow === undefined) return;
      event.preventDefault();
      goTo(keyOf(nextRow));
      if (event.shiftKey) choose(keyOf(nextRow), false, true);
    }
  };

  const hand = {
    onFocus: (event: { target: EventTarget }) => {
      const row = rowAt(event.target);
      if (row !== undefined) setStop(keyOf(row));
    },
    onBlur: () => {
      isClicked.current = false;
    },
    onPointerDownCapture: () => {
      isClicked.current = true;
    },
    onClick: (event: MouseEvent) => {
      const row = isControl(event.target) ? undefined : rowAt(event.target);
      if (row === undefined) return;
      onPick?.(row);
      choose(keyOf(row), event.ctrlKey || event.metaKey, event.shiftKey);
    },
    // Both clicks have come through `onClick` before this.
    onDoubleClick: (event: MouseEvent) => {
      const row = isControl(event.target) ? undefined : rowAt(event.target);
      if (row !== undefined) onOpen?.(row);
    },
  };
  return { stop, rowAt, onKeyDown, hand };
}

/** It has its own use for a press. */
function isControl(target: EventTarget): boolean {
  return (target as Element).closest('button, a, input, select, textarea, label') !== null;
}

function placeAfter(key: string, now: number, count: number, page: number): number | null {
  if (key === 'ArrowDown') return wrap(now + 1, count);
  if (key === 'ArrowUp') return wrap(now - 1, count);
  if (key === 'Home') return 0;
  if (key === 'End') return count - 1;
  // Stops at the end: from 45 of 50 rows, a page of 18 leads to 49.
  if (key === 'PageDown') return Math.min(count - 1, now + page);
  if (key === 'PageUp') return Math.max(0, now - page);
  return null;
}
