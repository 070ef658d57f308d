// The one HTTP server: pages, their media and data, and what control surfaces ask for.
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import { decodedUri } from '#common/lib/decodedUri.ts';
import type { Log } from '../../lib/log.ts';
import { createOriginGuard, type GuardMode, isBlocked } from '../../lib/originGuard.ts';
import type { Route } from '../contracts.ts';
import { sendFailure, sendJson, sendText } from '../http.ts';
import { mayChange } from '../ws/peerAccess.ts';
import { pageErrorRoute } from './pageErrors.ts';
import { serveRendererPage } from './pages.ts';

export interface ServerOptions {
  /** The built pages. */
  rendererDir: string;
  guardMode?: GuardMode;
  accessKey?: string;
  /** The lists of all rooms; earlier ones win. Asked at the first request: what they use is built on this server. */
  routes: () => readonly (readonly Route[])[];
  /** What "/api/health" tells, beside whether the one who asks may change anything. */
  status: () => object;
  log: Log;
}

/** Not yet listening. Sockets are taken by those who attach their upgrades. */
export function createOverlayServer(options: ServerOptions): Server {
  const { rendererDir, accessKey, log } = options;
  const health: Route = {
    method: 'GET',
    path: '/api/health',
    handle: ({ response, mayChange: may }) =>
      sendJson(response, 200, { ...options.status(), mayChange: may }),
  };
  let find: ReturnType<typeof createRouteTable> | undefined;
  const guard = createOriginGuard({
    mode: options.guardMode ?? 'off',
    label: 'http',
    address: () => server.address(),
    warn: (line) => log.warn(line),
  });

  async function answer(request: IncomingMessage, response: ServerResponse) {
    const method = request.method ?? 'GET';
    const url = URL.parse(request.url ?? '/', 'http://localhost');
    if (!url) return sendText(response, 400, 'Bad request');
    if (isBlocked(guard, request, `${method} ${url.pathname}`)) return sendText(response, 403, 'Forbidden');
    // At a network address browsers don't say who asks for a picture. So they are told who may have it.
    if (options.guardMode === 'block') response.setHeader('Cross-Origin-Resource-Policy', 'same-origin');

    find ??= createRouteTable([health, pageErrorRoute(log), ...options.routes().flat()]);
    const found = find(method, url.pathname);
    if (found === 'other method') return sendFailure(response, 405, 'method_not_allowed');
    if (found) {
      const { route, params } = found;
      const may = mayChange(request, accessKey);
      const changes = route.changes || method === 'POST' || method === 'DELETE';
      if (changes && !may) return sendFailure(response, 403, 'access_key_required');
      return route.handle({ request, response, url, params, mayChange: may });
    }
    if (method !== 'GET' && method !== 'HEAD') return sendFailure(response, 405, 'method_not_allowed');
    // A page in its place would look like success to a button box.
    if (url.pathname.startsWith('/api/')) return sendFailure(response, 404, 'not_found');
    return serveRendererPage(request, response, rendererDir);
  }

  // A long film may take its time over a slow network. A sender that is gone without a word is found out.
  const patience = { requestTimeout: 0, keepAlive: true, keepAliveInitialDelay: 60_000 };
  const server = createServer(patience, (request, response) => {
    answer(request, response).catch((error) => {
      log.error('[server] a request failed', { method: request.method, url: pathOnly(request.url), error });
      if (response.headersSent) response.destroy();
      else sendFailure(response, 500, 'internal_error');
    });
  });
  server.on('upgrade', (_request, socket: Socket) => {
    // Without a listener an error of the socket would end the process.
    socket.on('error', () => socket.destroy());
    const written = socket.bytesWritten;
    // Whoever takes an upgrade answers it at once; the others would stay open for ever.
    setImmediate(() => socket.bytesWritten === written && socket.destroy());
  });
  return server;
}

/** The query may hold the access key. */
function pathOnly(url = ''): string {
  return url.split('?')[0] ?? '';
}

type FoundRoute = { route: Route; params: Record<string, string> };

/** Finds the first route of a path and method. Most paths are fixed and need no pattern. */
function createRouteTable(
  routes: readonly Route[],
): (method: string, path: string) => FoundRoute | 'other method' | null {
  const entries = routes.map((route) => {
    const [start = ''] = route.path.split(/\/?[:*({]/, 1);
    const pattern = start === route.path ? null : new URLPattern({ pathname: route.path });
    return { route, start, pattern };
  });
  return (method, path) => {
    let isKnown = false;
    for (const { route, start, pattern } of entries) {
      // Patterns are slow.
      if (!path.startsWith(start)) continue;
      const match = pattern?.exec({ pathname: path });
      if (pattern ? !match : route.path !== path) continue;
      isKnown = true;
      if (route.method === method) return { route, params: readParams(match?.pathname.groups) };
    }
    return isKnown ? 'other method' : null;
  };
}

/** Groups arrive as they stand in the address: "%20" for a space. */
function readParams(groups: Readonly<Record<string, string | undefined>> = {}): Record<string, string> {
  const named = Object.entries(groups).filter((entry): entry is [string, string] => entry[1] !== undefined);
  return Object.fromEntries(named.map(([name, value]) => [name, decodedUri(value)]));
}
