/*
 * Finds out which graphics, templates, packages and calculated columns use a given field. The
 * designs are loaded as one library and kept in state, while the columns are looked up in the
 * tables passed in, so an edited calculation counts without another load. During a reload the
 * earlier library stays in use; a failed one sets it back to null.
 */
import { useEffect, useMemo, useState } from 'react';
import type { CustomDataCollection, FieldRef } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { TemplateRecord } from '#common/document/groups/components.ts';
import type { CustomDataTemplate } from '../api/editorApi.ts';
import { readList } from '../api/requests.ts';
import { serverReachable } from '../api/studioAccess.ts';
import { fieldUsers, type LibraryItem } from '../data/fieldUsers.ts';
import type { UsersOf } from '../data/live/brokenFieldBindings.ts';
import { useStore } from '../state/store.ts';
import { readsField } from './readsField.ts';

type Library = readonly LibraryItem[];

/** Each graphic once: its draft, where there is one. Null when not all designs can be read: one of them may use a field. */
async function loadLibrary(): Promise<Library | null> {
  const [drafts, published, templates, packages] = await Promise.all([
    readList<GraphicDoc>('/overlays', 'overlays'),
    readList<GraphicDoc>('/overlays/published', 'overlays'),
    readList<TemplateRecord>('/my-templates', 'templates'),
    readList<CustomDataTemplate>('/custom-data/templates', 'templates'),
  ]);
  // An empty list is truthy and passes; only a list that couldn't be read gives up the whole
  // library.
  if (!drafts || !published || !templates || !packages) return null;
  // A published graphic is left out when a draft has the same id, so the draft alone decides
  // whether the graphic uses the field.
  const known = new Set(drafts.map(({ id }) => id));
  return [
    ...[...drafts, ...published.filter(({ id }) => !known.has(id))].map((doc) => ({
      kind: 'graphic',
      id: doc.id,
      name: doc.name,
      doc,
    })),
    ...templates.map((doc) => ({ kind: 'template', id: doc.id, name: String(doc.name ?? ''), doc })),
    ...packages.map(({ id, name, overlays = [] }) => ({ kind: 'package', id, name, doc: overlays })),
  ];
}

/**
 * What shows or reads a field: designs, packages and other columns. Null until the designs are read; another `reload` reads
 * them anew.
 */
export function useLibraryKinds(tables: readonly CustomDataCollection[], reload: unknown): UsersOf | null {
  const [library, setLibrary] = useState<Library | null>(null);
  const isReachable = useStore(serverReachable, (reachable) => reachable);
  useEffect(() => {
    let isGone = false;
    // An answer that arrives after unmounting or after a newer load has begun is dropped, so a
    // slow old request can't replace newer items.
    void loadLibrary().then((items) => !isGone && setLibrary(items));
    return () => {
      isGone = true;
    };
  }, [reload, isReachable]);
  return useMemo(() => {
    if (!library) return null;
    return (ref) => [...fieldUsers(library, ref), ...readingColumns(tables, ref)];
  }, [library, tables]);
}

function readingColumns(tables: readonly CustomDataCollection[], ref: FieldRef): ReturnType<UsersOf> {
  // A column that reads itself isn't listed as its own user. Both ids are compared, because the
  // same field id in another table is another column; the entry's id joins the two for the same
  // reason.
  return tables.flatMap(({ id: tableId, fields }) =>
    fields
      .filter(
        ({ id, calculation }) =>
          readsField(calculation, ref) && !(tableId === ref.collectionId && id === ref.fieldId),
      )
      .map(({ id, name }) => ({ kind: 'column', id: `${tableId}/${id}`, name })),
  );
}
