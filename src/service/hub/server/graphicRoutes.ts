// The operator's own graphics: drafts as the editor saves them, and what of them is on air.
import { isRecord } from '#common/lib/isRecord.ts';
import { delivered, findPublishedGraphic, publishedGraphics } from '../../settings/publishedGraphics.ts';
import type { Route } from '../contracts.ts';
import { answerWith, type DesignRouteOptions, idIn, MAX_DESIGN_BYTES } from './designStore.ts';
import { graphicChanges } from './graphicChanges.ts';
import { publishedGraphicRoutes } from './publishedGraphicRoutes.ts';
import { getJson, postJson, refuse, succeed } from './replies.ts';

/** Bodies that hold all graphics of a look. */
const MAX_BULK_BYTES = 128 * 1024 * 1024;

/**
 * Handlers only turn bodies and queries into arguments; the checks, revisions and trash are the
 * work of `save` and `removeGraphic`, so that single and bulk requests follow the same rules.
 */
export function graphicRoutes(options: DesignRouteOptions): Route[] {
  const { store } = options;
  const { save, removeGraphic } = graphicChanges(options);

  const saveOne = (isPublished: boolean) => async (value: unknown, query: URLSearchParams) => {
    // `save` looks the base up by the id of the checked graphic. A key that differs from that id
    // would go unnoticed, and with it the conflict check.
    const id = idIn(value)?.trim();
    const base = query.get('base');
    // Without `base` in the query, `save` skips the tests for a conflict and for the trash. An
    // empty `?base=` is not null and is still compared.
    const { status, body } = await save([value], id && base !== null ? { [id]: base } : {}, isPublished);
    // One document went in, so there is at most one revision: `{ revisions: { a: 'r2' } }` also
    // gets `updatedAt: 'r2'`. A refusal has no revisions and passes unchanged.
    const revisions = 'revisions' in body && isRecord(body.revisions) ? Object.values(body.revisions) : [];
    return { status, body: revisions.length > 0 ? { ...body, updatedAt: revisions[0] } : body };
  };
  const saveMany = (isPublished: boolean) => (value: unknown) => {
    // A body that is no object leaves `overlays` null and is refused below; missing `bases` mean
    // that no graphic is compared with its stored revision.
    const { overlays = null, bases = {} } = isRecord(value) ? value : {};
    if (!Array.isArray(overlays) || !isRecord(bases)) return refuse(422, 'overlays_invalid');
    return save(overlays, bases, isPublished);
  };

  // Only the call with both marks can be refused as 'on_air': `removeGraphic` asks for that when a
  // draft is to go together with something published.
  const remove = (what: { draft?: true; published?: true }) => async (value: unknown) => {
    const id = idIn(value);
    return id ? removeGraphic(id, what) : refuse(400, 'id_required');
  };

  // The last published route answers one graphic as soon as the query has `id`, even an empty one,
  // and the whole list otherwise.
  return [
    getJson('/api/editor/overlays', () => succeed({ overlays: store.graphics.draft.list() })),
    getJson('/api/editor/overlay', answerWith('overlay', store.graphics.draft.get)),
    postJson('/api/editor/overlay', saveOne(false), MAX_DESIGN_BYTES),
    postJson('/api/editor/overlays/bulk', saveMany(false), MAX_BULK_BYTES),
    getJson('/api/editor/overlays/published', () =>
      succeed({
        overlays: store.graphics.published.list(),
        // What viewers have of a draft may also have come in a pack.
        delivered: delivered(store, 'overlays').filter(({ id }) => store.graphics.draft.get(String(id))),
      }),
    ),
    postJson('/api/editor/overlay/publish', saveOne(true), MAX_DESIGN_BYTES),
    postJson('/api/editor/overlays/publish-bulk', saveMany(true), MAX_BULK_BYTES),
    postJson('/api/editor/overlay/unpublish', remove({ published: true })),
    postJson('/api/editor/overlay/draft/delete', remove({ draft: true })),
    postJson('/api/editor/overlay/delete', remove({ draft: true, published: true })),
    getJson('/api/overlays/published', (query) =>
      query.has('id')
        ? answerWith('overlay', (id) => findPublishedGraphic(store, id))(query)
        : succeed({ overlays: publishedGraphics(store) }),
    ),
    ...publishedGraphicRoutes(store),
  ];
}
