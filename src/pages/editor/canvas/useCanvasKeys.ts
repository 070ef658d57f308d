import { type KeyboardEvent, useEffect, useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { moveSelected } from '../doc/arrange.ts';
import { elementsIn } from '../doc/elements.ts';
import { operations } from '../doc/operations.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useElementName } from '../values/useElementName.ts';
import { pressedKeys } from './pressedKeys.ts';

const arrows: Readonly<Record<string, readonly [number, number] | undefined>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
/** With Shift. */
const LARGE_STEP = 10;
/** After the last of many presses the new place is read out, once, in ms. */
const SETTLE_MS = 500;

/** Undo and redo are the studio's. `say` hears what is to be read out. */
export function useCanvasKeys(say: (text: string) => void): (event: KeyboardEvent) => void {
  const t = useTranslate();
  const nameOf = useElementName();
  const builder = useBuilder();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  function sayPlace() {
    const { ids, listId } = builder.get().selection;
    const [element, ...others] = elementsIn(builder.draft, listId).filter(({ id }) => ids.includes(id));
    if (!element) return;
    const { x, y } = element.frame;
    if (others.length > 0) say(t('control.builder.canvas.movedMany', { n: others.length + 1 }));
    else
      say(
        t('control.builder.canvas.moved', {
          name: nameOf(element),
          x: Math.round(x),
          y: Math.round(y),
        }),
      );
  }

  function nudge([x, y]: readonly [number, number], px: number) {
    builder.change(moveSelected(x * px, y * px), 'nudge');
    clearTimeout(timer.current);
    timer.current = setTimeout(sayPlace, SETTLE_MS);
  }

  function selectAll() {
    const { selection, hiddenIds } = builder.get();
    const { listId } = selection;
    const all = elementsIn(builder.draft, listId);
    const free = listId === undefined ? all.filter(({ id, locked }) => !locked && !hiddenIds.has(id)) : all;
    if (free.length > 0)
      builder.select(
        free.map(({ id }) => id),
        listId,
      );
  }

  return (event) => {
    const target = event.target as HTMLElement;
    if (target.closest('input, textarea, select, [contenteditable]')) return;
    const keys = pressedKeys(event);
    const arrow = arrows[event.key];
    const operation = operations.find((one) => one.keys === keys);
    if (arrow && !event.ctrlKey && !event.metaKey && !event.altKey)
      nudge(arrow, event.shiftKey ? LARGE_STEP : 1);
    else if (operation) builder.change(operation.edit);
    else if (keys === 'Mod+A') selectAll();
    else if (keys === 'Escape') return builder.select([]);
    else return;
    event.preventDefault();
  };
}
