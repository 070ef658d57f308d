/*
 * Listens for double presses on the canvas and opens what fits the element. A list is entered by
 * selecting what lies under the pointer in one of its rows, and a stack hands the press on to one
 * of its texts. After that the type decides between typing, the data panel and the parts of an
 * overlay. Two states hold the open text and the open overlay, and the onEnd of either editor
 * clears its own.
 */
import { useEffect, useState } from 'react';
import type { GraphicElement, RepeaterElement, StackElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import { activeElement, type ElementRef } from '../../doc/elements.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { overlayOf } from '../../doc/typeInfo.ts';
import { visitsOf } from '../../doc/walk.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { type CanvasPress, onCanvasPress } from '../../graphic/canvasPress.ts';
import { useAsPageRuler } from '../../graphic/textRuler.ts';
import { openStudioPanel } from '../../state/panels.ts';
import { OverlayParts } from './OverlayParts.tsx';
import { RowAreas } from './RowAreas.tsx';
import { TextInPlace } from './TextInPlace.tsx';
import './inPlace.css';

/** The value that lies there in one of the list's rows; none for what lies behind all of them. */
const pressedInRow = ({ id, row }: RepeaterElement, at: Point): readonly string[] =>
  pressedIn(
    id,
    row.filter(({ type, off }) => type !== 'panel' && !off),
    at,
  );

/** The text of the stack that lies there, or its only one; none that is locked. */
function pressedText(stack: StackElement, at: Point): GraphicElement | undefined {
  const texts = visitsOf(stack)
    .map(({ element }) => element)
    .filter((element) => isText(element) && !element.off);
  const [pressed] = pressedIn(stack.id, texts, at);
  // A single text is opened wherever the stack was pressed. With several the pressed one counts,
  // and a press between them gives undefined, so that the stack itself is selected.
  const text = texts.length === 1 ? texts[0] : texts.find(({ id }) => id === pressed);
  return text?.locked ? undefined : text;
}

/**
 * Looks up the place in the drawn picture, in client coordinates. A list draws the same ids once
 * per row, so ids are compared and whichever row was pressed can answer. The result holds one id
 * or none.
 */
function pressedIn(id: string, elements: readonly GraphicElement[], { x, y }: Point): readonly string[] {
  const ids = elements.map((element) => element.id);
  const drawn = document.querySelectorAll<HTMLElement>(`.cv-picture [data-el="${CSS.escape(id)}"] [data-el]`);
  // Where elements overlap, the one that comes later in the picture wins.
  const pressed = [...drawn].findLast((one) => {
    const { left, right, top, bottom } = one.getBoundingClientRect();
    return ids.includes(one.dataset.el ?? '') && left <= x && x <= right && top <= y && y <= bottom;
  });
  return pressed?.dataset.el ? [pressed.dataset.el] : [];
}

/** What a double press opens where it stands: the words of a text, the row of a list, the parts of an overlay. */
export function InPlace() {
  const builder = useBuilder();
  useAsPageRuler();
  const [typed, setTyped] = useState<ElementRef | null>(null);
  const [partsOf, setPartsOf] = useState<string | null>(null);
  useEffect(() => {
    const open = ({ kind, element: ref, client }: CanvasPress) => {
      if (kind !== 'open' || !ref) return;
      const { id, listId } = ref;
      // Reads the draft at the time of the press, so the listener needn't be renewed when the
      // document changes.
      const found = activeElement(builder.draft, { ids: [id], ...(listId !== undefined && { listId }) });
      if (!found || found.locked) return;
      if (found.type === 'repeater' && listId === undefined)
        return builder.select(pressedInRow(found, client), id);
      // A locked or missed text leaves the stack as the element to select.
      const element = (found.type === 'stack' && pressedText(found, client)) || found;
      builder.select([element.id], listId);
      if (element.type === 'text') setTyped({ ...ref, id: element.id });
      else if (element.type === 'dataText') openStudioPanel('data', undefined, { focus: true });
      else if (overlayOf(element)) setPartsOf(id);
    };
    return onCanvasPress(open);
  }, [builder]);
  // The keys tie an editor to its element: opening another text mounts a new field instead of
  // carrying the typed words over.
  return (
    <>
      <RowAreas />
      {partsOf && <OverlayParts key={partsOf} id={partsOf} onEnd={() => setPartsOf(null)} />}
      {typed && <TextInPlace key={typed.id} of={typed} onEnd={() => setTyped(null)} />}
    </>
  );
}
