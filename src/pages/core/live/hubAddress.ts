// Where this page finds the hub, and what it tells about itself on the way in.
import { graphicKey, overlayKeyOfRoute } from '#common/domain/overlays/lookup.ts';
import { isOnAirPage, sourceKind } from '../page/pageKind.ts';
import { accessKey } from '../server/accessKey.ts';
import { hubPort, hubPortFromPage } from '../server/serverAddress.ts';

export function hubSocketUrl(): string {
  const { hostname = '', hash = '' } = globalThis.location ?? {};
  const src = sourceKind();
  const query = new URLSearchParams({ src });
  const overlay = src === 'obs-overlay' ? overlayIdOf(hash) : null;
  if (overlay) query.set('overlay', overlay);
  if (src === 'app' && isOnAirPage()) query.set('onair', '1');
  const key = accessKey();
  if (key) query.set('key', key);
  return `ws://${hostname || 'localhost'}:${hubPort()}/ws?${query}`;
}

/** The overlay that the page shows, "custom:<id>" for a design of the operator; null for others. */
function overlayIdOf(hash: string): string | null {
  const [route = ''] = hash.replace(/^#/, '').split('?');
  const custom = /^\/overlay\/custom\/([\w-]{1,64})$/.exec(route)?.[1];
  return custom ? graphicKey(custom) : overlayKeyOfRoute(route);
}

/** This page with another route: "#/overlay/grid". The port of the service stays with it. */
export function appUrlWithHubPort(suffix: string): string {
  const { origin, pathname, search } = location;
  const port = hubPortFromPage(search);
  return `${origin}${pathname}${port === null ? '' : `?hubPort=${port}`}${suffix}`;
}
