// Groups of elements, and what ties a group to a reusable component.
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { componentPropertyKinds } from '../format/document.ts';
import { isGroupableType } from '../format/elementTypes.ts';
import { isGroupId, isPartId } from '../format/ids.ts';
import { componentLimits as limits } from '../format/limits.ts';
import {
  firstError,
  isBoolean,
  isFilledText,
  isListOf,
  isOneOf,
  isOptional,
  isRecordOf,
  isText,
} from '../validate/checks.ts';
import type { DocContext } from '../validate/context.ts';
import { validateStyle } from '../validate/style.ts';
import { componentPropValueValid } from './componentProps.ts';

const LINK_INVALID = 'component_link_invalid';
const SPEC_INVALID = 'component_spec_invalid';

/** For a document whose elements are valid. */
export function validateGroups(
  { groups, elements }: { readonly groups?: unknown; readonly elements: readonly Fields[] },
  context: DocContext,
): string | null {
  // Groups are optional: a document without them is valid.
  if (groups === undefined) return null;
  if (!isListOf(groups, 0, limits.groups)) return 'groups_invalid';
  // Both sets live across all groups of the document: `ids` keeps group ids unique, `taken` keeps
  // an element from being in two groups.
  const ids = new Set<unknown>();
  const taken = new Set<unknown>();
  return firstError(groups, (group) => {
    if (!isGroup(group) || ids.has(group.id)) return 'group_invalid';
    ids.add(group.id);
    // The order matters: the form of the link is settled before the spec relies on its slots, and
    // the spec before the link's choices are looked up in it. membersError comes last because it
    // also marks the members as taken.
    return (
      linkFormError(group) ??
      validateComponentSpec(group, context) ??
      validateComponentLink(group) ??
      membersError(group, elements, taken)
    );
  });
}

interface Group extends Fields {
  readonly elementIds: readonly string[];
}

const groupKeys = ['id', 'name', 'elementIds', 'repeaterId', 'component', 'spec'];

function isGroup(group: unknown): group is Group {
  return (
    isRecordOf(group, groupKeys) &&
    isGroupId(group.id) &&
    isFilledText(group.name, limits.groupName) &&
    isOptional(group.repeaterId, isText) &&
    isListOf(group.elementIds, ...limits.members) &&
    group.elementIds.every(isText)
  );
}

/**
 * The variant and props are only let through by name here; validateComponentLink judges their
 * values.
 */
const linkKeys = ['sourceId', 'revisionId', 'basedOn', 'slots', 'variant', 'props'];

/**
 * A group without a component is a plain one and passes.
 */
function linkFormError({ component, elementIds }: Group): string | null {
  if (component === undefined) return null;
  // Slots and members must pair off one to one: as many slots as members, no slot or element
  // twice, and no element from outside the group. With members a and b, two slots for a fail,
  // since they hold one distinct element instead of two.
  const isValid =
    isRecordOf(component, linkKeys) &&
    isGroupId(component.sourceId) &&
    isGroupId(component.revisionId) &&
    isOptional(component.basedOn, isGroupId) &&
    isListOf(component.slots, elementIds.length, elementIds.length) &&
    component.slots.every(isSlot) &&
    new Set(component.slots.map(({ slotId }) => slotId)).size === elementIds.length &&
    new Set(component.slots.map(({ elementId }) => elementId)).size === elementIds.length &&
    component.slots.every(({ elementId }) => elementIds.includes(elementId));
  return isValid ? null : LINK_INVALID;
}

function isSlot(slot: unknown): slot is { readonly slotId: string; readonly elementId: string } {
  return isRecordOf(slot, ['slotId', 'elementId']) && isGroupId(slot.slotId) && isGroupId(slot.elementId);
}

/**
 * Looks the members up among the elements and, only when all checks pass, adds them to `taken` for
 * the groups that follow.
 */
function membersError(
  { elementIds, repeaterId }: Group,
  elements: readonly Fields[],
  taken: Set<unknown>,
): string | null {
  // Members are either all at the top level or all in the row of one repeater; a group can't mix
  // the two.
  const place = repeaterId === undefined ? elements : rowOf(repeaterId, elements);
  // Duplicates are dropped before the lookup, so a, a finds one member for two ids and is reported
  // as missing too.
  const members = [...new Set(elementIds)]
    .map((id) => place.find((element) => element.id === id))
    .filter((element) => element !== undefined);
  if (members.length < elementIds.length) return 'group_member_missing';
  if (!members.every(({ type }) => isGroupableType(type))) return 'group_element_unsupported';
  if (elementIds.some((id) => taken.has(id))) return 'group_member_overlap';
  for (const id of elementIds) taken.add(id);
  return null;
}

/**
 * An unknown repeater or one without a row gives an empty list, in which no member can be found.
 */
function rowOf(repeaterId: unknown, elements: readonly Fields[]): readonly Fields[] {
  const list = elements.find(({ id }) => id === repeaterId);
  return Array.isArray(list?.row) ? list.row : [];
}

/** What an instance of the component may change. */
export function validateComponentSpec({ spec, component }: Fields, context: DocContext): string | null {
  if (spec === undefined) return null;
  // A spec describes slots, so it is invalid on a group whose component has none to offer. The
  // link's form is tested again because this function can also be called on its own.
  const slots = isRecord(component) && Array.isArray(component.slots) ? component.slots : null;
  if (!slots || !isRecordOf(spec, ['properties', 'variants'])) return SPEC_INVALID;
  const slotIds = new Set(slots.map((slot) => (isRecord(slot) ? slot.slotId : null)));
  const isSlotOf = (target: unknown) => isRecord(target) && slotIds.has(target.slotId);

  // A property must act on at least one slot, and each target must be a slot of this component.
  const isProperty = (property: Fields) =>
    isRecordOf(property, ['id', 'label', 'kind', 'targets']) &&
    isOneOf(property.kind, componentPropertyKinds) &&
    isListOf(property.targets, 1, limits.targets) &&
    property.targets.every((target) => isRecordOf(target, ['slotId']) && isSlotOf(target));
  // An override changes one slot; its style goes through the same check as other styles, which is
  // what the context is for.
  const isOverride = (override: unknown) =>
    isRecordOf(override, ['slotId', 'style', 'hide', 'text']) &&
    isSlotOf(override) &&
    validateStyle(override.style, context) === null &&
    isOptional(override.hide, isBoolean) &&
    isOptional(override.text, (text) => isText(text) && text.length <= limits.text);
  // Unlike a property's targets, the overrides may be empty: such a variant changes nothing.
  const isVariant = (variant: Fields) =>
    isRecordOf(variant, ['id', 'label', 'overrides']) &&
    isListOf(variant.overrides, 0, limits.overrides) &&
    variant.overrides.every(isOverride);

  // Either list may be left out, but one that is given must be valid as a whole.
  const isValid =
    isOptional(spec.properties, (list) => isNamedList(list, limits.properties, isProperty)) &&
    isOptional(spec.variants, (list) => isNamedList(list, limits.variants, isVariant));
  return isValid ? null : SPEC_INVALID;
}

/** Records with an id of their own and a label. */
function isNamedList(list: unknown, max: number, test: (entry: Fields) => boolean): boolean {
  if (!isListOf(list, 0, max)) return false;
  // Repeated ids make the set smaller than the list: a, a, b gives 2 for 3 entries. Entries that
  // aren't records count as null here and are turned down by the test below.
  const ids = new Set(list.map((entry) => (isRecord(entry) ? entry.id : null)));
  return (
    ids.size === list.length &&
    list.every(
      (entry) =>
        isRecord(entry) && isPartId(entry.id) && isFilledText(entry.label, limits.label) && test(entry),
    )
  );
}

/** What an instance has chosen of that. */
export function validateComponentLink({ component, spec }: Fields): string | null {
  // Only a record has choices to check; in validateGroups, linkFormError has already refused other
  // values.
  if (!isRecord(component)) return null;
  const { variant, props } = component;
  // The cast relies on validateComponentSpec having accepted the spec first: `some` and `find`
  // below need real lists of records.
  const { variants, properties } = (spec ?? {}) as Readonly<Record<string, readonly Fields[] | undefined>>;
  // Without a list of variants any well-formed id passes, as there is nothing to compare it with.
  // An empty list, in contrast, knows no variant and refuses them all.
  const isKnownVariant = isPartId(variant) && (!variants || variants.some(({ id }) => id === variant));
  if (variant !== undefined && !isKnownVariant) return LINK_INVALID;
  if (props === undefined) return null;
  if (!isRecord(props) || Object.keys(props).length > limits.properties) return LINK_INVALID;
  // The same holds for props: with a list of properties each key must be in it and its value must
  // fit that kind; without one the kind is undefined and any value that some kind could take will
  // do.
  return firstError(Object.entries(props), ([id, value]) => {
    const property = properties?.find((entry) => entry.id === id);
    const isKnown = isPartId(id) && (!properties || property !== undefined);
    return isKnown && componentPropValueValid(property?.kind, value) ? null : LINK_INVALID;
  });
}
