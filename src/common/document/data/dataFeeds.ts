// Where a table gets its rows from, as editors see it.

/** The password of a sheet never leaves the service. */
export type DataFeedConfig =
  | {
      readonly kind: 'sheet';
      readonly url: string;
      readonly tab: string;
      readonly pollSec: number;
      readonly hasToken: boolean;
    }
  | { readonly kind: 'json'; readonly url: string; readonly rowsPath: string; readonly pollSec: number };

/** What is set. A sheet without `token` keeps the one that it has, as long as its address stays the same. */
export type DataFeedInput =
  | {
      readonly kind: 'sheet';
      readonly url: string;
      readonly tab: string;
      readonly pollSec: number;
      readonly token?: string;
    }
  | { readonly kind: 'json'; readonly url: string; readonly rowsPath: string; readonly pollSec: number };

export type DataFeedAction =
  | { readonly type: 'set'; readonly collectionId: string; readonly feed: DataFeedInput | null }
  | { readonly type: 'refresh'; readonly collectionId: string };

/** `row` counts from 1, as the sheet does; `columnIndex` from 0. */
export interface FeedBadCell {
  readonly row: number;
  readonly columnIndex: number;
  readonly fieldId: string;
}

/** Times are wall clock, milliseconds. */
export interface DataFeedStatus {
  readonly state: 'idle' | 'syncing' | 'ready' | 'stale' | 'error';
  readonly lastSuccessAt?: number;
  readonly lastErrorAt?: number;
  readonly nextRefreshAt?: number;
  readonly lastError?: string;
  /** `cells`: the first of them. */
  readonly badCells?: { readonly total: number; readonly cells: readonly FeedBadCell[] };
  readonly lastReview?: {
    readonly added: number;
    readonly changed: number;
    readonly unchanged: number;
    readonly skippedRows: number;
    readonly staged: boolean;
  };
}

/** By table. */
export type TableFeeds = Readonly<
  Record<string, { readonly config: DataFeedConfig; readonly status: DataFeedStatus }>
>;
