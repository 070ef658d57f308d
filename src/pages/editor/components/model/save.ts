// A group becomes a version of a component, and a version comes into a graphic.
import type { ComponentLink, ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import { componentGroupOf } from '#common/document/groups/components.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../../doc/edit.ts';
import { elementsIn, withElements } from '../../doc/elements.ts';
import { groupAlone, groupMembers, pasteGroup } from '../../doc/groups.ts';
import { newId } from '../../doc/newId.ts';
import type { Spot } from '../../doc/place/spot.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { refused } from './instance.ts';

/**
 * Cuts only the name of the record; the group inside it keeps its full name.
 */
const recordNameLength = 60;

/** The next version of its component, or the first one of a new component. */
export function componentFromGroup(
  doc: GraphicDoc,
  group: ElementGroup,
  isNew: boolean,
): { readonly record: SavedTemplate; readonly link: ComponentLink } {
  // For a new component the old link is left aside, which gives it fresh slot ids, a fresh
  // `sourceId` and no `basedOn`.
  const previous = isNew ? undefined : group.component;
  // Serves both as the id of the record and as `revisionId` of the link, so that a link leads to
  // its record.
  const id = newId('mytpl-component');
  // A layer that the previous link knows keeps its slot id; one added since gets a new one. Slot
  // ids are what instances in other graphics match their layers by, so making new ones for old
  // layers would cut that tie.
  const slots = groupMembers(doc, group).map((element) => ({
    elementId: element.id,
    slotId: previous?.slots.find(({ elementId }) => elementId === element.id)?.slotId ?? newId(element.type),
  }));
  const sourceId = previous?.sourceId ?? newId('component');
  const head = { sourceId, revisionId: id, ...(previous && { basedOn: previous.revisionId }) };

  const alone = groupAlone(doc, group);
  // Inside the component the layers are renamed to their slot ids, so there `slotId` and
  // `elementId` are the same.
  const members = elementsIn(alone, group.repeaterId).map((element) => {
    const slotId = slots.find(({ elementId }) => elementId === element.id)?.slotId ?? element.id;
    return { ...element, id: slotId };
  });
  const slotIds = slots.map(({ slotId }) => slotId);
  // Built field by field, so the chosen variant and the property values of this instance don't get
  // into the group of the version.
  const inComponent: ElementGroup = {
    id: group.id,
    name: group.name,
    elementIds: slotIds,
    ...(group.repeaterId !== undefined && { repeaterId: group.repeaterId }),
    component: { ...head, slots: slotIds.map((slotId) => ({ slotId, elementId: slotId })) },
    ...(group.spec && { spec: group.spec }),
  };
  const def: GraphicDoc = {
    ...withElements(alone, members, group.repeaterId),
    id: `custom-${id}`,
    groups: [inComponent],
  };
  const name = group.name.slice(0, recordNameLength);
  // The two sets of slots differ: those in `def` point at the renamed layers, those in `link` at
  // the layers of this graphic.
  return { record: { id, name, createdAt: new Date().toISOString(), def }, link: { ...head, slots } };
}

/** The group follows what was saved of it. Nothing happens when it has changed meanwhile. */
export const linkGroup =
  (saved: ElementGroup, link: ComponentLink, isNew: boolean): Edit =>
  (doc) => {
    // A new component starts without variant and props, even if the group had some from its old
    // one.
    const { variant, props } = (!isNew && saved.component) || {};
    const component = { ...link, ...(variant !== undefined && { variant }), ...(props && { props }) };
    // The same id isn't enough: the group must also follow the same version as before and have the
    // same layers in the same order. Otherwise it stays as it is.
    const isSame = (group: ElementGroup) =>
      group.id === saved.id &&
      group.component?.revisionId === saved.component?.revisionId &&
      group.elementIds.join() === saved.elementIds.join();
    return patched(doc, {
      groups: doc.groups?.map((group) => (isSame(group) ? { ...group, component } : group)),
    });
  };

/** `listId`: the list whose row is being edited. */
export const insertComponent =
  (record: SavedTemplate, listId?: string, spot?: Spot): Edit =>
  (doc, selection) => {
    const version = componentGroupOf(record);
    if (!version) return refused('broken');
    // Layers that were saved from a row of a list can only go into such a row.
    if (version.repeaterId !== undefined && listId === undefined) return refused('needsRow');
    const pasted = pasteGroup(record.def, listId, spot)(doc, selection);
    // The paste can come back without a graphic; that result is passed on unchanged.
    if (!('doc' in pasted)) return pasted;
    const groups = pasted.doc.groups?.map((group, index, { length }) => {
      // Relies on the pasted group being the last one in the list. The groups before it keep their
      // links.
      if (index < length - 1 || !group.component) return group;
      // They come in as they are drawn.
      const { sourceId, slots } = group.component;
      // Variant and props are left out, and the link points to the inserted record.
      return { ...group, component: { sourceId, revisionId: record.id, slots } };
    });
    return { ...pasted, doc: patched(pasted.doc, { groups }) };
  };

/** Its layers stay as they are, and follow nothing any more. */
export const detachGroup =
  (groupId: string): Edit =>
  (doc) =>
    patched(doc, {
      groups: doc.groups?.map((group) =>
        group.id === groupId ? patched(group, { component: undefined, spec: undefined }) : group,
      ),
    });
