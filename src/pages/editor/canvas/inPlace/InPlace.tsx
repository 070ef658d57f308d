import { useEffect, useState } from 'react';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import { activeElement, type ElementRef } from '../../doc/elements.ts';
import { overlayOf } from '../../doc/typeInfo.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { type CanvasPress, onCanvasPress } from '../../graphic/canvasPress.ts';
import { useAsPageRuler } from '../../graphic/textRuler.ts';
import { openStudioPanel } from '../../state/panels.ts';
import { OverlayParts } from './OverlayParts.tsx';
import { RowAreas } from './RowAreas.tsx';
import { TextInPlace } from './TextInPlace.tsx';
import './inPlace.css';

/** The value that lies there in one of the list's rows; none for what lies behind all of them. */
function pressedInRow({ id, row }: RepeaterElement, { x, y }: Point): readonly string[] {
  const ids = row.filter(({ type, off }) => type !== 'panel' && !off).map((element) => element.id);
  const drawn = document.querySelectorAll<HTMLElement>(`.cv-picture [data-el="${CSS.escape(id)}"] [data-el]`);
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
      const element = activeElement(builder.draft, { ids: [id], ...(listId !== undefined && { listId }) });
      if (!element || element.locked) return;
      if (element.type === 'repeater' && listId === undefined)
        return builder.select(pressedInRow(element, client), id);
      builder.select([id], listId);
      if (element.type === 'text') setTyped(ref);
      else if (element.type === 'dataText') openStudioPanel('data', undefined, { focus: true });
      else if (overlayOf(element)) setPartsOf(id);
    };
    return onCanvasPress(open);
  }, [builder]);
  return (
    <>
      <RowAreas />
      {partsOf && <OverlayParts key={partsOf} id={partsOf} onEnd={() => setPartsOf(null)} />}
      {typed && <TextInPlace key={typed.id} of={typed} onEnd={() => setTyped(null)} />}
    </>
  );
}
