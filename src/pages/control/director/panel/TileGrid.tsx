/*
 * Draws the tiles of the panel on a grid and, while editing, lets them be moved, resized, hidden
 * and brought back. The layout and the hidden list belong to useTileLayout and arrive as props;
 * only a drag in progress is kept here. Pointer and arrow keys take different roads to the same
 * end: movedTile or resizedTile works out a new rectangle, and place stores it. Outside editing
 * the stored layout is packed before it is drawn.
 */
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useRef, useState } from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ConfirmButton } from '../../../core/ui/ConfirmButton.tsx';
import { drag } from '../../../core/ui/drag.ts';
import { tileContents } from './tileContents.tsx';
import {
  GRID,
  inReadingOrder,
  movedTile,
  packTiles,
  ROW_STEP_PX,
  resizedTile,
  type Tile,
  type TileId,
  type TileRect,
  tiles,
} from './tiles.ts';
import type { useTileLayout } from './useTileLayout.ts';

/**
 * Steps in cells, with rows counted downwards, so up is -1. A key that is not listed gives
 * undefined.
 */
const arrows: Readonly<Record<string, readonly [right: number, down: number] | undefined>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/**
 * Taken from the hook's result, so what useTileLayout returns can be spread in unchanged.
 */
type Props = ReturnType<typeof useTileLayout> & { isEditing: boolean; onDone: () => void };

export function TileGrid({ layout, hidden, place, hide, show, reset, isEditing, onDone }: Props) {
  const t = useTranslate();
  const grid = useRef<HTMLDivElement>(null);
  // Set only during a drag. It covers the stored rectangle of that one tile, and the layout itself
  // is not touched before the release.
  const [dragged, setDragged] = useState<{ id: TileId; rect: TileRect } | null>(null);
  // Editing shows the layout as stored, so that the cells worked out below are those that place
  // writes; otherwise the tiles are packed without the hidden ones.
  const placed = isEditing ? layout : packTiles(layout, hidden);
  const rectOf = (id: TileId) => (dragged?.id === id ? dragged.rect : placed[id]);
  // While tiles are arranged, the one that has the focus must keep it.
  const shown = (isEditing ? tiles : inReadingOrder(placed)).filter(({ id }) => !hidden.includes(id));
  // Room for at least four rows. A tile at y 3 with height 2 makes it five, and as the dragged
  // rectangle counts too, the grid grows while a tile is pulled down.
  const rows = Math.max(4, ...shown.map(({ id }) => rectOf(id).y + rectOf(id).h));

  // The two change functions share one signature, a rectangle with a column and a row, so moving
  // and resizing need only one drag.
  const startDrag = (event: PointerEvent<HTMLElement>, id: TileId, change: typeof movedTile) => {
    const box = grid.current?.getBoundingClientRect();
    if (!box) return;
    const cellOf = ({ clientX, clientY }: { clientX: number; clientY: number }) => ({
      column: clamp(Math.floor((clientX - box.left) / (box.width / GRID.columns)), 0, GRID.columns - 1),
      row: Math.max(0, Math.floor((clientY - box.top) / ROW_STEP_PX)),
    });
    // Columns are held inside the grid, but rows only at the top, so that a tile can go below the
    // last one. Gripped at column 3, a tile with x 2 has 1 taken off: with the pointer on column 5
    // it asks for 4.
    const start = cellOf(event);
    // A moved tile stays under the pointer where it was taken.
    const taken =
      change === movedTile ? { x: start.column - placed[id].x, y: start.row - placed[id].y } : { x: 0, y: 0 };
    // Kept in a variable beside the state, because end belongs to the render in which the drag
    // began and would still see the old dragged value.
    let rect = placed[id];
    drag(event, {
      move(_dx, _dy, pointer) {
        const { column, row } = cellOf(pointer);
        // Worked out from the rectangle at the start, not from the last one, so the steps of a
        // long drag don't add up.
        rect = change(placed[id], column - taken.x, row - taken.y);
        setDragged({ id, rect });
      },
      end() {
        setDragged(null);
        // Compares the objects: without any move, rect is still the stored one, and a mere press
        // writes nothing.
        if (rect !== placed[id]) place(id, rect);
      },
      // Dropping the drag state is enough to undo it, since nothing was stored yet.
      cancel: () => setDragged(null),
    });
  };

  /** The arrow keys do the same, cell by cell. */
  const stepTile = (event: KeyboardEvent, id: TileId, change: typeof movedTile) => {
    // Other keys leave before preventDefault, so Tab and the rest keep their usual effect.
    const [right, down] = arrows[event.key] ?? [];
    if (right === undefined || down === undefined) return;
    event.preventDefault();
    const rect = placed[id];
    // Moving counts from the top left cell, resizing from the last cell the tile covers. With x 2
    // and width 3 that is column 4, so the right arrow asks for column 5.
    const from = change === movedTile ? rect : { x: rect.x + rect.w - 1, y: rect.y + rect.h - 1 };
    // Stored at every press, unlike a drag, which stores once at its end.
    place(id, change(rect, from.x + right, from.y + down));
  };

  /** The button that is pressed goes away, and the keyboard must not lose its place. */
  const leaveFor = (act: typeof hide, id: TileId) => {
    act(id);
    // The grid can take the focus from code because of its tabIndex of -1, which also keeps it out
    // of the Tab order.
    grid.current?.focus();
  };

  return (
    <div className="dir-tiles">
      <div
        ref={grid}
        tabIndex={-1}
        className={`dir-grid ${isEditing ? 'editing' : ''}`}
        style={isEditing ? { minHeight: rows * ROW_STEP_PX } : undefined}
      >
        {shown.map((tile) => {
          const { x, y, w, h } = rectOf(tile.id);
          const label = t(tile.labelKey);
          // Cells count from 0 and CSS grid lines from 1. A tile at x 2, y 0, three wide and one
          // high becomes "1 / 3 / span 1 / span 3".
          const area = { gridArea: `${y + 1} / ${x + 1} / span ${h} / span ${w}` } as CSSProperties;
          return (
            <div key={tile.id} className={`dir-tile ${tile.id}`} style={area}>
              <div className="dir-keys" inert={isEditing}>
                <TileContent tile={tile} />
              </div>
              {isEditing && (
                <div className="dir-frame">
                  <button
                    type="button"
                    className="dir-move"
                    title={t('control.director.move.title', { label })}
                    aria-label={t('control.director.move.title', { label })}
                    onPointerDown={(event) => startDrag(event, tile.id, movedTile)}
                    onKeyDown={(event) => stepTile(event, tile.id, movedTile)}
                  />
                  <Button
                    size="s"
                    icon="x"
                    className="dir-hide"
                    title={t('control.director.removeBlock.title', { label })}
                    aria-label={t('control.director.removeBlock.aria', { label })}
                    onClick={() => leaveFor(hide, tile.id)}
                  />
                  <button
                    type="button"
                    className="dir-corner"
                    title={t('control.director.resize.title')}
                    aria-label={t('control.director.resize.aria', { label })}
                    onPointerDown={(event) => startDrag(event, tile.id, resizedTile)}
                    onKeyDown={(event) => stepTile(event, tile.id, resizedTile)}
                  />
                </div>
              )}
            </div>
          );
        })}
      </div>
      {isEditing && (
        <div className="ui-bar dir-hidden">
          {hidden.length > 0 && <span className="ui-faint">{t('control.director.add')}</span>}
          {tiles
            .filter(({ id }) => hidden.includes(id))
            .map(({ id, labelKey }) => (
              <Button
                key={id}
                size="s"
                icon="plus"
                title={t('control.director.addBlock.title', { label: t(labelKey) })}
                aria-label={t('control.director.add.aria', { label: t(labelKey) })}
                onClick={() => leaveFor(show, id)}
              >
                {t(labelKey)}
              </Button>
            ))}
          <span className="ui-grow" />
          <ConfirmButton
            size="s"
            title={t('control.director.reset.title')}
            words={t('control.director.reset')}
            onConfirm={reset}
          />
          <Button size="s" title={t('control.director.editDone.title')} onClick={onDone}>
            {t('control.director.done')}
          </Button>
        </div>
      )}
    </div>
  );
}

/** Greyed where the simulator has nothing to offer. */
function TileContent({ tile }: { tile: Tile }) {
  const t = useTranslate();
  // One of the needed capabilities is enough. A session that lists none at all, or no session yet,
  // counts as offering everything, so tiles are greyed only on a clear no.
  const isThere =
    useTopic('session', ({ capabilities }) => !capabilities || tile.needs.some((one) => capabilities[one])) ??
    true;
  // The capital letter matters: JSX takes a lower-case name for an HTML element.
  const Content = tileContents[tile.id];
  if (isThere) return <Content />;
  return (
    <Button disabled className="dir-key">
      {t(tile.labelKey)}
    </Button>
  );
}
