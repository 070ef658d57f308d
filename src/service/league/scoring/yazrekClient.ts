// The one way to the outside scoring service: it only reads, and its key never stands in an error.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isLoopbackUrl } from '../../lib/isLoopbackUrl.ts';
import { readCappedText } from '../../lib/readCapped.ts';

export type Championship = 'Car' | 'Driver' | 'Team';

/** Its message never holds the key. */
export class YazrekError extends Error {
  /** 0: no answer. */
  readonly status: number;
  /**
   * One of `network`, `server`, `auth`, `notFound`, `rateLimit`, `schema` or `badBody`, for
   * callers to branch on instead of the message.
   */
  readonly code: string;
  /**
   * Set for `rateLimit` alone, and there only if the service named a usable time.
   */
  readonly retryAfterMs: number | undefined;

  /**
   * The message is taken as it is: whoever creates the error must have removed the key from it.
   */
  constructor(
    message: string,
    { status = 0, code = 'network', retryAfterMs = undefined as number | undefined },
  ) {
    super(message);
    this.name = 'YazrekError';
    this.status = status;
    this.code = code;
    this.retryAfterMs = retryAfterMs;
  }
}

export interface YazrekClientOptions {
  apiKey: string;
  baseUrl: string;
  appVersion: string;
  request?: typeof fetch;
  timeoutMs?: number;
}

/** Each rejects with a `YazrekError`. Fields begin with a small letter, however the service writes them. */
export type YazrekClient = ReturnType<typeof createYazrekClient>;

const TIMEOUT_MS = 15_000;
/** Many seasons of results. */
const MAX_BYTES = 8 * 1024 * 1024;
/** So much of the key in a text gives it away. */
const KEY_PIECE = 6;
const DETAIL_LENGTH = 200;

export function createYazrekClient(options: YazrekClientOptions) {
  const { apiKey, appVersion, request = fetch, timeoutMs = TIMEOUT_MS } = options;
  // Paths begin with a slash, so those at the end of the address must go.
  const baseUrl = options.baseUrl.replace(/\/+$/, '');

  async function get(...segments: string[]): Promise<Fields> {
    return getPath(pathOf(segments));
  }

  // Takes a path that is already encoded, query included. All requests pass through here, so the
  // timeout, the key's header and the cleaning of errors hold for each of them.
  async function getPath(path: string): Promise<Fields> {
    // The path is cleaned too, as an id passed in by mistake could contain the key.
    const fail = (what: string, about: ConstructorParameters<typeof YazrekError>[1] = {}) =>
      new YazrekError(`GET ${withoutKey(path, apiKey)}: ${what}`, about);
    // Checked before the request, since the key would otherwise travel unencrypted. Loopback
    // addresses may do without https.
    if (!baseUrl.startsWith('https://') && !isLoopbackUrl(baseUrl))
      throw fail('the address of the scoring service is not set, or not https');

    // One clock for the whole exchange, from connecting to the last byte of the body.
    const signal = AbortSignal.timeout(timeoutMs);
    const timedOut = () => fail(`timed out after ${timeoutMs}ms`);
    /** Whatever the request is doing: a server can hold back the end of an answer for ever. */
    const late = new Promise<never>((_, reject) =>
      signal.addEventListener('abort', () => reject(timedOut()), { once: true }),
    );
    const answer = async () => {
      // With `manual` a redirect comes back as an answer, so the key's header isn't sent on to
      // wherever it points.
      const response = await request(`${baseUrl}${path}`, {
        headers: {
          'x-api-key': apiKey,
          accept: 'application/json',
          'user-agent': `QOR-Broadcast/${appVersion.replace(/[^\w.+-]/g, '') || '0'}`,
        },
        redirect: 'manual',
        signal,
      }).catch((error: unknown) => {
        // An abort makes the request reject as well; the signal tells a timeout from a lost
        // connection.
        throw signal.aborted ? timedOut() : fail(safeDetail(reasonOf(error), apiKey));
      });
      const { ok, status, headers } = response;
      // Depending on the runtime, a redirect that isn't followed shows up as an opaque response or
      // with its real 3xx status.
      if (response.type === 'opaqueredirect' || (status >= 300 && status < 400)) {
        // The body won't be read, so it is given up to free the connection.
        await response.body?.cancel();
        throw fail('refused to follow a redirect', { status, code: 'server' });
      }
      // A failed read counts as empty text. With a good status that ends as `badBody`; with a bad
      // one the HTTP error goes out without a detail.
      const text = await readCappedText(response, MAX_BYTES).catch(() => '');
      // The catch above also swallows an abort in the middle of the body, so the signal is asked
      // again.
      if (signal.aborted) throw timedOut();
      const body = parse(text ?? '');
      // Comes before the checks of the body: an HTML page with status 502 should report the 502,
      // not that it isn't JSON.
      if (!ok) {
        const detail = safeDetail(detailOf(body), apiKey);
        const code = codeOf(status);
        const retryAfterMs = code === 'rateLimit' ? retryAfter(headers.get('retry-after')) : undefined;
        throw fail(`HTTP ${status}${detail && ` - ${detail}`}`, { status, code, retryAfterMs });
      }
      if (body === undefined) throw fail('response body was not JSON', { status, code: 'badBody' });
      if (!isRecord(body)) throw fail('response JSON was not an object', { status, code: 'badBody' });
      return withSmallInitials(body) as Fields;
    };
    // If the answer wins, a later abort still rejects `late`, but the race has already taken
    // charge of that promise, so it isn't reported as unhandled.
    return Promise.race([answer(), late]);
  }

  const season = (seriesId: string, seasonId: string) => ['series', seriesId, 'seasons', seasonId];

  async function table(
    name: 'standings' | 'racestandings',
    [seriesId, seasonId, championships, levels = []]: StandingsRequest,
  ): Promise<Fields> {
    if (championships.length === 0)
      throw new Error('getStandings: at least one championship (Car|Driver|Team) is required');
    // Joined first and encoded as one segment: Car and Driver become `Car%7CDriver`.
    const path = pathOf([...season(seriesId, seasonId), name, championships.join('|')]);
    // Goes to `getPath` directly, because `get` would encode the question mark as part of a
    // segment.
    return getPath(path + (levels.length > 0 ? `?Level=${encodeURIComponent(levels.join('|'))}` : ''));
  }

  return {
    getOrganizations: () => get('organizations'),
    getSeries: (organizationId: string) => get('organizations', organizationId, 'series'),
    getSeriesByLeagueId: (organizationId: string, leagueId: string) =>
      get('organizations', organizationId, 'series', 'leagueid', leagueId),
    getSeason: (seriesId: string, seasonId: string) => get(...season(seriesId, seasonId)),
    getRosters: (seriesId: string, seasonId: string) => get(...season(seriesId, seasonId), 'rosters'),
    getEvents: (seriesId: string, seasonId: string) => get(...season(seriesId, seasonId), 'events'),
    getEventResults: (seriesId: string, seasonId: string, eventId: string) =>
      get(...season(seriesId, seasonId), 'events', eventId, 'results'),
    getStandings: (...asked: StandingsRequest) => table('standings', asked),
    getRaceStandings: (...asked: StandingsRequest) => table('racestandings', asked),
    resolveSession: (organizationId: string, sessionId: string, subsessionId: string) =>
      get('organizations', organizationId, 'events', 'session', sessionId, 'subsession', subsessionId),
  };
}

type StandingsRequest = [
  seriesId: string,
  seasonId: string,
  championships: readonly Championship[],
  levels?: readonly string[],
];

/**
 * Encoding each part keeps an id within its segment: `a/b` becomes `/a%2Fb`.
 */
const pathOf = (segments: readonly string[]) =>
  segments.map((part) => `/${encodeURIComponent(part)}`).join('');

/**
 * The check for an empty key matters: replacing an empty string would put *** between all
 * characters.
 */
const withoutKey = (text: string, key: string) => (key ? text.replaceAll(key, '***') : text);

/** A text from outside, as far as it doesn't quote the key. */
function safeDetail(text: string, key: string): string {
  const cleaned = withoutKey(text, key);
  // Slides a window of six characters along the key; a key of 18 has 13 such pieces. A shorter key
  // than six has none, and only its full text is replaced.
  for (let start = 0; start + KEY_PIECE <= key.length; start++) {
    if (cleaned.includes(key.slice(start, start + KEY_PIECE)))
      return '(withheld - the response quoted the API key)';
  }
  // Cut last, so that a piece of the key beyond the limit still withholds the text.
  return cleaned.slice(0, DETAIL_LENGTH);
}

/** `fetch` hides the reason one level down. */
function reasonOf(error: unknown): string {
  const { cause } = error instanceof Error ? error : {};
  return String((cause instanceof Error ? cause : error) ?? 'failed').replace(/\s+/g, ' ');
}

/**
 * Gets the body as the service wrote it, hence the small initials first. The first of the three
 * fields that holds a string wins.
 */
function detailOf(body: unknown): string {
  const fields = withSmallInitials(body);
  const { message, error, status } = isRecord(fields) ? fields : {};
  const text = [message, error, status].find((value) => typeof value === 'string') ?? '';
  return String(text).replace(/\s+/g, ' ').trim();
}

function codeOf(status: number): string {
  if (status === 401 || status === 403) return 'auth';
  if (status === 404) return 'notFound';
  if (status === 429) return 'rateLimit';
  // What remains, such as 400 or 422, counts as a request that the service didn't accept.
  return status >= 500 ? 'server' : 'schema';
}

/** Seconds, or a date. */
function retryAfter(header: string | null): number | undefined {
  // `Number('')` and `Number(null)` are 0, so an empty or absent header is turned into NaN first.
  // "30" gives 30000 ms.
  const seconds = Number(header || Number.NaN);
  const ms = Number.isNaN(seconds) ? Date.parse(header ?? '') - Date.now() : seconds * 1000;
  // Zero, a past date and an unreadable one all fail this test and give undefined.
  return ms > 0 ? ms : undefined;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // JSON has no undefined, so this can't be mistaken for a parsed value; the text `null` gives
    // null.
    return undefined;
  }
}

/** "DriverStandings" → "driverStandings", at every depth. */
function withSmallInitials(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withSmallInitials);
  if (!isRecord(value)) return value;
  // Two keys that differ only in the case of their first letter become one, and the later value
  // stays.
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => [
      key.charAt(0).toLowerCase() + key.slice(1),
      withSmallInitials(item),
    ]),
  );
}
