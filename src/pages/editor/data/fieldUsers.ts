/*
 * Finds the graphics and templates that read a given custom field, going by the references that
 * `customFieldRefs` collects from each document rather than by a text search.
 */
import { customFieldRefs } from '#common/document/data/customFieldRefs.ts';
import type { FieldRef } from '#common/document/data/types.ts';

export interface LibraryItem {
  readonly kind: string;
  readonly id: string;
  readonly name: string;
  readonly doc: unknown;
}

/** The graphics and templates that show the field: it can't go while they do. Each once. */
export function fieldUsers(
  items: readonly LibraryItem[],
  { collectionId, fieldId }: FieldRef,
): readonly Omit<LibraryItem, 'doc'>[] {
  const users = new Map<string, Omit<LibraryItem, 'doc'>>();
  for (const { kind, id, name, doc } of items) {
    const isUser = customFieldRefs(doc).some(
      (ref) => ref.collectionId === collectionId && ref.fieldId === fieldId,
    );
    // Kind and id together make the key, so a graphic and a template may share an id.
    if (isUser && !users.has(`${kind} ${id}`)) users.set(`${kind} ${id}`, { kind, id, name: name || id });
  }
  return [...users.values()];
}
