// One version of a component for all graphics that show it.
import type { ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import { componentGroupOf } from '#common/document/groups/components.ts';
import { newFault } from '../../doc/check.ts';
import { tidyGraphic } from '../../doc/tidy.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { followVersion } from './edits.ts';

type Records = readonly SavedTemplate[];

/** The groups that show another version of the same component. */
export function staleGroups({ groups = [] }: GraphicDoc, record: SavedTemplate): readonly ElementGroup[] {
  const sourceId = componentGroupOf(record)?.component.sourceId;
  return groups.filter(
    ({ component }) =>
      component !== undefined && component.sourceId === sourceId && component.revisionId !== record.id,
  );
}

/** All of them follow the version; null when one of them can't. The very same graphic when there are none. */
export function updateGraphic(doc: GraphicDoc, record: SavedTemplate, records: Records): GraphicDoc | null {
  let next = doc;
  for (const { id, component } of staleGroups(doc, record)) {
    const followed = records.find((one) => one.id === component?.revisionId);
    const edited = followVersion(id, { record, ...(followed && { followed }) })(next, { ids: [] });
    if ('refused' in edited) return null;
    next = 'doc' in edited ? edited.doc : edited;
  }
  const tidied = tidyGraphic(next, doc);
  return newFault(doc, tidied) === null ? tidied : null;
}

export interface UpdatePlan {
  /** It is changed as it is at that moment, since somebody may be typing in it. */
  readonly open: boolean;
  readonly others: readonly GraphicDoc[];
  /** Groups that change. */
  readonly places: number;
  readonly failed: readonly string[];
  /** Names of graphics that viewers see with another version. */
  readonly republish: readonly string[];
}

export function planUpdate(
  record: SavedTemplate,
  records: Records,
  open: GraphicDoc,
  {
    drafts,
    published,
  }: { readonly drafts: readonly GraphicDoc[]; readonly published: readonly GraphicDoc[] },
): UpdatePlan {
  const needs = (doc: GraphicDoc) => staleGroups(doc, record).length > 0;
  const stored = drafts.filter((doc) => doc.id !== open.id && needs(doc));
  const updated = [...(needs(open) ? [open] : []), ...stored].map((doc) => ({
    doc,
    next: updateGraphic(doc, record, records),
  }));
  const done = updated.filter(({ next }) => next !== null);
  return {
    open: done.some(({ doc }) => doc === open),
    others: done.flatMap(({ doc, next }) => (next && doc !== open ? [next] : [])),
    places: done.reduce((count, { doc }) => count + staleGroups(doc, record).length, 0),
    failed: updated.filter(({ next }) => next === null).map(({ doc }) => doc.name),
    republish: published.filter(needs).map(({ name }) => name),
  };
}
