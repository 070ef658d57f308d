// Animated clips of custom graphics.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { clipLimits } from '#common/domain/clipLimits.ts';
import { clipMediaPath } from '#common/domain/localPaths.ts';
import type { Route } from '../contracts.ts';
import { readBody } from '../http.ts';
import type { ClipLibrary } from '../stores/contracts.ts';
import { fileSize, sendMedia } from './files.ts';
import { getJson, type Reply, refuse, succeed } from './replies.ts';
import { sendUploadReply } from './uploadToFile.ts';

export interface ClipRouteOptions {
  /**
   * Undefined when there is no clip store: listing and changing then answer 503, and the bytes of
   * a clip 404.
   */
  clips: ClipLibrary | undefined;
  /** Clips that graphics of this installation show. */
  clipsInUse(): ReadonlySet<string>;
  /**
   * Called after a clip has been added, not for a refused upload or a removal.
   */
  noteFeatureUsed(feature: string): void;
}

export function clipRoutes({ clips, clipsInUse, noteFeatureUsed }: ClipRouteOptions): Route[] {
  // One POST path does both: `action=remove` in the query removes a clip, anything else is an
  // upload with the raw file as its body.
  async function change(request: IncomingMessage, query: URLSearchParams): Promise<Reply> {
    if (!clips) return refuse(503, 'store_unavailable');
    if (query.get('action') === 'remove') {
      // The ids in use are collected at the moment of removal, so a clip that a graphic has come
      // to use since the list was loaded is still refused. A missing id becomes an empty text.
      const removed = await clips.remove(query.get('id') ?? '', clipsInUse());
      return removed.ok ? succeed() : refuse(422, removed.error);
    }
    const body = await readBody(request, clipLimits.bytes);
    // A too large body gets the error name `clip_size`; other read errors keep theirs.
    if (!body.ok) return refuse(422, body.error === 'too_large' ? 'clip_size' : body.error);
    const added = await clips.add(body.bytes, query.get('name') ?? 'Animated graphic');
    if (!added.ok) return refuse(422, added.error);
    noteFeatureUsed('animated_clip');
    return succeed({ record: added.record });
  }

  // GET and HEAD share one handler, so both answer with the same headers.
  const bytes = (method: 'GET' | 'HEAD'): Route => ({
    method,
    path: `${clipMediaPath('')}:id`,
    handle: async ({ request, response, params }) =>
      serveClipBytes(request, response, await clips?.fileOf(params.id ?? '')),
  });

  return [
    getJson('/api/editor/animated-graphics', () => {
      if (!clips) return refuse(503, 'store_unavailable');
      const listed = clips.list();
      return listed.ok ? succeed({ records: listed.records }) : refuse(503, listed.error);
    }),
    {
      method: 'POST',
      path: '/api/editor/animated-graphics',
      // The reply goes through sendUploadReply with the request, since change can answer before it
      // has read the body, as it does without a store.
      async handle({ request, response, url }) {
        const { status, body } = await change(request, url.searchParams);
        sendUploadReply(request, response, status, body);
      },
    },
    bytes('GET'),
    bytes('HEAD'),
  ];
}

async function serveClipBytes(
  request: IncomingMessage,
  response: ServerResponse,
  path: string | null | undefined,
): Promise<void> {
  // Without a path or a file of known size the answer is a bare 404. The size is needed before
  // sending, as players ask for parts of the file.
  const size = path ? await fileSize(path) : null;
  if (!path || size === null) return void response.writeHead(404).end();
  sendMedia(request, response, path, size, {
    'Content-Type': 'video/webm',
    'Cache-Control': 'private, max-age=0, must-revalidate',
    'Access-Control-Allow-Origin': '*',
  });
}
