// A group that is copied as a whole is one in the copy, too.
import type { ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import { componentLimits as limits } from '#common/document/format/limits.ts';
import { newId } from './newId.ts';

/** Letters that a name keeps free for " copy" or a number. */
export const ROOM_FOR_WORD = 6;

/** The name, or with the first number that makes it the only one. */
export function freeGroupName(name: string, groups: readonly ElementGroup[]): string {
  const isTaken = (wanted: string) => groups.some((group) => group.name === wanted);
  if (!isTaken(name)) return name;
  const start = name.slice(0, limits.groupName - ROOM_FOR_WORD);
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
  for (const { name, elementIds } of originals) {
    const ids = elementIds.flatMap((id) => copies.get(id) ?? []);
    if (ids.length < elementIds.length || groups.length >= limits.groups) continue;
    groups.push({
      id: newId('group'),
      name: freeGroupName(name, groups),
      elementIds: ids,
      ...(listId !== undefined && { repeaterId: listId }),
    });
  }
  return groups.length > (doc.groups?.length ?? 0) ? { ...doc, groups } : doc;
}
