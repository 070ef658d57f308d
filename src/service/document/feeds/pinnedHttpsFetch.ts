/*
 * Sends one HTTPS GET to addresses the caller has already chosen and returns the answer as a web
 * Response. Node asks the lookup given here instead of DNS, while the URL still supplies the host
 * name for the certificate check. Of the answer's headers only the content length is passed on.
 */
import type { LookupAddress } from 'node:dns';
import type { IncomingMessage } from 'node:http';
import { get } from 'node:https';
import { Readable } from 'node:stream';

export interface PinnedRequest {
  /** The only addresses that are connected to, whatever the name leads to by now. */
  pin: readonly LookupAddress[];
  headers: Readonly<Record<string, string>>;
  signal: AbortSignal;
}

/** Follows no redirect. */
export async function pinnedHttpsFetch(url: URL, { pin, headers, signal }: PinnedRequest): Promise<Response> {
  const message = await new Promise<IncomingMessage>((resolve, reject) => {
    const lookup: import('node:net').LookupFunction = (_host, { all }, done) => {
      const [first] = pin;
      // Node may ask for the whole list or for a single address, and expects a differently shaped
      // reply for each.
      if (all) done(null, [...pin]);
      else done(first ? null : new Error('no address'), first?.address ?? '', first?.family);
    };
    // Without a shared agent the connection is always new, so none that was opened earlier under
    // another lookup is reused.
    get(url, { headers, signal, lookup, agent: false }, resolve).on('error', reject);
  });
  const { statusCode: status = 0, headers: answered } = message;
  if (status >= 300 && status < 400) {
    message.destroy();
    // The target of a redirect was never checked, and the pin doesn't belong to it.
    throw new Error('redirect refused');
  }
  // Response throws when one of these statuses comes with a body. The message is drained instead,
  // so its socket can be let go.
  const hasBody = status !== 204 && status !== 205;
  if (!hasBody) message.resume();
  const length = answered['content-length'];
  return new Response(hasBody ? (Readable.toWeb(message) as ReadableStream) : null, {
    status,
    ...(length && { headers: { 'content-length': length } }),
  });
}
