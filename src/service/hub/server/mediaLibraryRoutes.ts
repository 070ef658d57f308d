// Still pictures for custom graphics.
import type { Route } from '../contracts.ts';
import { readJsonBody, sendJson } from '../http.ts';
import type { MediaLibraryStore } from '../stores/contracts.ts';
import { getJson, type Reply, refuse } from './replies.ts';

/** A picture of 256 KiB as text, and room for its name and tags. */
const MAX_BYTES = 512 * 1024;

/**
 * Both routes exist even when `library` is undefined. They then answer 503, so a page can tell an
 * absent store from an unknown address.
 */
export function mediaLibraryRoutes(
  library: MediaLibraryStore | undefined,
  noteFeatureUsed: (feature: string) => void,
): Route[] {
  const path = '/api/editor/media-library';

  async function change(request: Parameters<typeof readJsonBody>[0]): Promise<Reply> {
    // Asked before the body is read, so without a store no picture of up to 512 KiB is parsed for
    // nothing.
    if (!library) return refuse(503, 'store_unavailable');
    const action = await readJsonBody(request, MAX_BYTES);
    // Each body error becomes a 422 here, and only `too_large` gets a name of its own.
    if (!action.ok) return refuse(422, action.error === 'too_large' ? 'image_too_large' : action.error);
    const result = await library.apply(action.value);
    // A change that the store turns down doesn't count as use.
    if (result.ok) noteFeatureUsed('media_library');
    return { status: storeStatus(result), body: result };
  }

  return [
    getJson(path, () => {
      const result = library?.get();
      return result ? { status: result.ok ? 200 : 503, body: result } : refuse(503, 'store_unavailable');
    }),
    {
      method: 'POST',
      path,
      async handle({ request, response }) {
        const { status, body } = await change(request);
        sendJson(response, status, body);
      },
    },
  ];
}

/** The status that goes with a store's answer to a change. */
export function storeStatus(result: { ok: true } | { ok: false; error: string }): number {
  if (result.ok) return 200;
  // A conflict of revisions gets 409, so the sender can tell it from a change that was refused for
  // another reason, which gets 422.
  return result.error === 'revision_conflict' ? 409 : 422;
}
