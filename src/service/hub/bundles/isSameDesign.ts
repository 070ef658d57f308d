import equal from 'fast-deep-equal';
import { isRecord } from '#common/lib/isRecord.ts';

/** Whether they look and behave the same, whatever they are called and whenever they were stored. */
export function isSameDesign(a: object, b: object): boolean {
  return equal(withoutIdentity(a), withoutIdentity(b));
}

/** Another version of the program may have stored one of them, or one was published since. */
const identity = [
  ...['schemaVersion', 'id', 'slug', 'name', 'variantOf', 'createdAt', 'updatedAt'],
  ...['begunAs', 'isSting', 'stingMs'],
];

function withoutIdentity(design: object): object {
  const { groups, ...others } = design as { readonly groups?: unknown };
  const own = Object.entries(others).filter(([key, value]) => value !== undefined && !identity.includes(key));
  return { ...Object.fromEntries(own), ...(Array.isArray(groups) && { groups: groups.map(withoutNames) }) };
}

/** Each bundle names components its own way. */
function withoutNames(group: unknown): unknown {
  if (!isRecord(group) || !isRecord(group.component)) return group;
  const { sourceId: _source, revisionId: _revision, basedOn: _base, ...component } = group.component;
  return { ...group, component };
}
