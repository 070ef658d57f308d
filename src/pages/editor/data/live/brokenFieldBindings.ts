/*
 * Walks the fields of all earlier tables, keeps those that `isFieldLost` reports and asks
 * `usersOf` who shows them. A lost field without users is left out.
 */
import { isFieldLost } from '#common/document/data/isFieldLost.ts';
import type { CustomDataCollection, FieldRef } from '#common/document/data/types.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import type { fieldUsers } from '../fieldUsers.ts';

type Tables = readonly CustomDataCollection[];
export type FieldUser = ReturnType<typeof fieldUsers>[number];
export type UsersOf = (ref: FieldRef) => readonly FieldUser[];

export interface BrokenFieldBinding {
  readonly table: string;
  readonly field: string;
  readonly users: readonly FieldUser[];
}

/** Fields that something shows and that the new tables lack: the service refuses these. `before`: draft and live. */
export function brokenFieldBindings(
  before: readonly Tables[],
  after: Tables,
  usersOf: UsersOf,
): readonly BrokenFieldBinding[] {
  const broken = new Map<string, BrokenFieldBinding>();
  for (const table of before.flat()) {
    const next = after.find(({ id }) => id === table.id);
    const scope = table.scope === 'broadcast' ? 'session' : 'car';
    for (const { id: fieldId, type, name } of table.fields) {
      const ref = { collectionId: table.id, fieldId, type };
      const field = customFieldKey(ref);
      // A table that is the same object can't have lost anything. Draft and live often hold the
      // same field, so one that is already listed is skipped.
      if (next === table || broken.has(field) || !isFieldLost({ scope, field }, before, after)) continue;
      const users = usersOf(ref);
      // A table that is gone altogether has no new name, so its old one is told.
      if (users.length > 0) broken.set(field, { table: next?.name ?? table.name, field: name, users });
    }
  }
  return [...broken.values()];
}
