import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { type FieldMapping, remapCustomFieldRefs } from '../../data/foreignTables.ts';

/** A draft of one's own that reads the own tables. It follows no component and no other graphic any more. */
export function importedGraphic(doc: GraphicDoc, mappings: readonly FieldMapping[]): GraphicDoc {
  const { variantOf: _, ...copy } = asNewGraphic(
    remapCustomFieldRefs(doc, mappings),
    `${doc.name} - my data`,
  );
  return {
    ...copy,
    ...(copy.groups && { groups: copy.groups.map(({ component: __, ...group }) => group) }),
  };
}
