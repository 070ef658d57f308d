// Which of the operator's own fields a document reads.

import { type CustomFieldType, customFieldKey, parseCustomFieldKey } from '../../domain/data/customFields.ts';
import { MAX_DOCUMENT_DEPTH } from '../isDeeper.ts';
import { findCustomField } from './readCustomField.ts';
import type { CustomDataCollection, FieldRef } from './types.ts';

export interface CustomFieldRef extends FieldRef {
  readonly type: CustomFieldType;
  readonly scope: 'car' | 'session';
}

/** Each field once for each scope, wherever in the document it is read. */
export function customFieldRefs(documents: unknown): CustomFieldRef[] {
  const refs = new Map<string, CustomFieldRef>();
  const visit = (value: unknown, depth: number): void => {
    if (typeof value !== 'object' || value === null) return;
    const { scope, field } = value as { scope?: unknown; field?: unknown };
    if ((scope === 'car' || scope === 'session') && typeof field === 'string') {
      const key = parseCustomFieldKey(field);
      if (key && !refs.has(scope + field)) refs.set(scope + field, { ...key, scope });
    }
    if (depth < MAX_DOCUMENT_DEPTH) for (const member of Object.values(value)) visit(member, depth + 1);
  };
  visit(documents, 0);
  return [...refs.values()];
}

/** What the documents read and no table has with that type and scope. */
export function missingCustomFields(
  documents: unknown,
  collections: readonly CustomDataCollection[],
): CustomFieldRef[] {
  return customFieldRefs(documents).filter(
    (ref) => !findCustomField({ scope: ref.scope, field: customFieldKey(ref) }, collections),
  );
}
