// The fields of the operator's own tables, as values that can be bound.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { customFieldDataPoint, customFieldKey } from '#common/domain/data/customFields.ts';
import type { DataPoint } from '#common/domain/data/types.ts';

export function tableFieldPoints(tables: readonly CustomDataCollection[]): DataPoint[] {
  return tables.flatMap((table) =>
    table.fields.flatMap(({ id, type }) => {
      const key = customFieldKey({ type, collectionId: table.id, fieldId: id });
      return customFieldDataPoint(table.scope === 'broadcast' ? 'session' : 'car', key) ?? [];
    }),
  );
}

/** Of the driver of the row, or of the one in the picture. */
export function tableFieldBinding({ scope, key }: DataPoint, inRow: boolean): DataBinding {
  if (scope === 'session') return { scope, field: key };
  return { scope, selector: { type: inRow ? 'row' : 'focused' }, field: key };
}
