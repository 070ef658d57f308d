// Tables that fill themselves from outside.
import { hasOnly } from '#common/lib/hasOnly.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Route } from '../contracts.ts';
import { readJsonBody, sendJson } from '../http.ts';
import type { DataFeeds } from '../stores/contracts.ts';
import { getJson, type Reply, refuse } from './replies.ts';

/** An address, a path and a token. */
const MAX_BYTES = 16 * 1024;

/**
 * Without a store the routes still exist and answer 503, so a page can tell this from an unknown
 * path.
 */
export function feedRoutes(feeds: DataFeeds | undefined): Route[] {
  const path = '/api/editor/data-feeds';

  async function change(feeds: DataFeeds, action: unknown, scope?: string): Promise<Reply> {
    if (!isRecord(action)) return refuse(422, 'action_invalid');
    // A `set` that names no feed hands the store null.
    const { type, collectionId, feed = null } = action;
    // An extra key refuses the whole action: a `refresh` that also carries `feed` fits neither
    // branch and ends as 'action_invalid'.
    if (type === 'set' && hasOnly(action, ['type', 'collectionId', 'feed'])) {
      return reply(await feeds.set(collectionId, feed, scope), 422);
    }
    if (type === 'refresh' && hasOnly(action, ['type', 'collectionId'])) {
      // Two outcomes are kept apart: a result that says it isn't ok becomes 422 with the store's
      // own error, a rejected promise becomes 500.
      return feeds.refresh(collectionId, scope).then(
        (result) => reply(result, 422),
        () => refuse(500, 'refresh_failed'),
      );
    }
    return refuse(422, 'action_invalid');
  }

  return [
    {
      ...getJson(path, (query) =>
        feeds ? reply(feeds.get(scopeOf(query)), 503) : refuse(503, 'store_unavailable'),
      ),
      // Keys may stand in the addresses.
      changes: true,
    },
    {
      method: 'POST',
      path,
      async handle({ request, response, url }) {
        // The body is read before the store is looked at, but its errors show only when there is a
        // store.
        const action = await readJsonBody(request, MAX_BYTES);
        const { status, body } = !feeds
          ? refuse(503, 'store_unavailable')
          : action.ok
            ? await change(feeds, action.value, scopeOf(url.searchParams))
            : refuse(422, action.error === 'too_large' ? 'action_too_large' : action.error);
        sendJson(response, status, body);
      },
    },
  ];
}

/** The league whose tables are meant; none: the live one. */
function scopeOf(query: URLSearchParams): string | undefined {
  // `?scope=` gives an empty string, which counts as no scope.
  return query.get('scope') || undefined;
}

/**
 * The store's result is the whole body; the caller picks the status for a failure, 503 when
 * reading and 422 when changing.
 */
function reply(result: ReturnType<DataFeeds['get']>, failure: number): Reply {
  return { status: result.ok ? 200 : failure, body: result };
}
