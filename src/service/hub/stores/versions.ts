// The history of designs and their trash: what a file of it holds, and each change as a pure step.
import { randomUUID } from 'node:crypto';
import {
  type DesignDoc,
  type DesignKind,
  type DesignVersion,
  isDesignKind,
  type TrashEntry,
  versionLimits,
} from '#common/domain/designVersions.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { jsonLength } from '#common/lib/jsonPieces.ts';
import { oncePer } from '#common/lib/oncePer.ts';

export interface VersionsState {
  schemaVersion: 1;
  /** Both lists begin with the oldest. */
  versions: readonly DesignVersion[];
  trash: readonly StoredTrashEntry[];
}

/** `expiredAt`: when it was first seen to be too old, as an ISO time. From then on nobody gets to see it. */
type StoredTrashEntry = TrashEntry & { expiredAt?: string };

export const noVersions: VersionsState = { schemaVersion: 1, versions: [], trash: [] };

const DAY_MS = 24 * 60 * 60 * 1000;

/** Keeps the entries that are whole. */
export function normalizeVersionsState(value: unknown): VersionsState {
  if (!isRecord(value) || value.schemaVersion !== 1) return noVersions;
  const records = (list: unknown) => (Array.isArray(list) ? list.filter(isRecord) : []);
  return {
    schemaVersion: 1,
    versions: records(value.versions).flatMap(readVersion),
    trash: records(value.trash).flatMap(readTrashEntry),
  };
}

function readVersion(raw: DesignDoc): DesignVersion[] {
  const { id, kind, designId, createdAt, doc } = raw;
  if (typeof id !== 'string' || typeof designId !== 'string') return [];
  if (!isDesignKind(kind) || !isDate(createdAt) || !isRecord(doc)) return [];
  const label = readLabel(raw.label);
  return [{ id, kind, designId, name: text(raw.name), createdAt, by: 'you', ...(label && { label }), doc }];
}

function readTrashEntry(raw: DesignDoc): StoredTrashEntry[] {
  const { id, kind, deletedAt, expiredAt } = raw;
  const docs = designDocs(raw);
  if (typeof id !== 'string' || !isDesignKind(kind) || !isDate(deletedAt) || !docs) return [];
  return [{ kind, id, name: text(raw.name), deletedAt, ...(isDate(expiredAt) && { expiredAt }), ...docs }];
}

function isDate(value: unknown): value is string {
  return typeof value === 'string' && !Number.isNaN(Date.parse(value));
}

function text(value: unknown): string {
  return typeof value === 'string' ? value : '';
}

function readLabel(value: unknown): string {
  return text(value).slice(0, versionLimits.label);
}

/** Null when neither is there. */
function designDocs({ draft, published }: { draft?: unknown; published?: unknown }) {
  const docs = { ...(isRecord(draft) && { draft }), ...(isRecord(published) && { published }) };
  return docs.draft || docs.published ? docs : null;
}

function nameOf(design: DesignDoc | undefined): string {
  return text(design?.name).trim() === '' ? '' : text(design?.name);
}

/** Null when nothing but the times has changed since the last version. */
export function addVersion(
  state: VersionsState,
  kind: DesignKind,
  design: DesignDoc,
  now: Date,
): { state: VersionsState; version: DesignVersion } | null {
  const designId = text(design.id);
  const latest = state.versions.findLast((version) => isOf(version, kind, designId));
  if (designId === '' || (latest && isSame(contentOf(latest.doc), contentOf(design)))) return null;
  const version: DesignVersion = {
    id: `ver-${randomUUID()}`,
    kind,
    designId,
    name: nameOf(design),
    createdAt: now.toISOString(),
    by: 'you',
    doc: design,
  };
  return { state: { ...state, versions: trimSize(prune([...state.versions, version], version)) }, version };
}

function isOf(version: DesignVersion, kind: DesignKind, designId: string): boolean {
  return version.kind === kind && version.designId === designId;
}

function contentOf({ updatedAt, createdAt, savedAt, publishedAt, ...content }: DesignDoc): DesignDoc {
  return content;
}

/** As a file would hold them: there, members without a value are absent. */
function isSame(a: unknown, b: unknown): boolean {
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((item, index) => isSame(item, b[index]));
  }
  if (!isRecord(a) || !isRecord(b)) return a === b;
  return Object.keys({ ...a, ...b }).every((key) => isSame(a[key], b[key]));
}

/** Of the new version's design, the newest stay, and a few older ones that somebody has named. */
function prune(versions: readonly DesignVersion[], added: DesignVersion): readonly DesignVersion[] {
  const own = versions.filter((version) => isOf(version, added.kind, added.designId));
  const older = own.slice(0, -versionLimits.newest);
  const labelled = older.filter(({ label }) => label).slice(-versionLimits.labelled);
  const dropped = new Set(older.filter((version) => !labelled.includes(version)));
  return versions.filter((version) => !dropped.has(version));
}

const lengthOf = oncePer((version: DesignVersion) => jsonLength(version));

/** Drops the oldest versions without a name until the rest fits. The last one always stays. */
function trimSize(versions: readonly DesignVersion[]): readonly DesignVersion[] {
  let length = versions.reduce((sum, version) => sum + lengthOf(version) + 1, 1);
  return versions.filter((version, index) => {
    const stays = length <= versionLimits.characters || version.label || index === versions.length - 1;
    if (!stays) length -= lengthOf(version) + 1;
    return stays;
  });
}

/** Null without such a version. A blank text removes the label. */
export function labelVersion(
  state: VersionsState,
  id: string,
  asked: string,
): { state: VersionsState; version: DesignVersion } | null {
  const known = state.versions.find((version) => version.id === id);
  if (!known) return null;
  const { label: _, ...unnamed } = known;
  const label = readLabel(asked.trim());
  const version = label ? { ...unnamed, label } : unnamed;
  return {
    state: { ...state, versions: state.versions.map((old) => (old === known ? version : old)) },
    version,
  };
}

/** What an earlier deletion of the same design brought stays, unless it is replaced. */
export function addToTrash(
  state: VersionsState,
  kind: DesignKind,
  id: string,
  design: { draft?: unknown; published?: unknown },
  now: Date,
): VersionsState {
  const docs = designDocs(design);
  if (!docs) return state;
  const earlier = state.trash.find((entry) => entry.kind === kind && entry.id === id);
  const { expiredAt: _, ...kept } = earlier ?? {};
  const entry: TrashEntry = {
    ...kept,
    kind,
    id,
    name: nameOf(docs.draft) || nameOf(docs.published) || earlier?.name || id,
    deletedAt: now.toISOString(),
    ...docs,
  };
  return { ...state, trash: [...state.trash.filter((old) => old !== earlier), entry] };
}

export function removeFromTrash(state: VersionsState, kind: DesignKind, id: string): VersionsState {
  const trash = state.trash.filter((entry) => entry.kind !== kind || entry.id !== id);
  return trash.length < state.trash.length ? { ...state, trash } : state;
}

export function trashExpiry({ deletedAt }: TrashEntry): Date {
  return new Date(Date.parse(deletedAt) + versionLimits.trashDays * DAY_MS);
}

/**
 * Drops what was deleted long ago, with its history, unless the design is there again. The clock may have jumped ahead
 * for a moment: only what is still too old a day later goes for good.
 */
export function dropExpired(
  state: VersionsState,
  now: Date,
  lives: (kind: DesignKind, id: string) => boolean,
): VersionsState {
  const marked = state.trash.map((entry) => markExpired(entry, now));
  const dropped = marked.filter(({ expiredAt }) => expiredAt && Date.parse(expiredAt) + DAY_MS <= +now);
  if (dropped.length === 0 && marked.every((entry, index) => entry === state.trash[index])) return state;
  const gone = dropped.filter(({ kind, id }) => !lives(kind, id));
  return {
    ...state,
    trash: marked.filter((entry) => !dropped.includes(entry)),
    versions: state.versions.filter((version) => !gone.some(({ kind, id }) => isOf(version, kind, id))),
  };
}

function markExpired(entry: StoredTrashEntry, now: Date): StoredTrashEntry {
  const { expiredAt, ...fresh } = entry;
  if (trashExpiry(entry) > now) return expiredAt ? fresh : entry;
  return expiredAt && Date.parse(expiredAt) <= +now ? entry : { ...fresh, expiredAt: now.toISOString() };
}
