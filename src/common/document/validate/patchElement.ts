import { isRecord } from '../../lib/isRecord.ts';
import type { Fields } from './checks.ts';

/** By element id, the fields to set; of a style only those named change. */
export type Patches = ReadonlyMap<unknown, Fields>;

/** A copy of the element with the patches applied to it and to whatever it holds; the rest is shared. */
export function patchElement(element: Fields, patches: Patches): Fields {
  const patch = patches.get(element.id);
  const patched = patch ? withFields(element, patch) : element;
  switch (element.type) {
    case 'stack':
      return { ...patched, children: patchAll(element.children, patches) };
    case 'ticker':
      return { ...patched, row: patchAll(element.row, patches) };
    case 'repeater':
      return {
        ...patched,
        row: patchAll(element.row, patches),
        ...(element.groupHeader !== undefined && { groupHeader: patchAll(element.groupHeader, patches) }),
      };
    default:
      return patched;
  }
}

export function withFields(element: Fields, fields: Fields): Fields {
  const { style, ...rest } = fields;
  if (!isRecord(style)) return { ...element, ...rest };
  return { ...element, ...rest, style: { ...(isRecord(element.style) ? element.style : {}), ...style } };
}

function patchAll(elements: unknown, patches: Patches): unknown {
  if (!Array.isArray(elements)) return elements;
  return elements.map((element) => (isRecord(element) ? patchElement(element, patches) : element));
}
