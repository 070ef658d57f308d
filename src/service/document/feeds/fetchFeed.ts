// Fetches the rows of a table.
import { lookup as dnsLookup, type LookupAddress } from 'node:dns';
import { promisify } from 'node:util';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { isNestedDeeper } from '#common/lib/isNestedDeeper.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isPrivateAddress } from '../../lib/isPrivateAddress.ts';
import { readCappedText } from '../../lib/readCapped.ts';
import { jsonFeedTable } from '../import/jsonFeedTable.ts';
import type { Table } from '../import/table.ts';
import { allowedFeedUrl, type DataFeed } from './feedConfig.ts';
import { pinnedHttpsFetch } from './pinnedHttpsFetch.ts';

/**
 * 'url_not_allowed' arises at two points: before any request, when the address itself fails the
 * check, and after the lookup, when the host has no address or a private one.
 */
export type FetchError =
  | 'url_not_allowed'
  | 'http_error'
  | 'too_large'
  | 'bad_response'
  | 'unauthorized'
  | 'rows_not_found'
  | 'timeout'
  | 'unreachable';
export type FetchedTable = { ok: true; table: Table } | { ok: false; error: FetchError };

export interface FeedNetwork {
  request: typeof fetch;
  requestPinned: typeof pinnedHttpsFetch;
  /** All addresses of a host. */
  lookup(host: string): Promise<LookupAddress[]>;
}

const TIMEOUT_MS = 10_000;
/** No table lies deeper in an answer. */
const MAX_NESTED = 64;

const ownNetwork: FeedNetwork = {
  // The global fetch is looked up at each call, so one that is replaced after this module has
  // loaded is still the one used.
  request: (...question) => fetch(...question),
  requestPinned: pinnedHttpsFetch,
  lookup: (host) => promisify(dnsLookup)(host, { all: true }),
};

/** `defaultToken` goes to sheets that have none of their own. Never rejects. */
export async function fetchFeed(
  feed: DataFeed,
  defaultToken: string,
  network: FeedNetwork = ownNetwork,
): Promise<FetchedTable> {
  // Parsed anew on each call, so the parameters set below land on a fresh URL and never in the
  // stored feed.
  const url = allowedFeedUrl(feed.url, feed.kind);
  if (!url) return fail('url_not_allowed');
  const signal = AbortSignal.timeout(TIMEOUT_MS);
  try {
    // The await matters: without it a rejection would pass by the catch below and break the
    // promise never to reject.
    if (feed.kind === 'json') return await fetchJsonFeed(url, feed.rowsPath, signal, network);
    // Only a missing token falls back to the default one.
    const question = { action: 'table', tab: feed.tab, token: feed.token ?? defaultToken };
    for (const [name, value] of Object.entries(question)) url.searchParams.set(name, value);
    return await readAnswer(await network.request(url, { signal }), sheetTable);
  } catch {
    // A failed lookup, a refused connection and a refused redirect all end as 'unreachable',
    // unless the time had already run out.
    return fail(signal.aborted ? 'timeout' : 'unreachable');
  }
}

async function fetchJsonFeed(
  url: URL,
  rowsPath: string,
  signal: AbortSignal,
  { lookup, requestPinned }: FeedNetwork,
): Promise<FetchedTable> {
  // The same list is checked and then handed on as the pin, so no second lookup can bring in
  // another address. One private address among several is enough to refuse the host.
  const pin = await lookup(url.hostname);
  // Else a name on the internet could lead to what only this network may reach.
  if (pin.length === 0 || pin.some(({ address }) => isPrivateAddress(address)))
    return fail('url_not_allowed');
  const response = await requestPinned(url, { pin, signal, headers: { accept: 'application/json' } });
  // Told apart before readAnswer, which would make a plain 'http_error' of them. A sheet reports a
  // wrong token in its body instead, see sheetTable.
  if (response.status === 401 || response.status === 403) return fail('unauthorized');
  return readAnswer(response, (body) => {
    const table = jsonFeedTable(body, rowsPath);
    return table ? { ok: true, table } : fail('rows_not_found');
  });
}

async function readAnswer(
  response: Response,
  tableIn: (body: unknown) => FetchedTable,
): Promise<FetchedTable> {
  if (!response.ok) {
    await response.body?.cancel();
    return fail('http_error');
  }
  const text = await readCappedText(response, customDataLimits.csvBytes);
  if (text === null) return fail('too_large');
  // Measured on the text, so JSON.parse never gets to work on an answer nested deeper than the
  // limit.
  if (isNestedDeeper(text, MAX_NESTED)) return fail('bad_response');
  let body: unknown;
  try {
    body = JSON.parse(text);
  } catch {
    return fail('bad_response');
  }
  return tableIn(body);
}

function sheetTable(body: unknown): FetchedTable {
  if (!isRecord(body) || body.ok !== true)
    return fail(isRecord(body) && body.error === 'unauthorized' ? 'unauthorized' : 'bad_response');
  // An answer without a table leaves all three undefined and ends as 'rows_not_found'.
  const { headers, rows, rowNumbers } = isRecord(body.table) ? body.table : {};
  if (!Array.isArray(headers) || !Array.isArray(rows) || !rows.every(Array.isArray))
    return fail('rows_not_found');
  // Row numbers are taken whole or not at all: one for each row, each an integer from 2 up.
  // Otherwise they are dropped and the rows are still used.
  const isNumbered =
    Array.isArray(rowNumbers) &&
    rowNumbers.length === rows.length &&
    rowNumbers.every((number) => Number.isInteger(number) && number > 1);
  // A null header becomes an empty one instead of being removed, so the cells of each row stay
  // under their own column.
  const table = { headers: headers.map((header) => String(header ?? '')), rows };
  return { ok: true, table: isNumbered ? { ...table, rowNumbers } : table };
}

function fail(error: FetchError): { ok: false; error: FetchError } {
  return { ok: false, error };
}
