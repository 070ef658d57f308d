// Where a table gets its rows from, as the operator set it.

import { isIP } from 'node:net';
import { clamp } from '#common/lib/clamp.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isLoopbackUrl } from '../../lib/isLoopbackUrl.ts';

export type DataFeed =
  | { kind: 'sheet'; url: string; tab: string; pollSec: number; token?: string }
  | { kind: 'json'; url: string; rowsPath: string; pollSec: number };

/** Where the scripts in spreadsheets answer. */
const SHEET_HOST = 'script.google.com';
const MAX_URL = 2048;
const MAX_TAB = 100;
const MAX_PATH = 200;
const MAX_TOKEN = 200;
const DEFAULT_POLL_SEC = 60;

/** The checked address; null for one that is not asked. A sheet may be stood in for on this machine. */
export function allowedFeedUrl(url: unknown, kind: DataFeed['kind']): URL | null {
  if (typeof url !== 'string' || url.length > MAX_URL) return null;
  const parsed = URL.parse(url.trim());
  if (!parsed || parsed.username || parsed.password) return null;
  if (kind === 'sheet' && isLoopbackUrl(parsed.href) && /^https?:$/.test(parsed.protocol)) return parsed;
  if (parsed.protocol !== 'https:') return null;
  const host = parsed.hostname.toLowerCase().replace(/\.$/, '');
  if (kind === 'sheet') return host === SHEET_HOST ? parsed : null;
  const isLocal = host === 'localhost' || /\.(?:localhost|local|internal)$/.test(host);
  return isLocal || isIP(host.replace(/^\[|\]$/g, '')) ? null : parsed;
}

/** Null for what is no feed. A token that is left out stays while the address does. */
export function normaliseFeed(input: unknown, previous?: DataFeed): DataFeed | null {
  if (!isRecord(input)) return null;
  const { kind, url, tab, token = '', rowsPath = '' } = input;
  if ((kind !== 'sheet' && kind !== 'json') || !allowedFeedUrl(url, kind)) return null;
  const seconds = typeof input.pollSec === 'number' ? input.pollSec : Number.NaN;
  const common = {
    url: String(url).trim(),
    pollSec: Number.isFinite(seconds) ? clamp(Math.round(seconds), 10, 3600) : DEFAULT_POLL_SEC,
  };
  if (kind === 'json') {
    const isPath =
      typeof rowsPath === 'string' && rowsPath.length <= MAX_PATH && /^[\w.$-]*$/.test(rowsPath.trim());
    return isPath ? { kind, ...common, rowsPath: rowsPath.trim() } : null;
  }
  if (typeof tab !== 'string' || tab.length > MAX_TAB || !tab.trim()) return null;
  if (typeof token !== 'string' || token.length > MAX_TOKEN) return null;
  const known = previous?.kind === 'sheet' && previous.url === common.url ? previous.token : undefined;
  const kept = token.trim() || known;
  return { kind, ...common, tab: tab.trim(), ...(kept && { token: kept }) };
}
