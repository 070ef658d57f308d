// What receivers fetch: pictures of cars and drivers, the operator's own graphics, uploaded files. Each request brings the
// pairing code.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { sendText } from '../../hub/http.ts';
import type { Picture } from '../../hub/images/contracts.ts';
import type { Log } from '../../lib/log.ts';
import { CAR_PATH, DESIGN_PATH, HEADSHOT_PATH, MEDIA_PATH } from './constants.ts';
import type { Pairing } from './pairing.ts';

/**
 * A hook that is left out is answered with 404, and so is a picture hook that gives null. The
 * media hook differs: it writes the whole response itself.
 */
export interface RouteHooks {
  /** The car in its driver's paint, by the address at which the simulator draws it. */
  renderCar?(paintUrl: string): Promise<Picture | null>;
  /** The driver's photo, while it is the one on air. */
  headshot?(custId: number, photoHash: string): Promise<Picture | null>;
  /** A graphic, or what it is drawn from. */
  design?(kind: string, id: string): Promise<Picture | null>;
  /** Answers with an uploaded picture, video or sound. */
  media?(request: IncomingMessage, response: ServerResponse, kind: string, name: string): Promise<void>;
}

/**
 * Checks in a fixed order: address, pairing code, path, method. Only then is a hook asked, so no
 * hook runs for a request without the right code.
 */
export function serveLinkRoutes(
  hooks: RouteHooks,
  pairing: Pick<Pairing, 'check'>,
  log: Pick<Log, 'warn'>,
): (request: IncomingMessage, response: ServerResponse) => Promise<void> {
  return async (request, response) => {
    // A request carries only path and query, so the base is there to make it parse; its host is
    // not used. URL.parse gives null where the constructor would throw.
    const url = URL.parse(request.url ?? '', 'http://link');
    if (!url) return sendText(response, 400, 'Bad request');
    const { searchParams: query, pathname } = url;
    const verdict = pairing.check(request.socket.remoteAddress ?? '', query.get('code') ?? '');
    if (verdict === 'locked') return sendText(response, 429, 'Too many attempts');
    if (verdict === 'bad') return sendText(response, 401, 'Unauthorized');
    if (![CAR_PATH, HEADSHOT_PATH, DESIGN_PATH, MEDIA_PATH].includes(pathname))
      return sendText(response, 404, 'Not found');
    if (request.method !== 'GET' && request.method !== 'HEAD')
      return sendText(response, 405, 'Method not allowed');

    if (pathname === CAR_PATH) {
      const paintUrl = query.get('u');
      const asked = paintUrl ? hooks.renderCar?.(paintUrl) : null;
      const picture = await orNull(asked, (reason) =>
        log.warn(`[datalink:server] car render failed: ${reason}`),
      );
      return picture
        ? sendPicture(request, response, picture, picture.etag ?? '')
        : sendText(response, 404, 'No car render');
    }
    if (pathname === MEDIA_PATH) {
      // The promise of the hook is handed on as it is. A failure here reaches the caller, while
      // the picture routes turn theirs into a log line and a 404.
      const asked = hooks.media?.(request, response, query.get('kind') ?? '', query.get('name') ?? '');
      return asked ?? sendText(response, 404, 'No media');
    }
    if (pathname === DESIGN_PATH) {
      const asked = hooks.design?.(query.get('kind') ?? '', query.get('id') ?? '');
      const design = await orNull(asked, (reason) =>
        log.warn(`[datalink:server] design read failed: ${reason}`),
      );
      // Without a tag no ETag is sent, so a design goes out in full each time.
      return design ? sendPicture(request, response, design) : sendText(response, 404, 'No design');
    }
    const custId = query.get('c') ?? '';
    const hash = query.get('h') ?? '';
    // At most 15 digits keep the number exact, as 999999999999999 is below the largest exact
    // integer of JavaScript. A leading zero, a sign or a hash of another length than 64 hex digits
    // never reaches the hook.
    const isAsked = /^[1-9]\d{0,14}$/.test(custId) && /^[\da-f]{64}$/i.test(hash);
    const asked = isAsked ? hooks.headshot?.(Number(custId), hash) : null;
    const photo = await orNull(asked, (reason) =>
      log.warn(`[datalink:server] headshot read failed: ${reason}`),
    );
    return photo ? sendPicture(request, response, photo, hash) : sendText(response, 404, 'No headshot');
  };
}

/**
 * Brings three cases to null: no hook or a refused question, a hook without a result, and one that
 * failed, which is the only one logged.
 */
async function orNull<T>(
  asked: Promise<T | null> | null | undefined,
  onFailure: (reason: string) => void,
): Promise<T | null> {
  try {
    return (await asked) ?? null;
  } catch (error) {
    onFailure((error as Error).message);
    return null;
  }
}

/**
 * With the tag abc the header is "abc" in quotes, and a receiver that sends just that back gets
 * 304 without the bytes. The cache header lets it keep the picture but makes it ask each time,
 * which is what brings the tag back.
 */
function sendPicture(
  { headers, method }: IncomingMessage,
  response: ServerResponse,
  { buffer, contentType }: Picture,
  tag?: string,
): void {
  const etag = tag === undefined ? undefined : `"${tag}"`;
  if (etag && headers['if-none-match'] === etag) {
    response.writeHead(304, { ETag: etag }).end();
    return;
  }
  response.writeHead(200, {
    'Content-Type': contentType,
    'Content-Length': buffer.length,
    'X-Content-Type-Options': 'nosniff',
    ...(etag && { ETag: etag }),
    'Cache-Control': 'no-cache',
  });
  // HEAD gets the same headers, length included, but no body.
  response.end(method === 'HEAD' ? undefined : buffer);
}
