import { createHash, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import { isLoopback } from '../../lib/originGuard.ts';

/**
 * Whether the one who asks may change anything: this machine always, others with the installation's key, which pages
 * send in the query of the socket's address or as a header. This machine counts as another one when it calls itself by
 * its network address: there browsers don't say which site an image tag belongs to.
 */
export function mayChange(request: IncomingMessage, accessKey: string | undefined): boolean {
  if (isLoopback(request.socket.remoteAddress ?? '')) return true;
  if (!accessKey) return false;
  const header = request.headers['x-qor-key'];
  const key = typeof header === 'string' ? header : queryOf(request).get('key');
  return key !== null && timingSafeEqual(digest(key), digest(accessKey));
}

/** Never throws, whatever stands in the request line. */
export function queryOf(request: IncomingMessage): URLSearchParams {
  const [, ...query] = (request.url ?? '').split('?');
  return new URLSearchParams(query.join('?'));
}

function digest(text: string): Buffer {
  return createHash('sha256').update(text).digest();
}
