/*
 * Draws what is needed to edit the row of a list on the canvas: areas for its elements, outlines
 * for the other rows, areas for the class header of a grouped list, and a tag. It is there as long
 * as the selection names a list. A press on an element of the row selects it and starts a move,
 * one in the header only selects, and one beside them starts a marquee within the list. Selections
 * made here pass the list's id along, as without it the row would close.
 */
import type { PointerEvent } from 'react';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import type { Rect } from '#common/lib/rects.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { listGrid } from '../../../overlays/custom/lists/listGrid.ts';
import { pictureAround } from '../../doc/place/screenPlace.ts';
import { rowBox, rowOrigin } from '../../doc/siblings.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useCanvasView } from '../../graphic/canvasView.ts';
import { pointedLayer } from '../../graphic/pointedLayer.ts';
import { useStore } from '../../state/store.ts';
import { useElementName } from '../../values/useElementName.ts';
import { ElementArea } from '../ElementArea.tsx';
import { startMarquee } from '../gestures/marquee.ts';
import { selectPressed } from '../selectPressed.ts';

/** While the row of a list is edited: its elements, and the other rows at half strength. */
export function RowAreas() {
  // While an edit is tried out the list is taken from the trial, so the areas follow a drag before
  // it is committed. Without a listId no element matches, and nothing is drawn.
  const list = useGraphic((draft, { tried, selection: { listId } }) =>
    (tried ?? draft).elements.find(({ id }) => id === listId),
  );
  return list?.type === 'repeater' ? <Row key={list.id} list={list} /> : null;
}

function Row({ list }: { list: RepeaterElement }) {
  const t = useTranslate();
  const nameOf = useElementName();
  const builder = useBuilder();
  const view = useCanvasView();
  const ids = useGraphic((_, { selection }) => selection.ids);
  const pointed = useStore(pointedLayer, (id) => id);
  const origin = rowOrigin(list);
  // Where rowBox gives nothing, the frame of the list sets the width.
  const size = rowBox(list) ?? list.frame;
  const listId = list.id;

  // What is selected stays: between the narrow elements of a row one misses easily.
  const pressBeside = (event: PointerEvent<Element>) =>
    startMarquee(event, { builder, ...view }, { listId, onPress: () => {} });
  // The selection comes first, as the gesture reads it from the builder. A narrower selection
  // isn't applied at once but handed over as onPress, so that a drag can still begin with
  // everything that was selected.
  const press = (event: PointerEvent<Element>, { id }: GraphicElement) => {
    if (event.button !== 0) return;
    const { narrowsTo } = selectPressed(builder, id, event.shiftKey, listId);
    view.startDrag(event, 'move', narrowsTo && (() => builder.select(narrowsTo, listId)));
  };
  // The press is stopped whatever the button, so nothing around the header reacts to it, and no
  // drag begins.
  const pick = (event: PointerEvent<Element>, id: string) => {
    event.stopPropagation();
    if (event.button === 0) builder.select([id], listId);
  };

  /** `moves`: it can be dragged; what stands over the classes is only selected. */
  const areaOf = (element: GraphicElement, moves: boolean) => {
    const { id, off } = element;
    // Hidden elements get no area, so they can't be pressed here.
    if (off) return null;
    return (
      <ElementArea
        key={id}
        element={element}
        listId={listId}
        name={nameOf(element)}
        isSelected={ids.includes(id)}
        isPointed={pointed === id}
        onPress={(event) => (moves ? press(event, element) : pick(event, id))}
        onPick={(adds) => (adds ? selectPressed(builder, id, true, listId) : builder.select([id], listId))}
      />
    );
  };

  const tag = useGraphic((draft) => tagPlace(list.frame, pictureAround(draft)));
  const isGrouped = list.groupBy === 'class';
  const count = repeaterRowCount(list);
  // The first row is left out: it is the one being edited and has its areas. A grouped list is
  // laid out as one class that holds all its rows, so ten rows are passed as [10].
  const [, ...others] = listGrid(list, count, isGrouped ? [count] : []).rows;
  const frame = { left: list.frame.x, top: list.frame.y, width: list.frame.w, height: list.frame.h };
  // The row and the header are siblings of the list's box, not children, so a press on an element
  // doesn't bubble into pressBeside. A header without a height of its own takes that of a row.
  return (
    <>
      {/* By keyboard the elements of the row are reached with the Tab key. */}
      <div className="ip-list" style={frame} onPointerDown={pressBeside}>
        {others.map(({ left, top }, index) => (
          <i key={index} style={{ left, top, width: size.w, height: list.rowHeight }} />
        ))}
      </div>
      <div
        className="ip-row"
        style={{ left: origin.x, top: origin.y, width: size.w, height: list.rowHeight }}
      >
        {list.row.map((element) => areaOf(element, true))}
      </div>
      {isGrouped && list.groupHeader && (
        <div className="ip-row" style={{ ...frame, height: list.groupHeaderHeight ?? list.rowHeight }}>
          {list.groupHeader.map((element) => areaOf(element, false))}
        </div>
      )}
      <span className={`ip-tag ${tag.side}`} style={tag.style}>
        <b>{t('control.builder.rowEdit.editing')}</b>
      </span>
    </>
  );
}

/** Beside the list, on the side with more room, and below a wide one: above it stands its title. */
function tagPlace({ x, y, w, h }: Rect, picture: Rect) {
  // In a picture 1920 wide, a list of more than 960 counts as wide.
  if (w > picture.w / 2) return { side: 'below', style: { left: x, top: y + h } };
  // Compares the room on both sides. A list at 1400 that is 400 wide has 1400 to its left and 120
  // to its right in a picture of 1920, so the tag goes left. With equal room it goes right.
  const isLeft = x - picture.x > picture.x + picture.w - (x + w);
  return isLeft
    ? { side: 'left', style: { left: x, top: y } }
    : { side: 'right', style: { left: x + w, top: y } };
}
