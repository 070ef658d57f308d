import { useEffect, useRef, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { boundsOf } from '../canvas/fit.ts';
import { groundOf } from '../canvas/gestures/hand.ts';
import { SELECTION_BOX_PX } from '../canvas/SelectionBox.tsx';
import { drawnBounds } from '../doc/place/drawn.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasPlace } from '../graphic/canvasPlace.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';
import { type CanvasView, dragged, useCanvasView } from '../graphic/canvasView.ts';
import { useStore } from '../state/store.ts';
import { type Command, type CommandId, columnCommands, commandOf } from './commands.ts';
import { placeKeys } from './placeKeys.ts';
import './toolbar.css';

/** Pixels of the screen: a key, and the edge around all of them. */
const KEY = 24;
const EDGE = 3;
/** From the selection; further out where they would lie on its handles. */
const GAP = 8;
const BEYOND = { turn: 40, slant: 40, box: SELECTION_BOX_PX + 12 } as const;
/** A handle, from its middle. */
const HANDLE = 10;
/** Who opens a row by a double press often presses once more; by then the keys may lie under the pointer. */
const ROW_OPENED_MS = 600;

/**
 * The few things that are done most with what is selected, beside it. They are for the pointer: on the keyboard all of
 * them have keys of their own.
 */
export function SelectionKeys() {
  const t = useTranslate();
  const builder = useBuilder();
  const { scale, toStage } = useCanvasView();
  const [layer, setLayer] = useState<Element | null>(null);
  // Scrolled or zoomed, they may have to stand elsewhere.
  const isSeen = useStore(canvasPlace, ({ view }) => view) !== null;
  const isDragged = useStore(dragged, (frames) => frames !== null);
  const doc = useGraphic((draft, { tried }) => tried ?? draft);
  const { ids, listId } = useGraphic((_, { selection }) => selection);
  const openedAt = useRef(Number.NEGATIVE_INFINITY);
  useEffect(() => {
    if (listId !== undefined) openedAt.current = performance.now();
  }, [listId]);
  if (ids.length === 0 || isDragged || !isSeen) return null;

  const { elements, origin, box } = groundOf(doc, listId);
  const chosen = boundsOf(elements.filter(({ id }) => ids.includes(id)));
  if (!chosen) return null;
  const columns = listId === undefined ? [] : columnCommands;
  const sides = columns.map((id) => commandOf(id, { builder, t }));
  const isColumn = sides.some((side) => side && !side.disabled);
  const keys: readonly CommandId[] = [...(isColumn ? columns : []), 'duplicate', 'delete'];

  const px = 1 / scale;
  const size = { w: ((keys.length + 1) * KEY + 2 * EDGE) * px, h: (KEY + 2 * EDGE) * px };
  const selection = { ...chosen, x: chosen.x + origin.x, y: chosen.y + origin.y };
  // Over a row stands what it is, and often the title of the list.
  const overRow =
    listId === undefined ? [] : [{ ...origin, y: origin.y - size.h - GAP * px, w: box.w, h: size.h }];
  const others = elements
    .filter(({ id, off }) => !off && !ids.includes(id))
    .map(({ frame, style }) => drawnBounds(frame, style))
    .map((frame) => ({ ...frame, x: frame.x + origin.x, y: frame.y + origin.y }));
  const hasHandles = listId === undefined && ids.length === 1;
  const isNarrow = hasHandles && selection.w / 2 < size.w + HANDLE * px;
  const isLow = hasHandles && selection.h / 2 < size.h + HANDLE * px;
  const least = ids.length > 1 ? BEYOND.box : GAP;
  const gap = { x: (isLow ? BEYOND.slant : least) * px, y: (isNarrow ? BEYOND.turn : least) * px };
  const { x, y } = placeKeys(
    { selection, others: [...others, ...overRow], view: seenRoom(layer, toStage) },
    size,
    gap,
  );
  return (
    <div
      ref={setLayer}
      role="toolbar"
      aria-label={t('control.builder.menu.aria')}
      className="tb-keys"
      style={{ left: x, top: y }}
      onPointerDown={(event) => event.stopPropagation()}
      // The canvas keeps the keyboard.
      onMouseDown={(event) => event.preventDefault()}
      onClickCapture={(event) => {
        if (event.timeStamp - openedAt.current < ROW_OPENED_MS) event.stopPropagation();
      }}
    >
      {keys.map((id) => {
        const command = commandOf(id, { builder, t });
        return command && <Key key={id} command={command} />;
      })}
      <Button
        kind="quiet"
        size="s"
        icon="dots"
        tabIndex={-1}
        label={t('control.studio.toolbar.more')}
        onClick={({ currentTarget }) => {
          const { left, bottom } = currentTarget.getBoundingClientRect();
          tellCanvasPress({
            kind: 'menu',
            element: { id: ids.at(-1) ?? '' },
            client: { x: left, y: bottom },
          });
        }}
      />
    </div>
  );
}

/** What the canvas shows, with the room around the graphic, in pixels of the graphic. */
function seenRoom(layer: Element | null, toStage: CanvasView['toStage']): Rect {
  const room = layer?.closest('.cv-viewport')?.getBoundingClientRect() ?? new DOMRect();
  const { x, y } = toStage({ x: room.left, y: room.top });
  const end = toStage({ x: room.right, y: room.bottom });
  return { x, y, w: end.x - x, h: end.y - y };
}

function Key({ command }: { command: Command }) {
  const { label, icon, keys, disabled, onSelect } = command;
  return (
    <Button
      kind="quiet"
      size="s"
      icon={icon}
      tabIndex={-1}
      label={label}
      title={keys ? `${label} (${keys})` : label}
      disabled={disabled}
      onClick={onSelect}
    />
  );
}
