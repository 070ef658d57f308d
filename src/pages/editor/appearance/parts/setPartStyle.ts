/*
 * Builds an edit that lays patches over the part styles of one element, the last of the selected
 * ids. Parts that the call doesn't name keep their styles.
 */
import type { PartStyles } from '#common/document/format/elements.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../../doc/edit.ts';
import { changeElements } from '../../doc/elements.ts';
import type { PartPatch } from '../../style/parts/partStyle.ts';

/** Changes parts of the active overlay. A part of which nothing is set any more isn't named. */
export const setPartStyle =
  (parts: Readonly<Record<string, PartPatch>>): Edit =>
  (doc, { ids, listId }) =>
    changeElements(doc, { ids: ids.slice(-1), ...(listId !== undefined && { listId }) }, (element) => {
      // Elements of a type without partStyles, and those where none are set yet, start from an
      // empty record.
      const before: PartStyles = ('partStyles' in element && element.partStyles) || {};
      const changed = Object.entries(parts).map(([part, patch]) => [
        part,
        filled(patched(before[part] ?? {}, patch)),
      ]);
      // Emptiness is tested twice: a part left without properties becomes undefined, and so does
      // the whole record when no part is left.
      return patched(element, { partStyles: filled(patched(before, Object.fromEntries(changed))) });
    });

function filled<T extends object>(record: T): T | undefined {
  return Object.keys(record).length > 0 ? record : undefined;
}
