import { type Fields, isRecord } from '../../lib/isRecord.ts';

/** By element id, the fields to set, one change after another; of a style only those named change. */
export type Patches = ReadonlyMap<unknown, readonly Fields[]>;

/**
 * The element with the patches applied to it and to whatever it holds, to be read field by field. It isn't a copy: what
 * isn't patched is read from the original, so that many patches of a large element cost no more than they change.
 */
export function patchElement(element: Fields, patches: Patches): Fields {
  const patched = (patches.get(element.id) ?? []).reduce(withFields, element);
  switch (element.type) {
    case 'stack':
      return over(patched, { children: patchAll(element.children, patches) });
    case 'ticker':
      return over(patched, { row: patchAll(element.row, patches) });
    case 'repeater':
      return over(patched, {
        row: patchAll(element.row, patches),
        ...(element.groupHeader !== undefined && { groupHeader: patchAll(element.groupHeader, patches) }),
      });
    default:
      return patched;
  }
}

function withFields(element: Fields, fields: Fields): Fields {
  if (!isRecord(fields.style)) return over(element, fields);
  const style = isRecord(element.style) ? over(element.style, fields.style) : fields.style;
  return over(over(element, fields), { style });
}

/** Not by assignment: a field called "__proto__" would change what lies under it. */
function over(record: Fields, fields: Fields): Fields {
  return Object.create(record, Object.getOwnPropertyDescriptors(fields));
}

function patchAll(elements: unknown, patches: Patches): unknown {
  if (!Array.isArray(elements)) return elements;
  return elements.map((element) => (isRecord(element) ? patchElement(element, patches) : element));
}
