import { lookup } from 'node:dns/promises';
import { isPrivateAddress } from './isPrivateAddress.ts';

/** Stands in each request of the service. Its own server runs no command for one that has it. */
export const OWN_REQUEST = 'x-qor-service';

const MOST_REDIRECTS = 5;
const redirects = new Set([301, 302, 303, 307, 308]);

export interface GuardOptions {
  send?: typeof fetch;
  /** All addresses of a host. */
  addressesOf?: (host: string) => Promise<readonly string[]>;
}

/**
 * A `fetch` that no answer can lead into this machine or its network: whoever owns the address of a spreadsheet or photo
 * could else reach what trusts its neighbours, the show's own commands first.
 */
export function guardRequests({ send = fetch, addressesOf = lookUp }: GuardOptions = {}): typeof fetch {
  async function mayLead(from: URL, to: URL): Promise<boolean> {
    if (to.origin === from.origin) return true;
    // Without a certificate a name could lead elsewhere than a moment ago.
    if (to.protocol !== 'https:' && (from.protocol === 'https:' || to.protocol !== 'http:')) return false;
    const addresses = await addressesOf(to.hostname.replace(/^\[|\]$/g, ''));
    return addresses.length > 0 && !addresses.some(isPrivateAddress);
  }

  return async (input, init = {}) => {
    const headers = new Headers(init.headers ?? (input instanceof Request ? input.headers : undefined));
    headers.set(OWN_REQUEST, '1');
    if (input instanceof Request) return send(input, { redirect: 'error', ...init, headers });
    if ((init.redirect ?? 'follow') !== 'follow') return send(input, { ...init, headers });

    let url = new URL(input);
    let question: RequestInit = { ...init, headers, redirect: 'manual' };
    for (let followed = 0; ; followed++) {
      const response = await send(url, question);
      const location = response.headers.get('location');
      if (!redirects.has(response.status) || location === null) return response;
      await response.body?.cancel();
      const target = URL.parse(location, url.href);
      if (!target || followed === MOST_REDIRECTS || !(await mayLead(url, target)))
        throw new TypeError('redirect refused');
      question = questionAfter(response.status, question, target.origin === url.origin);
      url = target;
    }
  };
}

/** As browsers do it: a form that was sent is answered by a page that is fetched, and secrets stay with their server. */
function questionAfter(
  status: number,
  { body, ...question }: RequestInit,
  isSameServer: boolean,
): RequestInit {
  const headers = new Headers(question.headers);
  if (!isSameServer) for (const name of ['authorization', 'cookie']) headers.delete(name);
  const { method = 'GET' } = question;
  const isFetched = status === 303 ? method !== 'HEAD' : status < 303 && method === 'POST';
  if (!isFetched) return { ...question, headers, ...(body && { body }) };
  for (const name of ['content-type', 'content-length']) headers.delete(name);
  return { ...question, headers, method: 'GET' };
}

async function lookUp(host: string): Promise<string[]> {
  return (await lookup(host, { all: true })).map(({ address }) => address);
}
