import { type KeyboardEvent, useEffect, useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { moveSelected } from '../doc/arrange.ts';
import { activeElement, elementsIn } from '../doc/elements.ts';
import { GROUP_KEYS, groupSelected } from '../doc/groups.ts';
import { operations } from '../doc/operations.ts';
import { useBuilder } from '../graphic/builder.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';
import { clipboardOperations } from '../graphic/clipboardOperations.ts';
import { renameLayer } from '../graphic/renamedLayer.ts';
import { useElementName } from '../values/useElementName.ts';
import { pressedKeys } from './pressedKeys.ts';
import { reachable, selectAll } from './selectAll.ts';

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

/** Space takes hold of the canvas, and the question mark opens the list of keys. */
const isTypedSign = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  /^[^\s?]$/u.test(key) && !ctrlKey && !metaKey && !altKey;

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

  /** From an element of a row back to its list. */
  function leave() {
    const { listId } = builder.get().selection;
    builder.select(listId === undefined ? [] : [listId]);
  }

  /** What a double press opens, too: words, the row of a list. */
  function open(canvas: Element) {
    const { ids, listId } = builder.get().selection;
    const id = ids.at(-1);
    const { x, y } = canvas.getBoundingClientRect();
    if (id !== undefined)
      tellCanvasPress({
        kind: 'open',
        client: { x, y },
        element: { id, ...(listId !== undefined && { listId }) },
      });
  }

  function rename(canvas: Element) {
    const [id, ...others] = builder.get().selection.ids;
    if (id !== undefined && others.length === 0 && canvas instanceof HTMLElement) renameLayer(id, canvas);
  }

  /** What is typed writes the words of the selected text anew. */
  function canType(): boolean {
    const { selection } = builder.get();
    const element = selection.ids.length === 1 ? activeElement(builder.draft, selection) : undefined;
    return element?.type === 'text' && !element.locked;
  }

  /** False at either end: there the focus leaves the canvas. */
  function selectNext(way: 1 | -1): boolean {
    const { ids, listId } = builder.get().selection;
    const all = reachable(builder);
    const at = all.findIndex(({ id }) => id === ids.at(-1));
    const next = at < 0 && way < 0 ? all.at(-1) : all[at + way];
    if (!next) return false;
    builder.select([next.id], listId);
    say(nameOf(next));
    return true;
  }

  return (event) => {
    if ((event.target as Element).closest('input, textarea, select, [contenteditable]')) return;
    const keys = pressedKeys(event);
    const arrow = event.ctrlKey || event.metaKey || event.altKey ? undefined : arrows[event.key];
    if (isTypedSign(event) && canType()) {
      open(event.currentTarget);
      // The field that opened hears this one, too, and must get it: nobody else may, or a "1" would cut to another camera.
      event.stopPropagation();
      return;
    }
    const operation = operations.find((one) => one.keys === keys);
    const command = clipboardOperations.find((one) => one.keys === keys);
    if (arrow) nudge(arrow, event.shiftKey ? LARGE_STEP : 1);
    else if (operation) builder.change(operation.edit);
    else if (command) void command.run(builder);
    else if (keys === GROUP_KEYS) builder.change(groupSelected(t));
    else if (keys === 'Mod+A') selectAll(builder);
    else if (keys === 'F2') rename(event.currentTarget);
    else if (keys === 'Escape') return leave();
    else if (keys === 'Enter' && event.target === event.currentTarget) open(event.currentTarget);
    else if (event.key !== 'Tab' || !selectNext(event.shiftKey ? -1 : 1)) return;
    event.preventDefault();
  };
}
