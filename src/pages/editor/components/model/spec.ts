// What a component offers: its options and its properties.
import equal from 'fast-deep-equal';
import type { ComponentSpec, ElementGroup } from '#common/document/format/document.ts';
import { componentGroupOf } from '#common/document/groups/components.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';

/** Its own, or else that of the version. */
export const specOf = (group: ElementGroup, record: SavedTemplate | undefined): ComponentSpec | undefined =>
  group.spec ?? specIn(record);

const specIn = (record: SavedTemplate | undefined) => (record && componentGroupOf(record)?.spec) ?? undefined;

/** What the group offers once it follows the version: what was added or changed in its graphic stays. */
export function specFor(
  group: ElementGroup,
  record: SavedTemplate,
  followed: SavedTemplate | undefined,
): ComponentSpec | undefined {
  const next = specIn(record);
  if (!group.spec) return next;
  if (!followed) return group.spec;
  const [own, old] = [group.spec, specIn(followed)];
  return {
    properties: merged(own.properties, old?.properties, next?.properties),
    variants: merged(own.variants, old?.variants, next?.variants),
  };
}

interface Entry {
  readonly id: string;
}

function merged<E extends Entry>(
  own: readonly E[] = [],
  old: readonly E[] = [],
  next: readonly E[] = [],
): readonly E[] {
  const find = (list: readonly E[], id: string) => list.find((entry) => entry.id === id);
  const kept = next.flatMap((entry) => {
    const [mine, was] = [find(own, entry.id), find(old, entry.id)];
    if (!mine) return was ? [] : [entry];
    return equal(mine, was) ? [entry] : [mine];
  });
  return [...kept, ...own.filter(({ id }) => !find(next, id) && !find(old, id))];
}

/** Without what is said about layers that the component doesn't have. */
export function forSlots(
  spec: ComponentSpec | undefined,
  slots: ReadonlySet<string>,
): ComponentSpec | undefined {
  if (!spec) return undefined;
  const isThere = ({ slotId }: { readonly slotId: string }) => slots.has(slotId);
  return {
    properties: (spec.properties ?? []).flatMap((property) => {
      const targets = property.targets.filter(isThere);
      return targets.length > 0 ? [{ ...property, targets }] : [];
    }),
    variants: (spec.variants ?? []).map((variant) => ({
      ...variant,
      overrides: variant.overrides.filter(isThere),
    })),
  };
}
