import { OWN_REQUEST } from '../../lib/guardRequests.ts';
import type { RequestContext } from '../contracts.ts';
import { sendFailure } from '../http.ts';

/**
 * Whether a command may run. Button boxes and our own pages ask for it and mean it. Of a browser anybody can have more
 * than that: a picture or frame may name any address, and so may a link in a chat. A person who follows one gets a page
 * that says what it does, with a button; then all is answered here.
 */
export function takesCommand({ request, response, url }: RequestContext): boolean {
  // The service asks addresses that others have written: one may be that of a command.
  if (request.headers[OWN_REQUEST]) {
    sendFailure(response, 403, 'not_a_command');
    return false;
  }
  // At a network address browsers don't say what they ask for, but still that it is a page.
  const { 'sec-fetch-dest': wanted, 'upgrade-insecure-requests': isPage } = request.headers;
  switch (wanted ?? (isPage ? 'document' : 'empty')) {
    case 'empty': {
      // Old browsers say nothing else of a picture on another site's page.
      const { referer, host } = request.headers;
      if (referer === undefined || URL.parse(referer)?.host === host) return true;
      sendFailure(response, 403, 'not_a_command');
      return false;
    }
    case 'document':
      response.writeHead(303, { Location: questionFor(url), 'Cache-Control': 'no-store' }).end();
      return false;
    default:
      sendFailure(response, 403, 'not_a_command');
      return false;
  }
}

/** The page keeps the key to itself and sends it along. */
function questionFor({ pathname, searchParams }: URL): string {
  const query = new URLSearchParams(searchParams);
  const key = query.get('key');
  query.delete('key');
  const asked = query.size > 0 ? `${pathname}?${query}` : pathname;
  return `/${key ? `?${new URLSearchParams({ key })}` : ''}#/command?${new URLSearchParams({ ask: asked })}`;
}
