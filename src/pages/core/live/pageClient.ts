// The page's one client of the hub, and what the page does when the service speaks another version.
import { listeners } from '#common/lib/listeners.ts';
import { hasAirNumbers, isOnAirPage, isProgramPage, sourceKind } from '../page/pageKind.ts';
import { hubSocketUrl } from './hubAddress.ts';
import { OverlayHubClient } from './hubClient.ts';
import { reportSeenOverlays } from './reportSeenOverlays.ts';

export interface VersionMismatch {
  readonly got: unknown;
  readonly expected: number;
}

let client: OverlayHubClient | null = null;
let mismatch: VersionMismatch | null = null;
const mismatches = listeners<VersionMismatch>();

/** Connects on first use. */
export function getOverlayHubClient(): OverlayHubClient {
  if (client) return client;
  client = new OverlayHubClient({
    url: hubSocketUrl(),
    displayNumbers: hasAirNumbers(),
    onVersionMismatch(host, page) {
      const isNews = mismatch?.got !== host;
      mismatch = { got: host, expected: page };
      if (!isNews) return;
      console.warn(
        `[QOR] overlay bundle INCOMPATIBLE: host contract v${host}, this page expects v${page}. Refresh / restart to update.`,
      );
      mismatches.emit(mismatch);
      reloadIfStale(host, page);
    },
    onCompatibleSkew(host, page) {
      console.info(
        `[QOR] contract skew tolerated: host v${host}, this page v${page} — still compatible, rendering continues.`,
      );
      reloadIfStale(host, page);
    },
  });
  client.connect();
  if (isOnAirPage() && sourceKind() !== 'app') reportViewportOnResize(client, window);
  if (isOnAirPage()) reportSeenOverlays(client);
  else if (isProgramPage()) reportSeenOverlays(null);
  return client;
}

/** Calls back whenever the service is there again: what could not be loaded meanwhile may be had now. */
export function onServiceBack(listener: () => void): () => void {
  return getOverlayHubClient().onOpenChange((isOpen) => {
    if (isOpen) listener();
  });
}

/** Resolves the next time that happens, or after `longestMs`. */
export function serviceBack(longestMs?: number): Promise<void> {
  return new Promise((resolve) => {
    const stop = onServiceBack(done);
    const timer = longestMs === undefined ? undefined : setTimeout(done, longestMs);
    function done() {
      stop();
      clearTimeout(timer);
      resolve();
    }
  });
}

/** The service's version and the page's, once a frame came that the page can't read. */
export function getHubVersionMismatch(): VersionMismatch | null {
  return mismatch;
}

/** A mismatch that is known already is heard at once. */
export function onHubVersionMismatch(listener: (found: VersionMismatch) => void): () => void {
  if (mismatch) listener(mismatch);
  return mismatches.subscribe(listener);
}

/** Fetches the newer pages of a newer service, once for each of its versions: "qorv" remembers the last. */
function reloadIfStale(host: unknown, page: number): void {
  const address = staleReloadAddress(location.href, host, page);
  if (!address) return;
  console.warn(`[QOR] overlay was stale (host v${host} > page v${page}) — reloading to update.`);
  location.replace(address);
}

/** Null when the page is as new as it can get. */
export function staleReloadAddress(href: string, host: unknown, page: number): string | null {
  if (typeof host !== 'number' || !(host > page)) return null;
  const address = new URL(href);
  if (Number(address.searchParams.get('qorv')) === host) return null;
  address.searchParams.set('qorv', String(host));
  return address.href;
}

const RESIZE_SETTLE_MS = 400;

/** The service compares the source's size with what the graphics are made for. */
export function reportViewportOnResize(
  to: Pick<OverlayHubClient, 'reportViewport'>,
  page: Pick<Window, 'innerWidth' | 'innerHeight' | 'devicePixelRatio' | 'addEventListener'>,
): void {
  let settled: ReturnType<typeof setTimeout> | undefined;
  function report() {
    const ratio = page.devicePixelRatio > 0 ? page.devicePixelRatio : 1;
    const width = Math.round(page.innerWidth * ratio);
    const height = Math.round(page.innerHeight * ratio);
    if (width > 0 && height > 0) to.reportViewport(width, height);
  }
  report();
  page.addEventListener('resize', () => {
    clearTimeout(settled);
    settled = setTimeout(report, RESIZE_SETTLE_MS);
  });
}
