import { useEffect, useState } from 'react';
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

/** What a double press opens where it stands: the words of a text, the row of a list, the parts of an overlay. */
export function InPlace() {
  const builder = useBuilder();
  useAsPageRuler();
  const [typed, setTyped] = useState<ElementRef | null>(null);
  const [partsOf, setPartsOf] = useState<string | null>(null);
  useEffect(() => {
    const open = ({ kind, element: ref }: CanvasPress) => {
      if (kind !== 'open' || !ref) return;
      const { id, listId } = ref;
      const element = activeElement(builder.draft, { ids: [id], ...(listId !== undefined && { listId }) });
      if (!element || element.locked) return;
      if (element.type === 'repeater' && listId === undefined) return builder.select([], id);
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
