import { customFieldRefs } from '#common/document/data/customFieldRefs.ts';
import { findCustomField } from '#common/document/data/readCustomField.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';

type Tables = readonly CustomDataCollection[];

/**
 * Whether a graphic reads a field that was there and is gone afterwards, or tells something else.
 * Where draft and live differ, either will do: the graphic may have been made for the one or the other.
 */
export function isFieldLost(documents: unknown, before: readonly Tables[], after: Tables): boolean {
  return customFieldRefs(documents).some((ref) => {
    const binding = { scope: ref.scope, field: customFieldKey(ref) };
    const meaningIn = (tables: Tables) => {
      const found = findCustomField(binding, tables);
      return found && `${found.collection.scope} ${found.field.unit ?? 'scalar'}`;
    };
    const meanings = before.map(meaningIn).filter((meaning) => meaning !== null);
    return meanings.length > 0 && !meanings.includes(meaningIn(after) ?? '');
  });
}
