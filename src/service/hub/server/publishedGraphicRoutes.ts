// What pages load to draw an operator's graphic: its document, once for each revision, and its pictures, once for good.
import { findPublishedGraphic, GRAPHIC_PICTURES, graphicForPages } from '../../settings/publishedGraphics.ts';
import type { Route } from '../contracts.ts';
import { sendFailure, sendJson, sendText } from '../http.ts';
import type { DesignRouteOptions } from './designStore.ts';

const FOR_GOOD = { 'Cache-Control': 'public, max-age=31536000, immutable' };

export function publishedGraphicRoutes(store: DesignRouteOptions['store']): Route[] {
  function find(query: URLSearchParams) {
    const record = findPublishedGraphic(store, query.get('id') ?? '');
    return record && graphicForPages(record);
  }
  return [
    {
      method: 'GET',
      path: '/api/overlays/document',
      handle({ response, url: { searchParams } }) {
        const graphic = find(searchParams);
        if (!graphic) return sendFailure(response, 404, 'not_found');
        const { revision, document } = graphic;
        // Who asks for an older one gets this one, and mustn't keep it under the old name.
        const isAsked = searchParams.get('revision') === revision;
        sendJson(response, 200, { ok: true, document }, isAsked ? FOR_GOOD : { 'Cache-Control': 'no-store' });
      },
    },
    {
      method: 'GET',
      path: `${GRAPHIC_PICTURES}:hash`,
      handle({ response, params, url }) {
        const open = { 'Access-Control-Allow-Origin': '*' };
        const picture = find(url.searchParams)?.pictures.get(params.hash ?? '');
        const [, type, data] = /^\s*data:([^;]+);base64,(.+)$/.exec(picture ?? '') ?? [];
        if (!type || !data) return sendText(response, 404, 'No picture', open);
        const bytes = Buffer.from(data, 'base64');
        response.writeHead(200, {
          ...open,
          ...FOR_GOOD,
          'X-Content-Type-Options': 'nosniff',
          'Content-Type': type,
          'Content-Length': bytes.length,
        });
        response.end(bytes);
      },
    },
  ];
}
