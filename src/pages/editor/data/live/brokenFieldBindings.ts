import type { CustomDataCollection, FieldRef } from '#common/document/data/types.ts';
import type { fieldUsers } from '../fieldUsers.ts';

type Tables = readonly CustomDataCollection[];
export type FieldUser = ReturnType<typeof fieldUsers>[number];
export type UsersOf = (ref: FieldRef) => readonly FieldUser[];

export interface BrokenFieldBinding {
  readonly table: string;
  readonly field: string;
  readonly users: readonly FieldUser[];
}

/** Fields that something still shows, and that the new tables no longer have in the same way: the service refuses them. */
export function brokenFieldBindings(
  before: Tables,
  after: Tables,
  usersOf: UsersOf,
): readonly BrokenFieldBinding[] {
  return before.flatMap((table) => {
    const next = after.find(({ id }) => id === table.id);
    if (next === table) return [];
    return table.fields.flatMap((field) => {
      const same = next?.scope === table.scope && next.fields.find(({ id }) => id === field.id);
      const isKept = same && same.type === field.type && (same.unit ?? 'scalar') === (field.unit ?? 'scalar');
      const users = isKept ? [] : usersOf({ collectionId: table.id, fieldId: field.id });
      return users.length > 0 ? [{ table: next?.name ?? table.name, field: field.name, users }] : [];
    });
  });
}
