// Fills the operator's tables from outside: their drafts, for what is on air only the operator changes. A feed belongs to
// the table of one league, and runs by itself while that league is live.

import type { DataFeedConfig, DataFeedStatus } from '#common/document/data/dataFeeds.ts';
import { isCustomDataId } from '#common/domain/data/customFields.ts';
import { isDataScopeId } from '#common/domain/dataScope.ts';
import type { DataFeeds, DataFeedsResult } from '../../hub/stores/contracts.ts';
import { createRetryCadence } from '../../league/season/retryCadence.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import { importTableRows } from '../import/importTableRows.ts';
import type { DataScopeStores } from '../store/createDataScopeStores.ts';
import { type DataFeed, normaliseFeed } from './feedConfig.ts';
import { type Feeds, feedsFile, type LeagueFeeds } from './feedsFile.ts';
import { type FeedNetwork, fetchFeed } from './fetchFeed.ts';

export interface DataFeedsOptions {
  storage: JsonStorage;
  secretBox: SecretBox;
  leagues: Pick<DataScopeStores, 'active' | 'customDataFor'>;
  /** For sheets without a token of their own. */
  defaultToken(): string;
  log: Pick<Log, 'warn' | 'error'>;
  network?: FeedNetwork;
  now?: () => number;
}

/**
 * What became of one fetched table. A failure of `fetchFeed` has the same `ok` and `error`, so
 * `run` can treat both alike.
 */
type Staged =
  | { ok: true; review: NonNullable<DataFeedStatus['lastReview']> }
  | { ok: false; error: string; badCells?: DataFeedStatus['badCells'] };

export async function openDataFeeds(
  options: DataFeedsOptions,
): Promise<DataFeeds & { /** Fetches what is due. */ poll(): Promise<unknown> }> {
  const { leagues, defaultToken, log, network, now = Date.now } = options;
  const file = feedsFile(options.storage, options.secretBox);
  const inTurn = createFileQueue(log, 'data-feeds');
  // Retry times go by source (keyOf), statuses by table (placeKey). A table that gets another
  // source therefore starts a new schedule under the same status key.
  const cadence = createRetryCadence();
  // Held in memory only; after a start each feed is 'idle' until its first run.
  const statuses = new Map<string, DataFeedStatus>();
  // Null means that the file could not be read. `get` then answers 'store_unavailable', and `set`
  // stops on that before it writes, so the unreadable file is not replaced by an empty one.
  let stored: LeagueFeeds | null = await file.read(leagues.active()).then(
    async (read) => {
      // Else another league would get them, were it live at the next start.
      if (read.isOld) await inTurn(() => file.write(read.leagues), undefined);
      return read.leagues;
    },
    (error: unknown) => {
      log.error('[data-feeds] the feeds can not be read', { error: String(error) });
      return null;
    },
  );
  const feedsOf = (scope: string): Feeds =>
    stored && Object.hasOwn(stored, scope) ? (stored[scope] ?? {}) : {};
  const feedOf = ({ scope, id }: Place) => {
    const feeds = feedsOf(scope);
    // An id may come from a client. Without this check a name such as 'constructor' would find
    // something inherited from Object.
    return Object.hasOwn(feeds, id) ? feeds[id] : undefined;
  };

  function get(scope = leagues.active()): DataFeedsResult {
    if (!stored) return { ok: false, error: 'store_unavailable' };
    if (!isDataScopeId(scope)) return { ok: false, error: 'invalid_scope' };
    return {
      ok: true,
      feeds: Object.fromEntries(
        Object.entries(feedsOf(scope)).map(([id, feed]) => {
          const status = statuses.get(placeKey({ scope, id })) ?? { state: 'idle' };
          // A source with no next time in the cadence is due now. While a fetch is running no time
          // is given, as its outcome decides the next one.
          const nextRefreshAt = cadence.nextAt(keyOf({ scope, id }, feed), feed.pollSec * 1000) ?? now();
          const next = status.state === 'syncing' ? {} : { nextRefreshAt };
          return [id, { config: withoutToken(feed), status: { ...status, ...next } }];
        }),
      ),
    };
  }

  async function run(place: Place, feed: DataFeed): Promise<void> {
    const key = keyOf(place, feed);
    // When the cadence turns the run down, it ends here without a request and without touching the
    // status.
    if (!cadence.begin(key, now())) return;
    const own = placeKey(place);
    // Bad cells belong to the run that found them and are left behind, while the last success and
    // its review are carried through the fetch and a failure after it.
    const { badCells: _cells, ...before } = statuses.get(own) ?? { state: 'idle' };
    statuses.set(own, { ...before, state: 'syncing' });
    const fetched = await fetchFeed(feed, defaultToken(), network);
    const current = feedOf(place);
    // During the fetch the operator may have removed the feed or pointed it at another source. Its
    // rows are then dropped, but the run is still closed in the cadence, since `begin` opened it.
    if (!current || keyOf(place, current) !== key) return cadence.finish(key, false, now());
    const result = fetched.ok ? await stage(place, fetched.table).catch(failed) : fetched;
    cadence.finish(key, result.ok, now());
    // A success replaces the whole status and so clears earlier errors. A failure adds to the old
    // one: 'stale' if the table was ever filled since the start, 'error' if not.
    if (result.ok) statuses.set(own, { state: 'ready', lastSuccessAt: now(), lastReview: result.review });
    else
      statuses.set(own, {
        ...before,
        ...{ state: before.lastSuccessAt ? 'stale' : 'error', lastError: result.error, lastErrorAt: now() },
        ...('badCells' in result && result.badCells && { badCells: result.badCells }),
      });
  }

  /** A table that nobody thought of may not end the show. */
  function failed(error: unknown): Staged {
    log.error('[data-feeds] a table could not be taken', { error: String(error) });
    return { ok: false, error: 'collection_invalid' };
  }

  /** Into the league that the feed belongs to, also when another one has gone live meanwhile. */
  async function stage({ scope, id }: Place, table: Parameters<typeof importTableRows>[1]): Promise<Staged> {
    const customData = await leagues.customDataFor(scope);
    const tables = customData?.get();
    if (!customData || !tables?.ok) return { ok: false, error: 'store_unavailable' };
    // The revision is noted together with the draft and sent back with the change. If the operator
    // edits in between, the store can answer 'revision_conflict' instead of losing that edit.
    const { draft, revision } = tables.state;
    const collection = draft.find((one) => one.id === id);
    if (!collection) return { ok: false, error: 'collection_missing' };
    const merged = importTableRows(collection, table, draft);
    if (!merged.ok) {
      const { error, badCells: total, badCellList: cells } = merged;
      // `badCells` from the import is the full count, while the list beside it may be shorter, so
      // both are passed on.
      return { ok: false, error, ...(total && cells && { badCells: { total, cells } }) };
    }
    const { added, changed, unchanged, skippedRows } = merged;
    // Rows that are all unchanged are a success too, but nothing is applied, so a sheet that stays
    // the same doesn't touch the draft at every poll.
    const staged = added + changed > 0;
    if (staged) {
      const collections = draft.map((one) => (one === collection ? merged.collection : one));
      const answer = await customData.apply({ type: 'stage', expectedRevision: revision, collections });
      if (!answer.ok)
        return {
          ok: false,
          error: answer.error === 'revision_conflict' ? answer.error : 'collection_invalid',
        };
    }
    return { ok: true, review: { added, changed, unchanged, skippedRows, staged } };
  }

  return {
    get,
    set: (id, input, scope = leagues.active()) =>
      inTurn<DataFeedsResult>(
        async () => {
          // Everything is read inside the queued task and not at the call. Two changes sent
          // together would otherwise both build on the same old feeds, and the later would undo
          // the earlier.
          const known = get(scope);
          if (!known.ok) return known;
          if (!isCustomDataId(id)) return { ok: false, error: 'collection_invalid' };
          const { [id]: previous, ...others } = feedsOf(scope);
          // Null removes the feed. Otherwise the previous one is handed along, from which a token
          // that was left out can be kept.
          const feed = input === null ? null : normaliseFeed(input, previous);
          if (input !== null && !feed) return { ok: false, error: 'feed_invalid' };
          const next = { ...stored, [scope]: feed ? { ...others, [id]: feed } : others };
          // The file comes first: if writing fails, `stored` still matches what is on disk.
          await file.write(next);
          stored = next;
          statuses.delete(placeKey({ scope, id }));
          // The key has no token in it, so a corrected token alone would still wait out the delay
          // of the failures before it.
          if (feed) cadence.forget(keyOf({ scope, id }, feed));
          return get(scope);
        },
        { ok: false, error: 'store_unavailable' },
      ),
    // Doesn't ask whether the feed is due, unlike `poll`. A failed fetch still gives an `ok`
    // answer; the failure is in the status of the feed.
    async refresh(id, scope = leagues.active()) {
      const place = { scope, id: typeof id === 'string' ? id : '' };
      const feed = feedOf(place);
      const known = get(scope);
      if (!known.ok) return known;
      if (!feed) return { ok: false, error: 'feed_missing' };
      await run(place, feed);
      return get(scope);
    },
    poll() {
      const scope = leagues.active();
      const due = Object.entries(feedsOf(scope)).filter(([id, feed]) =>
        cadence.due(keyOf({ scope, id }, feed), feed.pollSec * 1000, now()),
      );
      // All due feeds run side by side, so a slow source doesn't delay the start of the others,
      // though the promise waits for the slowest.
      return Promise.all(due.map(([id, feed]) => run({ scope, id }, feed)));
    },
  };
}

/** A table of a league. */
interface Place {
  readonly scope: string;
  readonly id: string;
}

function placeKey({ scope, id }: Place): string {
  return `${scope} ${id}`;
}

/** Another source starts afresh. */
function keyOf(place: Place, feed: DataFeed): string {
  // Token and interval are left out: when only these change during a fetch, its rows still count.
  // Written as JSON, the parts can't run into each other.
  return JSON.stringify([
    ...[placeKey(place), feed.kind, feed.url],
    feed.kind === 'sheet' ? feed.tab : feed.rowsPath,
  ]);
}

function withoutToken(feed: DataFeed): DataFeedConfig {
  if (feed.kind === 'json') return feed;
  const { token, ...open } = feed;
  // Clients learn whether there is a token, never the token itself.
  return { ...open, hasToken: token !== undefined };
}
