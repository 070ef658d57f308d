// The operator's own graphics: drafts as the editor saves them, and what of them is on air.
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { delivered, findPublishedGraphic } from '../../settings/publishedGraphics.ts';
import type { Route } from '../contracts.ts';
import {
  answerWith,
  type Design,
  type DesignRouteOptions,
  idIn,
  MAX_DESIGN_BYTES,
  nextRevision,
  revisionOf,
  written,
} from './designStore.ts';
import { publishedGraphicRoutes } from './publishedGraphicRoutes.ts';
import { getJson, postJson, type Reply, refuse, succeed } from './replies.ts';

/** Bodies that hold all graphics of a look. */
const MAX_BULK_BYTES = 128 * 1024 * 1024;

export function graphicRoutes(options: DesignRouteOptions): Route[] {
  const { store, checkGraphic, versions, ensureClips, refreshDesigns, forgetGraphics } = options;

  /** All or none. `bases`: by id, the revision that each was made from. */
  async function save(
    documents: readonly unknown[],
    bases: Readonly<Record<string, unknown>>,
    isPublished: boolean,
  ): Promise<Reply> {
    const valid: Design[] = [];
    for (const document of documents) {
      const checked = checkGraphic(migrateGraphicDoc(document));
      if (!checked.ok) return refuse(422, checked.error);
      valid.push(checked.value);
    }
    const clipError = await ensureClips?.(valid);
    if (clipError) return refuse(422, clipError);
    // Only now: somebody may have saved one meanwhile.
    const graphics: Design[] = [];
    for (const graphic of valid) {
      const stored = store.graphics.draft.get(graphic.id);
      const base = Object.hasOwn(bases, graphic.id) ? bases[graphic.id] : undefined;
      if (stored && base !== undefined && base !== revisionOf(stored))
        return refuse(409, 'revision_conflict');
      graphics.push({ ...graphic, updatedAt: nextRevision(stored) });
    }
    for (const graphic of graphics) store.graphics.draft.save(graphic);
    if (isPublished) {
      for (const graphic of graphics) store.graphics.published.save(graphic);
      refreshDesigns();
      for (const graphic of graphics) await versions?.record('graphic', graphic);
    }
    return written(store, {
      revisions: Object.fromEntries(graphics.map(({ id, updatedAt }) => [id, updatedAt])),
    });
  }

  const saveOne = (isPublished: boolean) => async (value: unknown, query: URLSearchParams) => {
    const id = idIn(value)?.trim();
    const base = query.get('base');
    const { status, body } = await save([value], id && base !== null ? { [id]: base } : {}, isPublished);
    const revisions = 'revisions' in body && isRecord(body.revisions) ? Object.values(body.revisions) : [];
    return { status, body: revisions.length > 0 ? { ...body, updatedAt: revisions[0] } : body };
  };
  const saveMany = (isPublished: boolean) => (value: unknown) => {
    const { overlays = null, bases = {} } = isRecord(value) ? value : {};
    if (!Array.isArray(overlays) || !isRecord(bases)) return refuse(422, 'overlays_invalid');
    return save(overlays, bases, isPublished);
  };

  const remove = (what: { draft?: true; published?: true }) => async (value: unknown) => {
    const id = idIn(value);
    return id ? removeGraphic(id, what) : refuse(400, 'id_required');
  };
  async function removeGraphic(id: string, what: { draft?: true; published?: true }): Promise<Reply> {
    const stored = store.graphics.draft.get(id);
    const draft = what.draft ? stored : null;
    const published = what.published ? store.graphics.published.get(id) : null;
    // A graphic that is only taken off air lives on as its draft.
    const isGone = (draft || published) && (what.draft || !stored);
    // To the trash first: what doesn't get there stays where it is.
    if (isGone && versions && !(await versions.trashAdd('graphic', id, { draft, published }))) {
      return refuse(500, 'write_failed', { detail: versions.lastWriteError() });
    }
    // Somebody has saved it meanwhile: that goes to the trash as well.
    if (store.graphics.draft.get(id) !== stored) return removeGraphic(id, what);
    if (draft) store.graphics.draft.delete(id);
    if (published) {
      forgetGraphics([id]);
      store.graphics.published.delete(id);
      refreshDesigns();
    }
    return written(store);
  }

  return [
    getJson('/api/editor/overlays', () => succeed({ overlays: store.graphics.draft.list() })),
    getJson('/api/editor/overlay', answerWith('overlay', store.graphics.draft.get)),
    postJson('/api/editor/overlay', saveOne(false), MAX_DESIGN_BYTES),
    postJson('/api/editor/overlays/bulk', saveMany(false), MAX_BULK_BYTES),
    getJson('/api/editor/overlays/published', () => succeed({ overlays: store.graphics.published.list() })),
    postJson('/api/editor/overlay/publish', saveOne(true), MAX_DESIGN_BYTES),
    postJson('/api/editor/overlays/publish-bulk', saveMany(true), MAX_BULK_BYTES),
    postJson('/api/editor/overlay/unpublish', remove({ published: true })),
    postJson('/api/editor/overlay/draft/delete', remove({ draft: true })),
    postJson('/api/editor/overlay/delete', remove({ draft: true, published: true })),
    getJson('/api/overlays/published', (query) =>
      query.has('id')
        ? answerWith('overlay', (id) => findPublishedGraphic(store, id))(query)
        : succeed({ overlays: [...store.graphics.published.list(), ...delivered(store, 'overlays')] }),
    ),
    ...publishedGraphicRoutes(store),
  ];
}
