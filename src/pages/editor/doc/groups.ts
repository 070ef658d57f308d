// Elements that are moved, scaled and copied together.
import type { ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { isGroupableType } from '#common/document/format/elementTypes.ts';
import { componentLimits as limits, listLimits } from '#common/document/format/limits.ts';
import type { Size } from '#common/document/format/style.ts';
import { countRowElements } from '#common/document/validate/elements/stack.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { patched } from '#common/lib/patched.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { duplicateSelected, moveSelected } from './arrange.ts';
import { capacityOf } from './capacity.ts';
import { freeGroupName } from './copiedGroups.ts';
import type { Edit, Refusal } from './edit.ts';
import { elementsIn, type Selection } from './elements.ts';
import { newId } from './newId.ts';
import { boundsOf } from './place/keptIn.ts';
import type { Spot } from './place/spot.ts';
import { scaleSelected } from './scale.ts';
import { rowBox } from './siblings.ts';
import { mergeSubset, subsetOf } from './subset.ts';
import { visitsOf } from './walk.ts';

const refused = (code: string): Refusal => ({ refused: `control.builder.groups.error.${code}` });

/** Those of its members that are there, from the lowest. */
export function groupMembers(doc: GraphicDoc, { elementIds, repeaterId }: ElementGroup): GraphicElement[] {
  return elementsIn(doc, repeaterId).filter(({ id }) => elementIds.includes(id));
}

/** What a press on the element means: its whole group, until somebody has gone into that. The pressed one leads. */
export function pressedWith(doc: GraphicDoc, { ids }: Selection, id: string): readonly string[] {
  const members = membersBeside(doc, id);
  const isInside = ids.length > 0 && ids.length < members.length && ids.every((one) => members.includes(one));
  return isInside ? [id] : [...members.filter((one) => one !== id), id];
}

/** All of one group, and nothing else. */
export function isWholeGroup(doc: GraphicDoc, { ids }: Selection): boolean {
  const [first, ...others] = ids;
  if (first === undefined || others.length === 0) return false;
  const members = membersBeside(doc, first);
  return members.length === ids.length && ids.every((id) => members.includes(id));
}

function membersBeside(doc: GraphicDoc, id: string): readonly string[] {
  const group = doc.groups?.find(({ elementIds }) => elementIds.includes(id));
  return group ? groupMembers(doc, group).map((member) => member.id) : [id];
}

function groupSelection({ elementIds, repeaterId }: ElementGroup): Selection {
  return { ids: elementIds, ...(repeaterId !== undefined && { listId: repeaterId }) };
}

/** Something of it, or the list in whose row it stands, is locked. */
export function isGroupLocked(doc: GraphicDoc, group: ElementGroup): boolean {
  const list = doc.elements.find(({ id }) => id === group.repeaterId);
  return list?.locked === true || groupMembers(doc, group).some(({ locked }) => locked);
}

/** The selected elements become a group. Without a name it is called "Group" and a number. */
export const createGroup =
  (name = ''): Edit =>
  (doc, selection) => {
    const { ids, listId } = selection;
    const { groups = [] } = doc;
    const there = elementsIn(doc, listId).filter(({ id }) => ids.includes(id));
    const [fewest, most] = limits.members;
    if (there.length < fewest) return refused('tooFew');
    if (there.length > most) return { ...refused('tooMany'), vars: { max: most } };
    if (there.length < ids.length) return refused('group_member_missing');
    if (!there.every(({ type }) => isGroupableType(type))) return refused('group_element_unsupported');
    if (groups.some(({ elementIds }) => elementIds.some((id) => ids.includes(id))))
      return refused('group_member_overlap');
    if (groups.length >= limits.groups) return refused('group_capacity');
    const group: ElementGroup = {
      id: newId('group'),
      name: name.trim().slice(0, limits.groupName) || freeGroupName('Group', groups),
      elementIds: there.map(({ id }) => id),
      ...(listId !== undefined && { repeaterId: listId }),
    };
    return { ...doc, groups: [...groups, group] };
  };

/** As the keys and menus do it. */
export const GROUP_KEYS = 'Mod+G';
export const groupSelected =
  (t: Translate): Edit =>
  (doc, selection) => {
    const { groups = [] } = doc;
    const name = t('control.studio.toolbar.groupName', { n: groups.length + 1 });
    return createGroup(freeGroupName(name, groups))(doc, selection);
  };

/** A group that has any of the selected elements is one no more; the elements stay. */
export const ungroupSelected: Edit = (doc, { ids }) => withoutGroups(doc, (group) => hasAny(group, ids));

export const ungroup =
  (groupId: string): Edit =>
  (doc) =>
    withoutGroups(doc, ({ id }) => id === groupId);

const hasAny = ({ elementIds }: ElementGroup, ids: readonly string[]) =>
  elementIds.some((id) => ids.includes(id));

function withoutGroups(doc: GraphicDoc, goes: (group: ElementGroup) => boolean): GraphicDoc {
  return patched(doc, { groups: doc.groups?.filter((group) => !goes(group)) });
}

/** A blank name changes nothing. */
export const renameGroup =
  (groupId: string, name: string): Edit =>
  (doc) => {
    const next = name.trim().slice(0, limits.groupName);
    if (next === '') return doc;
    return patched(doc, {
      groups: doc.groups?.map((group) => (group.id === groupId ? patched(group, { name: next }) : group)),
    });
  };

export type GroupChange = { readonly scale: number } | { readonly dx: number; readonly dy: number };

/** All its members together. It stops at the edges of the graphic or of its row, and keeps its shape. */
export const transformGroup =
  (groupId: string, change: GroupChange): Edit =>
  (doc) => {
    const group = doc.groups?.find(({ id }) => id === groupId);
    const members = group ? groupMembers(doc, group) : [];
    const bounds = boundsOf(members);
    const box = group && boxOf(doc, group);
    if (!group || !bounds || !box) return refused('group_member_missing');
    if (members.some(isTurned)) return refused('group_transform_unsupported');
    if (isGroupLocked(doc, group)) return { refused: 'control.builder.groups.lockedForTransform' };
    const selection = groupSelection(group);
    if (!('scale' in change)) return moveSelected(change.dx, change.dy)(doc, selection);
    const { scale } = change;
    const isInside = bounds.x + bounds.w * scale <= box.w && bounds.y + bounds.h * scale <= box.h;
    const isPossible = scale >= 0.1 && scale <= 10 && isInside;
    return isPossible ? scaleSelected(bounds, scale)(doc, selection) : refused('group_outside_canvas');
  };

const isTurned = ({ style }: GraphicElement) => !!(style?.rotate || style?.skewX || style?.skewY);

function boxOf(doc: GraphicDoc, { repeaterId }: ElementGroup): Size | null {
  if (repeaterId === undefined) return doc.box;
  const list = doc.elements.find(({ id }) => id === repeaterId);
  return list ? rowBox(list) : null;
}

/** A copy that is a group itself, beside the first one, and selected. */
export const duplicateGroup =
  (groupId: string): Edit =>
  (doc) => {
    const { groups = [] } = doc;
    const group = groups.find(({ id }) => id === groupId);
    const members = group ? groupMembers(doc, group) : [];
    if (!group || members.length === 0) return refused('group_member_missing');
    if (members.some(isTurned)) return refused('group_transform_unsupported');
    const { repeaterId } = group;
    const { elements } = capacityOf(doc);
    const isFull =
      groups.length >= limits.groups ||
      elements.used + members.flatMap((member) => visitsOf(member)).length > elements.max ||
      (repeaterId !== undefined &&
        countRowElements([...elementsIn(doc, repeaterId), ...members]) > listLimits.rowElements);
    return isFull ? refused('group_capacity') : duplicateSelected(doc, groupSelection(group));
  };

/** Brings the one group of another graphic into this one, or into the row of the list. It is selected then. */
export const pasteGroup =
  (source: GraphicDoc, listId?: string, spot: Spot = {}): Edit =>
  (doc, selection) => {
    const [group, ...others] = source.groups ?? [];
    if (!group || others.length > 0) return refused('group_invalid');
    if ((doc.groups?.length ?? 0) >= limits.groups) return refused('group_capacity');
    const subset = { ...subsetOf(source, groupMembers(source, group)), groups: [group] };
    const pasted = mergeSubset(subset, listId, spot)(doc, selection);
    if ('refused' in pasted) return pasted;
    const isWanted = 'doc' in pasted && pasted.selection.listId === listId;
    return isWanted ? pasted : refused('group_paste_rejected');
  };

/** A graphic of its own with nothing but the group, in its place, to be kept for others. */
export function groupAlone(doc: GraphicDoc, group: ElementGroup): GraphicDoc {
  const members = groupMembers(doc, group);
  const { elements, assets, triggers } = subsetOf(doc, members);
  const { component: _, spec: __, ...plain } = group;
  const list = doc.elements.find(({ id }) => id === group.repeaterId);
  const { box, canvas, language, schemaVersion } = doc;
  return {
    id: newId('custom'),
    slug: nameSlug(group.name),
    name: group.name,
    box,
    ...(canvas && { canvas }),
    ...(language && { language }),
    ...(schemaVersion !== undefined && { schemaVersion }),
    // Values of a row need one around them.
    elements: list ? [{ ...list, row: elements } as GraphicElement] : elements,
    ...(assets.length > 0 && { assets }),
    ...(triggers.length > 0 && { triggers }),
    groups: [plain],
  };
}
