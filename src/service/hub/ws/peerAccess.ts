import { createHash, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import { isLoopback } from './originGuard.ts';

/**
 * Whether the one who asks may change anything: this machine always, others with the installation's key, which pages
 * send in the query of the socket's address or as a header.
 */
export function mayChange(request: IncomingMessage, accessKey: string | undefined): boolean {
  const { remoteAddress = '', localAddress } = request.socket;
  // The machine can also reach itself by its address in the network.
  if (isLoopback(remoteAddress) || remoteAddress === localAddress) return true;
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
