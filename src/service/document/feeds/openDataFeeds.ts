// Fills the operator's tables from outside: their drafts, for what is on air only the operator changes.
import { isCustomDataId } from '#common/domain/data/customFields.ts';
import type { DataFeeds, DataFeedsResult } from '../../hub/stores/contracts.ts';
import { createRetryCadence } from '../../league/season/retryCadence.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import { type BadCell, importTableRows } from '../import/importTableRows.ts';
import type { CustomDataStore } from '../store/openCustomDataStore.ts';
import { type DataFeed, normaliseFeed } from './feedConfig.ts';
import { type Feeds, feedsFile } from './feedsFile.ts';
import { type FeedNetwork, fetchFeed } from './fetchFeed.ts';

export interface DataFeedsOptions {
  storage: JsonStorage;
  secretBox: SecretBox;
  customData: Pick<CustomDataStore, 'get' | 'apply'>;
  /** For sheets without a token of their own. */
  defaultToken(): string;
  log: Pick<Log, 'warn' | 'error'>;
  network?: FeedNetwork;
  now?: () => number;
}

/** Times are wall clock, milliseconds. */
interface FeedStatus {
  state: 'idle' | 'syncing' | 'ready' | 'stale' | 'error';
  lastSuccessAt?: number;
  lastErrorAt?: number;
  lastError?: string;
  badCells?: { total: number; cells: BadCell[] };
  lastReview?: { added: number; changed: number; unchanged: number; skippedRows: number; staged: boolean };
}

type Staged =
  | { ok: true; review: NonNullable<FeedStatus['lastReview']> }
  | { ok: false; error: string; badCells?: FeedStatus['badCells'] };

export async function openDataFeeds(
  options: DataFeedsOptions,
): Promise<DataFeeds & { /** Fetches what is due. */ poll(): Promise<unknown> }> {
  const { customData, defaultToken, log, network, now = Date.now } = options;
  const file = feedsFile(options.storage, options.secretBox);
  const inTurn = createFileQueue(log, 'data-feeds');
  const cadence = createRetryCadence();
  const statuses = new Map<string, FeedStatus>();
  let feeds: Feeds | null = await file.read().catch((error: unknown) => {
    log.error('[data-feeds] the feeds can not be read', { error: String(error) });
    return null;
  });
  const feedOf = (id: string) => (feeds && Object.hasOwn(feeds, id) ? feeds[id] : undefined);

  function get(): DataFeedsResult {
    if (!feeds) return { ok: false, error: 'store_unavailable' };
    return {
      ok: true,
      feeds: Object.fromEntries(
        Object.entries(feeds).map(([id, feed]) => {
          const status = statuses.get(id) ?? { state: 'idle' };
          return [id, { config: withoutToken(feed), status: { ...status, ...nextRefresh(feed, status) } }];
        }),
      ),
    };
  }

  function nextRefresh({ pollSec }: DataFeed, { state, lastSuccessAt = 0, lastErrorAt = 0 }: FeedStatus) {
    if (state === 'syncing') return {};
    const last = Math.max(lastSuccessAt, lastErrorAt);
    return { nextRefreshAt: last ? last + pollSec * 1000 : now() };
  }

  async function run(id: string, feed: DataFeed): Promise<void> {
    const key = keyOf(id, feed);
    if (!cadence.begin(key, now())) return;
    const { badCells: _cells, ...before } = statuses.get(id) ?? { state: 'idle' };
    statuses.set(id, { ...before, state: 'syncing' });
    const fetched = await fetchFeed(feed, defaultToken(), network);
    const current = feedOf(id);
    if (!current || keyOf(id, current) !== key) return cadence.finish(key, false, now());
    const result = fetched.ok ? await stage(id, fetched.table).catch(failed) : fetched;
    cadence.finish(key, result.ok, now());
    if (result.ok) statuses.set(id, { state: 'ready', lastSuccessAt: now(), lastReview: result.review });
    else
      statuses.set(id, {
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

  async function stage(id: string, table: Parameters<typeof importTableRows>[1]): Promise<Staged> {
    const stored = customData.get();
    if (!stored.ok) return { ok: false, error: 'store_unavailable' };
    const { draft, revision } = stored.state;
    const collection = draft.find((one) => one.id === id);
    if (!collection) return { ok: false, error: 'collection_missing' };
    const merged = importTableRows(collection, table, draft);
    if (!merged.ok) {
      const { error, badCells: total, badCellList: cells } = merged;
      return { ok: false, error, ...(total && cells && { badCells: { total, cells } }) };
    }
    const { added, changed, unchanged, skippedRows } = merged;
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
    set: (id, input) =>
      inTurn<DataFeedsResult>(
        async () => {
          if (!feeds) return get();
          if (!isCustomDataId(id)) return { ok: false, error: 'collection_invalid' };
          const { [id]: previous, ...others } = feeds;
          const feed = input === null ? null : normaliseFeed(input, previous);
          if (input !== null && !feed) return { ok: false, error: 'feed_invalid' };
          const next = feed ? { ...others, [id]: feed } : others;
          await file.write(next);
          feeds = next;
          statuses.delete(id);
          return get();
        },
        { ok: false, error: 'store_unavailable' },
      ),
    async refresh(id) {
      const feed = typeof id === 'string' ? feedOf(id) : undefined;
      if (typeof id !== 'string' || !feed) return feeds ? { ok: false, error: 'feed_missing' } : get();
      await run(id, feed);
      return get();
    },
    poll() {
      const due = Object.entries(feeds ?? {}).filter(([id, feed]) =>
        cadence.due(keyOf(id, feed), feed.pollSec * 1000, now()),
      );
      return Promise.all(due.map(([id, feed]) => run(id, feed)));
    },
  };
}

/** Another source starts afresh. */
function keyOf(id: string, feed: DataFeed): string {
  return JSON.stringify([id, feed.kind, feed.url, feed.kind === 'sheet' ? feed.tab : feed.rowsPath]);
}

function withoutToken(feed: DataFeed): object {
  if (feed.kind === 'json') return feed;
  const { token, ...open } = feed;
  return { ...open, hasToken: token !== undefined };
}
