// Writes what viewers read of the room as files in the backend's storage, and deletes them with the room.
import { isRecord } from '#common/lib/isRecord.ts';
import type { Log } from '../../lib/log.ts';
import type { ViewerPublisher } from '../room/contracts.ts';

export interface ViewerPublisherOptions {
  /** Without a slash at its end. */
  baseUrl: string;
  publishableKey: string;
  log: Pick<Log, 'warn'>;
}

const DEFAULT_BUCKET = 'viewer-board';
/**
 * Holds for each request on its own; when it runs out, the fetch rejects like any other failure.
 */
const TIMEOUT_MS = 10_000;
const LIST_LIMIT = 1000;
/**
 * `close()` deletes in batches of this size: 1200 names go out as 500, 500 and 200.
 */
const DELETE_LIMIT = 500;

/** How long a copy of the file is good. Full chunks of the history never change. */
const CACHE: Readonly<Record<string, string>> = {
  'latest.json': 'max-age=1',
  'meta.json': 'max-age=5',
  'history-manifest.json': 'max-age=5',
  'results.json': 'max-age=5',
};
/**
 * Used for every name that `CACHE` doesn't list. A new file that gets rewritten needs an entry
 * there, or viewers may keep its first content for a day.
 */
const CHUNK_CACHE = 'max-age=86400, immutable';

export function createViewerPublisher(options: ViewerPublisherOptions): ViewerPublisher {
  const { baseUrl, publishableKey, log } = options;
  // Replaced as a whole by `open()` and read at each request, so a later grant with a new token
  // holds from the next request on.
  let place = { bucket: DEFAULT_BUCKET, prefix: '', token: '' };
  let isClosed = false;
  // Names to delete at the end. The three fixed ones are in from the start, because an earlier
  // service may have left them and the listing looks only for history files.
  const written = new Set(['latest.json', 'meta.json', 'results.json']);
  const running = new Set<Promise<unknown>>();

  // `fetch` resolves for refused requests too, so each caller has to look at `ok` itself.
  function ask(method: string, path: string, body: object, headers: Readonly<Record<string, string>> = {}) {
    return fetch(`${baseUrl}/storage/v1/object/${path}`, {
      method,
      headers: {
        authorization: `Bearer ${place.token}`,
        apikey: publishableKey,
        'content-type': 'application/json',
        ...headers,
      },
      body: JSON.stringify(body),
      signal: AbortSignal.timeout(TIMEOUT_MS),
    });
  }

  async function put(name: string, content: object) {
    // Noted before the request: one that times out here may still have stored its file.
    written.add(name);
    const response = await ask('POST', `${place.bucket}/${place.prefix}${name}`, content, {
      'cache-control': CACHE[name] ?? CHUNK_CACHE,
      'x-upsert': 'true',
    });
    // The answer isn't read; cancelling its body lets go of the connection.
    await response.body?.cancel();
    if (!response.ok) throw new Error(`viewer-board PUT ${name} → ${response.status}`);
  }

  /** Also what a service wrote that ended without closing the room. */
  async function listHistory(): Promise<string[]> {
    const { bucket, prefix } = place;
    try {
      const response = await ask('POST', `list/${bucket}`, { prefix, limit: LIST_LIMIT, search: 'history-' });
      if (!response.ok) throw new Error(String(response.status));
      const found: unknown = await response.json();
      return (Array.isArray(found) ? found : []).flatMap((file) =>
        isRecord(file) && typeof file.name === 'string' && file.name.startsWith('history-')
          ? [file.name]
          : [],
      );
    } catch (error) {
      log.warn('[relay] viewer-board list history-* failed', { error: String(error) });
      // Without the list, `close()` still deletes the names in `written`.
      return [];
    }
  }

  // Never rejects, so one failed batch doesn't keep `close()` from trying the next.
  async function remove(names: readonly string[]) {
    const { bucket, prefix } = place;
    try {
      const response = await ask('DELETE', bucket, { prefixes: names.map((name) => `${prefix}${name}`) });
      await response.body?.cancel();
      // Nothing there to delete is as good as deleted.
      if (!response.ok && response.status !== 404) throw new Error(String(response.status));
    } catch (error) {
      log.warn(`[relay] viewer-board bulk delete (${names.length}) failed`, { error: String(error) });
    }
  }

  return {
    open(roomId, { bucket = DEFAULT_BUCKET, prefix = `room/${roomId}/`, token }) {
      if (!token) throw new Error('viewer-publish grant has no token — CDN fan-out unavailable');
      place = { bucket, prefix, token };
    },
    async write(name, content) {
      if (isClosed) throw new Error('the room is closed');
      const writing = put(name, content);
      running.add(writing);
      await writing.finally(() => running.delete(writing));
    },
    async close() {
      if (isClosed) return;
      // Set before the first wait: from here on no write can start, so `running` only shrinks. A
      // second `close()` returns at once, without waiting for the first.
      isClosed = true;
      if (!place.token) return;
      // A file that arrives after the others were deleted would stay.
      await Promise.allSettled(running);
      // A union, since most history files are both noted and listed, and each should be asked for
      // once.
      const names = [...written.union(new Set(await listHistory()))];
      for (let at = 0; at < names.length; at += DELETE_LIMIT)
        await remove(names.slice(at, at + DELETE_LIMIT));
    },
  };
}
