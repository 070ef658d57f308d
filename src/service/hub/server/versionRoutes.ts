// Earlier versions of looks and graphics, and the trash.
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { isDesignKind, type TrashEntry } from '#common/domain/designVersions.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Route } from '../contracts.ts';
import type { VersionStore } from '../stores/contracts.ts';
import {
  type Design,
  type DesignRouteOptions,
  idIn,
  nextRevision,
  revisionOf,
  written,
} from './designStore.ts';
import { getJson, postJson, type Reply, refuse, succeed } from './replies.ts';

/**
 * Lists and labels earlier versions of a design, brings one back as a draft, and lists or restores
 * what is in the trash. Requests pass through `withVersions`, which hands the version store to the
 * handler. Both ways of restoring take the same path: check the stored document, save it, refresh
 * the designs, and wait for `written` to say how that went. The order matters: nothing is saved
 * before the checks have passed, and the trash entry goes last, so a reply other than 200 leaves
 * it in place.
 */
export function versionRoutes(options: DesignRouteOptions): Route[] {
  const { store, versions, refreshDesigns } = options;
  // Without a version store the answer is still status 200, with `ok: false` in the body, so
  // callers must look at the body and not at the status alone.
  const withVersions =
    <A extends unknown[]>(answer: (versions: VersionStore, ...args: A) => Reply | Promise<Reply>) =>
    (...args: A) =>
      versions ? answer(versions, ...args) : { status: 200, body: { ok: false, error: 'unavailable' } };

  // A stored graphic may have an older form, so it is migrated before it is checked. What gets
  // saved is the value that the check returns, not the stored document.
  const check = (kind: TrashEntry['kind'], design: unknown) =>
    kind === 'graphic' ? options.checkGraphic(migrateGraphicDoc(design)) : options.checkLook(design);

  /** `revision`: that of a graphic which is as it was; another one without it. */
  function saveDraft(kind: TrashEntry['kind'], design: Design, revision?: string): Design {
    if (kind !== 'graphic') {
      store.themes.draft.save(design);
      return design;
    }
    // Read before the save below replaces it: both `begunAs` and the next revision come from the
    // draft that is there now.
    const before = store.graphics.draft.get(design.id);
    // Early versions don't say as what the graphic was begun.
    const draft = { begunAs: before?.begunAs, ...design, updatedAt: revision || nextRevision(before) };
    // The spread comes after `begunAs`, so a design that names its own keeps it, and the current
    // draft's value fills in where the key is absent. `updatedAt` comes last and replaces whatever
    // the stored design carried.
    store.graphics.draft.save(draft);
    return draft;
  }

  async function restoreFromTrash(versions: VersionStore, entry: TrashEntry): Promise<Reply> {
    const { kind, id } = entry;
    const isGraphic = kind === 'graphic';
    // For a look, only the halves that the entry would bring back count. If the entry holds just a
    // published look, a draft with the same id doesn't stand in its way.
    const isThere = isGraphic
      ? store.graphics.draft.get(id)
      : (entry.draft && store.themes.draft.get(id)) || (entry.published && store.themes.published.get(id));
    if (isThere) return refuse(409, 'exists');

    // A graphic comes back as a draft alone: nothing goes on air by itself.
    const draft = isGraphic ? (entry.draft ?? entry.published) : entry.draft;
    const published = isGraphic ? undefined : entry.published;
    // Both halves are checked before either is saved, so a bad published look can't leave its
    // draft restored alone. A missing half stays undefined and counts as no failure.
    const checked = [draft, published].map((design) => design && check(kind, design));
    const failed = checked.find((result) => result && !result.ok);
    if (failed && !failed.ok) return refuse(422, failed.error);
    const [draftToSave, look] = checked.map((result) => (result?.ok ? result.value : null));

    // Windows that had it open go on from there, with what was changed in them meanwhile.
    const restored = draftToSave ? saveDraft(kind, draftToSave, revisionOf(draft ?? {})) : look;
    if (look) store.themes.published.save(look);
    refreshDesigns();
    const reply = await written(store, { kind, id, draft: restored });
    if (reply.status === 200) await versions.trashRemove(kind, id);
    return reply;
  }

  return [
    getJson(
      '/api/editor/versions',
      withVersions((versions, query: URLSearchParams) => {
        const kind = query.get('kind');
        const id = query.get('id');
        // `get` gives null for a parameter that isn't in the query, and both tests refuse that.
        if (!isDesignKind(kind) || !id) return refuse(400, 'kind_and_id_required');
        return succeed({ versions: versions.list(kind, id) });
      }),
    ),
    getJson(
      '/api/editor/trash',
      withVersions(async (versions) => succeed({ trash: await versions.trashList() })),
    ),
    postJson(
      '/api/editor/version/label',
      withVersions(async (versions, value: unknown) => {
        const versionId = idIn(value, 'versionId');
        // An empty label passes, as only its type is tested here; what it means is up to the
        // version store.
        const label = isRecord(value) ? value.label : undefined;
        if (!versionId || typeof label !== 'string') return refuse(400, 'version_and_label_required');
        const result = await versions.label(versionId, label);
        if (result.ok) return { status: 200, body: result };
        // An unknown version is the caller's mistake and gives 404; any other failure to label
        // counts as the server's own and gives 500.
        return { status: result.error === 'not_found' ? 404 : 500, body: result };
      }),
    ),
    postJson(
      '/api/editor/version/restore',
      withVersions(async (versions, value: unknown) => {
        const version = versions.get(idIn(value, 'versionId') ?? '');
        if (!version) return refuse(404, 'not_found');
        const { kind } = version;
        const checked = check(kind, version.doc);
        if (!checked.ok) return refuse(422, checked.error);
        // No revision is passed, unlike when restoring from the trash: a graphic gets a new one,
        // following the draft that it replaces.
        const draft = saveDraft(kind, checked.value);
        refreshDesigns();
        const reply = await written(store, { kind, draft });
        // The design lives again: its versions must not go when the trash is emptied.
        if (reply.status === 200) await versions.trashRemove(kind, draft.id);
        return reply;
      }),
    ),
    postJson(
      '/api/editor/trash/restore',
      withVersions(async (versions, value: unknown) => {
        const kind = isRecord(value) ? value.kind : null;
        const id = idIn(value);
        if (!isDesignKind(kind) || !id) return refuse(400, 'kind_and_id_required');
        const entry = await versions.trashGet(kind, id);
        return entry ? restoreFromTrash(versions, entry) : refuse(404, 'not_found');
      }),
    ),
  ];
}
