// Live values on their way into elements.
import type { GraphicElement, ProgressRange } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { usualForm } from '#common/domain/data/formats.ts';
import { type DataPoint, isNumericValueType } from '#common/domain/data/types.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Edit } from '../doc/edit.ts';
import { activeElement, type ElementPatch, patchElements, patchStyle } from '../doc/elements.ts';
import { newId } from '../doc/newId.ts';
import { typeInfo } from '../doc/typeInfo.ts';
import { valuePatch } from '../doc/valuePatch.ts';
import { colourPatch, fillPatch } from '../style/colourValue.ts';
import type { CatalogueEntry } from './catalogue.ts';

/** Whether the element can show it. */
export function takes(element: GraphicElement, point: DataPoint): boolean {
  if (point.colorValued) return !typeInfo(element.type).fitsItself;
  switch (element.type) {
    case 'dataText':
      return !point.imageValued;
    case 'progress':
      return isNumericValueType(point.valueType);
    case 'image':
      return point.imageValued === true;
    case 'nationFlag':
      return point.countryValued === true;
    default:
      return false;
  }
}

/** The selected element shows the value. `range`: what a progress bar spans then. */
export const showField =
  ({ point, binding }: CatalogueEntry, range?: ProgressRange): Edit =>
  (doc, selection) => {
    const element = activeElement(doc, selection);
    if (!element || !takes(element, point)) return doc;
    const list = doc.elements.find(({ id }) => id === selection.listId);
    if (element.locked || list?.locked) return { refused: 'control.builder.dataFieldLocked' };
    if (point.colorValued) {
      const color = { bind: binding };
      const patch =
        element.type === 'panel' ? fillPatch({ kind: 'solid', color }) : colourPatch('text', color);
      return patchStyle(patch)(doc, selection);
    }
    if (element.type === 'dataText') {
      const value = { binding, ...usualForm(point), ...(point.nullable && { fallback: '—' }) };
      return patchElements(valuePatch(element, value))(doc, selection);
    }
    const more: Readonly<Record<string, ElementPatch>> = {
      progress: { range },
      image: { source: undefined, animation: undefined },
    };
    return patchElements({ binding, ...more[element.type] } as ElementPatch)(doc, selection);
  };

/** No row has lower lines, px: the text isn't scaled down there, but gets the size of its neighbours. */
const LOW = 12;
/** A chip in a colour that comes with the data, px. */
const chip = { w: [6, 12], h: 40 } as const;

/** The value as an element of its own. In the row of a list it is set like the others there. */
export function elementForEntry(
  { point, binding }: CatalogueEntry,
  frame: Frame,
  inRow = false,
): GraphicElement {
  if (point.imageValued) return { id: newId('image'), type: 'image', binding, fit: 'contain', frame };
  if (point.colorValued)
    return {
      id: newId('panel'),
      type: 'panel',
      frame: { ...frame, w: clamp(frame.w, ...chip.w), h: Math.max(chip.h, frame.h) },
      style: { fill: { kind: 'solid', color: { bind: binding } }, radius: 3 },
    };
  return {
    id: newId('dataText'),
    type: 'dataText',
    binding,
    ...usualForm(point),
    ...(point.nullable && { fallback: '—' }),
    fit: 'shrink',
    minFontPx: 10,
    frame: inRow ? { ...frame, h: LOW } : frame,
    style: {
      color: 'text',
      ...(!inRow && { fontSize: clamp(Math.round(frame.h * 0.6), 10, 28) }),
      ...(isNumericValueType(point.valueType) && { numerals: 'tabular' }),
    },
  };
}

/** To begin with: words get the width that they need where they come in. */
export const frameForValue = ({ imageValued }: DataPoint): Frame =>
  imageValued ? { x: 0, y: 0, w: 120, h: 80 } : { x: 0, y: 0, w: 320, h: 44 };
