// Keeps pages of other sites, opened in a browser on this machine, from reaching the local server.
import type { IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { networkInterfaces } from 'node:os';

export type GuardMode = 'off' | 'report' | 'block';

export interface OriginGuard {
  shouldBlock(
    origin: string | undefined,
    fetchSite: string | undefined,
    host: string | undefined,
    what: string,
  ): boolean;
}

export interface GuardOptions {
  mode: GuardMode;
  /** Which door it stands at, for its reports. */
  label: string;
  /** Where the server listens. */
  address: () => AddressInfo | string | null;
  warn: (line: string) => void;
}

/** Blocked requests that the guard reports before it falls silent. */
const MAX_GUARD_REPORTS = 100;
const LOOPBACK_NAMES = ['localhost', '127.0.0.1', '[::1]'];

export function createOriginGuard({ mode, label, address, warn }: GuardOptions): OriginGuard {
  const reported = new Set<string>();
  return {
    shouldBlock(origin, fetchSite, host, what) {
      if (mode === 'off' || isOwnRequest(origin, fetchSite, host, address())) return false;
      if (mode !== 'report') return true;
      const key = [origin ?? '-', fetchSite ?? '-', host ?? '-', what].join('\n');
      if (reported.size < MAX_GUARD_REPORTS && !reported.has(key)) {
        reported.add(key);
        warn(
          `[origin-guard] ${label}: would block ${what} (origin=${origin ?? 'none'}, sec-fetch-site=${fetchSite ?? 'none'}, host=${host ?? 'none'}) — report mode, request allowed. If this is YOUR rig (OBS / controller / app window), report it before the guard enforces; a page you visited probing 127.0.0.1 is the attack this will block.`,
        );
      }
      return false;
    },
  };
}

/** Asks the guard about a request's headers. `what` names it in reports. */
export function isBlocked(guard: OriginGuard, { headers }: IncomingMessage, what: string): boolean {
  const fetchSite = headers['sec-fetch-site'];
  return guard.shouldBlock(headers.origin, fetchSite?.toString(), headers.host, what);
}

/**
 * The host must be this machine by a name that no other site can take: a foreign name that resolves to 127.0.0.1 would
 * make that site's page look like ours. An image tag sends no origin, so the fetch site counts as well.
 */
function isOwnRequest(
  origin: string | undefined,
  fetchSite: string | undefined,
  host: string | undefined,
  address: AddressInfo | string | null,
): boolean {
  return (
    host !== undefined &&
    isOwnHost(host.toLowerCase(), address) &&
    (origin === undefined || origin === `http://${host.toLowerCase()}`) &&
    (fetchSite === undefined || fetchSite === 'none' || fetchSite === 'same-origin')
  );
}

function isOwnHost(host: string, address: AddressInfo | string | null): boolean {
  if (address === null || typeof address === 'string') return false;
  const isAt = (name: string) => host === `${name}:${address.port}`;
  return LOOPBACK_NAMES.some(isAt) || (!isLoopback(address.address) && machineNames().some(isAt));
}

/** The addresses of this machine, as they stand in a URL. */
export function machineNames(): string[] {
  return Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .map(({ address, family }) => (family === 'IPv6' ? `[${address}]` : address));
}

/** Of a socket's address, not of a name. */
export function isLoopback(address: string): boolean {
  return address === '::1' || /^(::ffff:)?127\./.test(address);
}
