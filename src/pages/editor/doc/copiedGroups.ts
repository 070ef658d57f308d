// A group that is copied as a whole is one in the copy, too; a component stays one.
import type { ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { componentLimits as limits } from '#common/document/format/limits.ts';
import { elementsIn, withElements } from './elements.ts';
import { newId } from './newId.ts';

/** Letters that a name keeps free for a number. */
const ROOM_FOR_NUMBER = 6;

/** The name, or with the first number that makes it the only one: "Group 2" is followed by "Group 3". */
export function freeGroupName(name: string, groups: readonly ElementGroup[]): string {
  const isTaken = (wanted: string) => groups.some((group) => group.name === wanted);
  if (!isTaken(name)) return name;
  const [, word = name, count = '1'] = /^(.+) (\d+)$/.exec(name) ?? [];
  // The number of a car is none of its copies.
  const isCount = Number(count) <= groups.length;
  const start = (isCount ? word : name).slice(0, limits.groupName - ROOM_FOR_NUMBER);
  let number = 2;
  while (isTaken(`${start} ${number}`)) number++;
  return `${start} ${number}`;
}

/** `copies`: by the id of the original. Where a graphic has no room for more groups, the copies stay by themselves. */
export function withCopiedGroups(
  doc: GraphicDoc,
  originals: readonly ElementGroup[] = [],
  copies: ReadonlyMap<string, string>,
  listId: string | undefined,
): GraphicDoc {
  const groups = [...(doc.groups ?? [])];
  let elements = elementsIn(doc, listId);
  for (const original of originals) {
    const isWhole = original.elementIds.every((id) => copies.has(id));
    if (!isWhole || groups.length >= limits.groups) continue;
    const copy = copyOf(original, copies, freeGroupName(original.name, groups), listId);
    groups.push(copy);
    elements = elements.map((element) =>
      copy.elementIds.includes(element.id) ? inGroup(element, original.id, copy.id) : element,
    );
  }
  if (groups.length === (doc.groups?.length ?? 0)) return doc;
  return { ...withElements(doc, elements, listId), groups };
}

function copyOf(
  { repeaterId: _, ...group }: ElementGroup,
  copies: ReadonlyMap<string, string>,
  name: string,
  listId: string | undefined,
): ElementGroup {
  const { component } = group;
  const copied = (id: string) => copies.get(id) ?? id;
  return {
    ...group,
    id: newId('group'),
    name,
    elementIds: group.elementIds.map(copied),
    ...(listId !== undefined && { repeaterId: listId }),
    ...(component && {
      component: {
        ...component,
        slots: component.slots.map((slot) => ({ ...slot, elementId: copied(slot.elementId) })),
      },
    }),
  };
}

/** Conditions that choose a variant of the component choose that of the other group. */
export function inGroup(element: GraphicElement, from: string, to: string): GraphicElement {
  const isOfGroup = ({ variant }: NonNullable<GraphicElement['states']>[number]) => variant?.groupId === from;
  if (!element.states?.some(isOfGroup)) return element;
  const states = element.states.map((state) =>
    state.variant && isOfGroup(state) ? { ...state, variant: { ...state.variant, groupId: to } } : state,
  );
  return { ...element, states };
}
