// Asks the simulator's web data, through the hosted backend and with the operator's account.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { download } from '../../lib/download.ts';
import type { HostedAccount } from '../../shell/account/contracts.ts';
import type { HostedBackend, HostedReply } from '../hosted/contracts.ts';
import { numberOf, recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import { type Budget, createCallBudgets } from './callBudgets.ts';
import type {
  CallOptions,
  LeagueStandingsRow,
  SeasonStandingsRow,
  SeriesSeason,
  SimDataClient,
  SimDataResult,
  WebDataRefusal,
} from './contracts.ts';
import {
  readCareer,
  readEvent,
  readInversion,
  readLapChart,
  readLeagueMember,
  readLeagueSeason,
  readLeagueSessions,
  readLeagueStanding,
  readResults,
  readSeasons,
  readSeriesStanding,
  readSplit,
} from './readReplies.ts';

export interface SimDataClientOptions {
  hosted: Pick<HostedBackend, 'ask'>;
  account: Pick<HostedAccount, 'getAccessToken'>;
  /**
   * Called when the proxy refuses a request, except when the reason is that nobody is signed in.
   */
  noteServiceFailure(area: string): void;
  info(line: string): void;
  /**
   * Drives both the call budgets and the age of stored standings, so a test can move the two
   * together.
   */
  now?: () => number;
  /** For files that the simulator's own server hands out. */
  request?: typeof fetch;
}

/** Standings change when a race has ended, not while a graphic turns its pages. */
const STANDINGS_MS = 5 * 60_000;
/**
 * 32 MiB, handed to download as the limit for each single chunk file, not for a whole list.
 */
const MAX_CHUNK_BYTES = 32 * 1024 * 1024;
const IMAGES = 'https://images-static.iracing.com';
const SERIES_LOGOS = `${IMAGES}/img/logos/series/`;
/** Cars name the whole path below the server. */
const CAR_LOGOS = `${IMAGES}/img/logos/`;

const notFound: WebDataRefusal = { ok: false, reason: 'not-found' };
/**
 * A reply did arrive, but not in the shape that the reader needs.
 */
const unreadable: WebDataRefusal = { ok: false, reason: 'error' };

/**
 * Questions to the proxy go through get, which shares equal ones, and then ask, which applies the
 * budgets. Three kinds of memory lie on top: requests in flight, standings for five minutes, and
 * the season and logo lists until reset or failure.
 */
export function createSimDataClient(options: SimDataClientOptions): SimDataClient {
  const { hosted, account, noteServiceFailure, info, now = Date.now, request } = options;
  const budgets = createCallBudgets(now);
  // The keys begin with series: or league: and end with the number of rows, so the two row types
  // never mix and a list cut to 20 is never served to somebody who asked for 50.
  const standings = new Map<string, { at: number; rows: readonly unknown[] }>();
  const onTheirWay = new Map<string, Promise<SimDataResult>>();

  // One reply holds the seasons of many series, so a lookup for a second series needs no further
  // request.
  const seasons = lasting(async () => {
    const reply = await get('/data/series/seasons');
    if (!reply.ok) return reply;
    return Array.isArray(reply.data) ? found(readSeasons(reply.data)) : unreadable;
  });
  const seriesLogos = lasting(() => loadLogos('series', 'series_id', (logo) => SERIES_LOGOS + logo));
  const carLogos = lasting(() =>
    loadLogos('car', 'car_id', (logo) => URL.parse(logo, CAR_LOGOS)?.href ?? ''),
  );

  /** Thirty pages that open with a scene ask the same at once: one question serves them all. */
  function get(path: string, { background = false }: CallOptions = {}): Promise<SimDataResult> {
    // Background belongs to the key because the budget can refuse a background question while it
    // still lets the same one through in the foreground. Sharing across the two would pass that
    // refusal on.
    const key = `${background} ${path}`;
    // The finally callback runs later, never during this line, so the entry is set below before it
    // can be deleted. Deleting it on success as well as on failure means that get shares but does
    // not cache.
    const asked = onTheirWay.get(key) ?? ask(path, background).finally(() => onTheirWay.delete(key));
    onTheirWay.set(key, asked);
    return asked;
  }

  async function ask(path: string, background: boolean): Promise<SimDataResult> {
    const budget: Budget = path.startsWith('/data/league/') ? 'league' : 'general';
    // Checked before the token is fetched and before a call is taken from the budget, so a
    // question during a pause costs nothing.
    const pause = budgets.retryAfterMs(budget);
    if (pause > 0) return rateLimited(pause);
    // Without a token nothing is sent, so nothing counts.
    const wait = (await account.getAccessToken()) ? budgets.take(budget, background) : 0;
    if (wait > 0) return rateLimited(wait);

    // With no token the request still goes to the backend object, whose NOT_SIGNED_IN answer
    // becomes the refusal below.
    const reply = await hosted.ask('iracing-data-proxy', { path });
    if (reply.ok) return found(reply.body);
    // Being signed out is no failure of the service, so this returns before one is noted.
    if (reply.error === 'NOT_SIGNED_IN') return { ok: false, reason: 'unauthorized' };
    noteServiceFailure('dataProxy');
    // Starts the pause that retryAfterMs reports at the top of ask. Only the budget of this path
    // is held back: a 429 on a league path leaves the general questions running.
    if (reply.status === 429) return rateLimited(budgets.coolDown(budget, reply.retryAfterMs));
    return { ok: false, reason: reasonOf(reply) };
  }

  async function getRecord(path: string, call?: CallOptions): Promise<SimDataResult<Fields>> {
    const reply = await get(path, call);
    if (!reply.ok) return reply;
    return isRecord(reply.data) ? found(reply.data) : unreadable;
  }

  /** Null for a file that can't be had, or is none of ours. */
  async function chunk(base: string, name: string): Promise<Fields[] | null> {
    try {
      // A failed download and text that isn't JSON both throw and end as null, just like JSON that
      // isn't a list. One bad file therefore can't reject the whole request.
      const rows: unknown = JSON.parse(
        (await download(base + name, { maxBytes: MAX_CHUNK_BYTES, ...(request && { request }) })).toString(),
      );
      return Array.isArray(rows) ? recordsOf(rows) : null;
    } catch {
      return null;
    }
  }

  /** Long lists come in files of their own. */
  async function getChunked(path: string): Promise<SimDataResult<{ rows: Fields[]; complete: boolean }>> {
    const reply = await getRecord(path);
    if (!reply.ok) return reply;
    const { base, names } = chunksOf(reply.data);
    const rows: Fields[] = [];
    let complete = true;
    // The files are read one after another, so the rows keep the order of the names. If the second
    // of three files is lost, the rows of the first and third are still returned, with complete
    // set to false.
    for (const name of names) {
      const part = await chunk(base, name);
      // Pushes row by row, since spreading a very long list into one push call can exceed the
      // engine's limit on arguments.
      if (part) for (const row of part) rows.push(row);
      else complete = false;
    }
    return found({ rows, complete });
  }

  async function loadLogos(
    kind: 'series' | 'car',
    idField: string,
    address: (logo: string) => string,
  ): Promise<SimDataResult<Map<number, string>>> {
    const reply = await get(`/data/${kind}/assets`);
    if (!reply.ok || !isRecord(reply.data)) {
      const why = reply.ok ? 'unexpected shape' : 'null — proxy/no-access/rate-limited';
      // A signed-out user is an ordinary state and leaves no line in the log; other refusals and
      // odd shapes do.
      if (reply.ok || reply.reason !== 'unauthorized') info(`${kind}/assets: no usable response (${why})`);
      return reply.ok ? unreadable : reply;
    }
    const entries = Object.entries(reply.data).filter((entry): entry is [string, Fields] =>
      isRecord(entry[1]),
    );
    const logos = new Map(
      entries.flatMap(([key, asset]) => {
        // The id inside the asset wins, and the key of the entry stands in when there is none: {
        // 4: { logo: 'four.png' } } belongs to id 4.
        const id = Number(asset[idField] ?? key);
        // Without a logo text address isn't called, as it would make a link to the bare folder
        // that looks like a logo.
        const logo = textOf(asset.logo) && address(textOf(asset.logo));
        // An empty list makes flatMap drop the entry, so the map holds only finite ids with a
        // usable address.
        return Number.isFinite(id) && logo ? [[id, logo] as const] : [];
      }),
    );
    const warning = logos.size === 0 ? ' — ZERO logos parsed (likely a response-shape mismatch)' : '';
    const things = kind === 'series' ? 'series' : 'cars';
    info(`${kind}/assets: ${entries.length} ${things}, ${logos.size} with a logo${warning}`);
    return found(logos);
  }

  // Separates two outcomes: a refusal to load the list is passed on as it is, while a loaded list
  // without this id gives not-found.
  async function logoOf(
    kind: 'series' | 'car',
    id: number,
    logos: SimDataResult<ReadonlyMap<number, string>>,
  ): Promise<SimDataResult<string>> {
    if (!logos.ok) return logos;
    const logo = logos.data.get(id);
    const none = `none (this ${kind} has no logo in ${kind}/assets)`;
    info(`${kind}-logo ${kind === 'series' ? 'seriesId' : 'carId'}=${id} → ${logo ?? none}`);
    return logo ? found(logo) : notFound;
  }

  /** `load` answers null for what may be there a moment later. */
  async function standingsOf<Row>(
    key: string,
    load: () => Promise<SimDataResult<Row[] | null>>,
  ): Promise<SimDataResult<Row[]>> {
    const known = standings.get(key);
    // Rows stored at minute 100 are served until just before minute 105; at exactly five minutes
    // they are loaded again.
    if (known && now() - known.at < STANDINGS_MS) return found(known.rows as Row[]);
    const loaded = await load();
    if (!loaded.ok) return loaded;
    // Null is not stored, so the next question loads again at once. An empty list is stored like
    // any other and stands for five minutes.
    if (loaded.data) standings.set(key, { at: now(), rows: loaded.data });
    return found(loaded.data ?? []);
  }

  return {
    backgroundRetryAfterMs: budgets.backgroundRetryAfterMs,

    async getHeatInvert(id) {
      const reply = await getRecord(`/data/hosted/combined_sessions?subsession_id=${id}`);
      // Stays false for a refused reply and is falsy when the reader finds nothing for this event;
      // the last return tells these two apart.
      const inversion = reply.ok && readInversion(reply.data, id);
      if (inversion) return found(inversion);
      return reply.ok ? notFound : reply;
    },
    async getResults(id) {
      const reply = await getRecord(`/data/results/get?subsession_id=${id}`);
      if (!reply.ok) return reply;
      const results = readResults(reply.data);
      // A result without rows counts as not found, which also keeps callers that remember good
      // answers from holding on to it.
      return results.rows.length > 0 ? found(results) : notFound;
    },
    async getSplitInfo(id) {
      // Uses the same path as getResults, so the two share one request when asked at the same
      // time.
      return map(await getRecord(`/data/results/get?subsession_id=${id}`), (reply) => readSplit(reply, id));
    },
    async getEventLog(id, sessionNum = 0) {
      const path = `/data/results/event_log?subsession_id=${id}&simsession_number=${sessionNum}`;
      return map(await getChunked(path), ({ rows }) => rows.map(readEvent));
    },
    async getLapChart(id, sessionNum = 0) {
      const path = `/data/results/lap_chart_data?subsession_id=${id}&simsession_number=${sessionNum}`;
      return map(await getChunked(path), ({ rows, complete }) => ({ drivers: readLapChart(rows), complete }));
    },

    async getCurrentSeason(seriesId) {
      // The list comes from the lasting store, so this asks the proxy only when no load is running
      // or kept.
      const loaded = await seasons.get();
      if (!loaded.ok) return loaded;
      const season: SeriesSeason | undefined = loaded.data.get(seriesId);
      return season ? found(season) : notFound;
    },
    getSeasonStandings: (seasonId, carClassId, top) =>
      standingsOf<SeasonStandingsRow>(`series:${seasonId}:${carClassId}:${top}`, async () => {
        const reply = await getRecord(
          `/data/stats/season_driver_standings?season_id=${seasonId}&car_class_id=${carClassId}`,
        );
        if (!reply.ok) return reply;
        // The reply itself carries no rows, just the names of the files that do.
        const { base, names } = chunksOf(reply.data);
        // The first file has the first places.
        const rows = names[0] === undefined ? null : await chunk(base, names[0]);
        // No file name or an unreadable file gives null, which standingsOf turns into an empty
        // list without remembering it.
        return found(rows?.slice(0, top).map(readSeriesStanding) ?? null);
      }),
    getSeriesLogoUrl: async (id) => logoOf('series', id, await seriesLogos.get()),
    getCarLogoUrl: async (id) => logoOf('car', id, await carLogos.get()),

    async getLeagueSeason(leagueId) {
      const reply = await getRecord(`/data/league/seasons?league_id=${leagueId}`);
      if (!reply.ok) return reply;
      const all = recordsOf(reply.data.seasons);
      // The first active season wins, otherwise the last one in the list; an empty list leaves
      // undefined and ends as not-found.
      const season = all.find(({ active }) => active === true) ?? all.at(-1);
      return season ? found(readLeagueSeason(season)) : notFound;
    },
    getLeagueStandings: (leagueId, seasonId, top) =>
      standingsOf<LeagueStandingsRow>(`league:${leagueId}:${seasonId}:${top}`, async () => {
        const reply = await getRecord(
          `/data/league/season_standings?league_id=${leagueId}&season_id=${seasonId}`,
        );
        if (!reply.ok) return reply;
        const { driver_standings: rows } = recordOf(reply.data.standings);
        if (!Array.isArray(rows)) return notFound;
        // Sorting has to come before the cut, or top would keep the first rows of the reply
        // instead of the best places.
        const sorted = recordsOf(rows).sort((a, b) => numberOf(a.position) - numberOf(b.position));
        return found(sorted.slice(0, top).map(readLeagueStanding));
      }),
    async getLeagueSessions(leagueId, seasonId) {
      const path = `/data/league/season_sessions?league_id=${leagueId}&season_id=${seasonId}`;
      return map(await getRecord(path), ({ sessions }) => readLeagueSessions(recordsOf(sessions)));
    },
    async getLeagueRoster(leagueId) {
      return map(await getRecord(`/data/league/get?league_id=${leagueId}`), ({ roster }) =>
        recordsOf(roster)
          .map(readLeagueMember)
          .filter(({ custId }) => custId > 0),
      );
    },

    async getMembers(custIds) {
      // Nobody to look up needs no request and takes nothing from the budget.
      if (custIds.length === 0) return found([]);
      // The members are accepted either as a bare list or under a members field.
      return map(await get(`/data/member/get?cust_ids=${custIds.join(',')}&include_licenses=true`), (reply) =>
        recordsOf(Array.isArray(reply) ? reply : recordOf(reply).members),
      );
    },
    // The call options pass through to the budget, so lookups can be marked as background work.
    async getRecentRaces(custId, call) {
      return map(await getRecord(`/data/stats/member_recent_races?cust_id=${custId}`, call), ({ races }) =>
        recordsOf(races),
      );
    },
    async getCareer(custId, call) {
      return map(await getRecord(`/data/stats/member_career?cust_id=${custId}`, call), ({ stats }) =>
        recordsOf(stats).map(readCareer),
      );
    },

    // Clears the pauses together with all that is stored or shared. Requests already under way
    // still answer those who wait for them, but later callers no longer join them.
    reset() {
      budgets.endPauses();
      standings.clear();
      onTheirWay.clear();
      for (const list of [seasons, seriesLogos, carLogos]) list.forget();
    },
  };
}

/**
 * The const assertion keeps ok as the literal true, which lets callers tell success from refusal
 * by that field.
 */
const found = <T>(data: T) => ({ ok: true, data }) as const;
const rateLimited = (retryAfterMs: number): WebDataRefusal => ({
  ok: false,
  reason: 'rate-limited',
  retryAfterMs,
});

/**
 * A refusal passes through untouched, with its reason and any waiting time, and read runs on a
 * success only.
 */
function map<A, B>(result: SimDataResult<A>, read: (data: A) => B): SimDataResult<B> {
  return result.ok ? found(read(result.data)) : result;
}

/**
 * A 429 never gets here, because ask has already turned it into a rate-limited refusal.
 */
function reasonOf({ status }: Extract<HostedReply, { ok: false }>): WebDataRefusal['reason'] {
  switch (status) {
    case null:
      return 'network';
    case 401:
      return 'unauthorized';
    case 403:
      return 'no-access';
    case 404:
      return 'not-found';
    default:
      return 'error';
  }
}

function chunksOf({ chunk_info: info }: Fields): { base: string; names: string[] } {
  const { base_download_url: base, chunk_file_names: names } = recordOf(info);
  // Without a list of names there is nothing to fetch, and getChunked then reports no rows with
  // complete still true.
  return { base: textOf(base), names: Array.isArray(names) ? names.map(String) : [] };
}

/** Loaded when somebody first asks, once for all who wait; a load that fails is tried again by the next one. */
function lasting<T>(load: () => Promise<SimDataResult<T>>) {
  // Keeps the promise even after it has settled, so a loaded value and a load in progress are
  // served in the same way.
  let running: Promise<SimDataResult<T>> | null = null;
  return {
    get() {
      // Nothing is awaited between reading and setting running, so callers at the same moment
      // can't start two loads.
      const mine = running ?? load();
      running = mine;
      void mine.then(({ ok }) => {
        // After forget a newer load may have taken this place, and the late failure of an older
        // one must not throw it away.
        if (!ok && running === mine) running = null;
      });
      return mine;
    },
    forget() {
      running = null;
    },
  };
}
