// What the routes of the editor, the bundles and the automatic pictures ask of the stores.
// States are never changed in place: whoever reads one may keep it.
import type { TableFeeds } from '#common/document/data/dataFeeds.ts';
import type { ClipRecord } from '#common/domain/clips.ts';
import type {
  DesignDoc,
  DesignKind,
  DesignVersion,
  ListedTrashEntry,
  TrashEntry,
} from '#common/domain/designVersions.ts';
import type { MediaLibraryResult } from '#common/domain/mediaLibrary.ts';

export type Refused = { ok: false; error: string };

export interface MediaLibraryStore {
  get(): MediaLibraryResult;
  /** Takes a `MediaLibraryAction` from outside and checks it whole. */
  apply(action: unknown): Promise<MediaLibraryResult>;
}

export interface VersionStore {
  /** There was a file at the start that could not be read. */
  readonly hasLostFile: boolean;
  /** Why the last write failed; null once one has succeeded. */
  lastWriteError(): string | null;
  /** The newest first. */
  list(kind: DesignKind, designId: string): DesignVersion[];
  get(versionId: string): DesignVersion | null;
  /** Null when the design has not changed since its last version, or could not be written. */
  record(kind: DesignKind, design: DesignDoc): Promise<DesignVersion | null>;
  /** Of designs that are published together: the whole history is written once for them all. Answers the new versions; null when they could not be written. */
  recordAll(kind: DesignKind, designs: readonly DesignDoc[]): Promise<DesignVersion[] | null>;
  /** A blank text removes the label. */
  label(
    versionId: string,
    text: string,
  ): Promise<{ ok: true; version: DesignVersion } | { ok: false; error: 'not_found' | 'write_failed' }>;
  /** False when it could not be written; then the design should stay where it is. */
  trashAdd(
    kind: DesignKind,
    id: string,
    design: { draft?: DesignDoc | null; published?: DesignDoc | null },
  ): Promise<boolean>;
  /** The newest first. */
  trashList(): Promise<ListedTrashEntry[]>;
  trashGet(kind: DesignKind, id: string): Promise<TrashEntry | null>;
  trashRemove(kind: DesignKind, id: string): Promise<boolean>;
}

export type DataFeedsResult = { ok: true; feeds: TableFeeds } | Refused;

/**
 * Where the tables of a league get their rows from, by table. Without a `scope` the live league is meant. Checks what comes
 * from outside.
 */
export interface DataFeeds {
  get(scope?: string): DataFeedsResult;
  /** null takes the feed away. */
  set(collectionId: unknown, feed: unknown, scope?: string): Promise<DataFeedsResult>;
  /** Fetches the rows now. */
  refresh(collectionId: unknown, scope?: string): Promise<DataFeedsResult>;
}

export interface ClipLibrary {
  list(): { ok: true; records: readonly ClipRecord[] } | Refused;
  /** The same bytes are stored once: a second name is not taken. */
  add(bytes: Buffer, name: string): Promise<{ ok: true; record: ClipRecord } | Refused>;
  /** Null when there is no such clip, or its file is damaged. */
  read(id: string): Promise<Buffer | null>;
  /** Where the clip lies, for all pages that play it: only the first one waits until the whole file is checked. */
  fileOf(id: string): Promise<string | null>;
  remove(id: string, inUse: ReadonlySet<string>): Promise<{ ok: true } | Refused>;
}
