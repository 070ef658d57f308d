// Copies of graphics that the service doesn't have yet, in the browser's storage: they outlast a crash of the window.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { baseRevision } from '../api/revisions.ts';
import { createStore, type Store } from '../state/store.ts';
import { joinWindows, openWindows, windowId } from './otherWindows.ts';

export interface RecoveryCopy {
  readonly doc: GraphicDoc;
  /** The window that wrote it. */
  readonly owner: string;
  /** Milliseconds since 1970. */
  readonly savedAt: number;
  /** The stored version that it was made from; empty without one. */
  readonly base: string;
}

interface CopyName extends Pick<RecoveryCopy, 'owner'> {
  readonly doc: Pick<GraphicDoc, 'id'>;
}

/** Two windows may change one graphic, so each has a copy of its own. */
const keyOf = ({ doc, owner }: CopyName) => `${prefix}${doc.id}.${owner}`;
const prefix = 'qor.studio.recovery.v1.';
/** Nobody looks through more. The storage holds 5 MB, and a graphic with pictures has up to 1.4. */
const maxCopies = 20;

type Named = Pick<GraphicDoc, 'id' | 'name'>;
/** Graphics whose copy found no room: what isn't saved of them is lost when the window closes. */
export const unkept: Store<readonly Named[]> = createStore<readonly Named[]>([]);

/** Windows that don't answer any more. */
const gone = new Set<string>();

/** False when it could not be kept; then the storage is as before. */
export function keepCopy(doc: GraphicDoc): boolean {
  joinWindows();
  const { id, name } = doc;
  const isKept = writeWithRoom({ doc, owner: windowId, savedAt: Date.now(), base: baseRevision(id) ?? '' });
  setUnkept(id, isKept ? [] : [{ id, name }]);
  return isKept;
}

/** The service has all of it. */
export function dropOwnCopy(doc: Pick<GraphicDoc, 'id'>): void {
  dropCopy({ doc, owner: windowId });
  setUnkept(doc.id, []);
}

export function dropCopy(copy: CopyName): void {
  storage()?.removeItem(keyOf(copy));
}

/** Copies of windows that are gone, the latest first. */
export async function leftCopies(): Promise<readonly RecoveryCopy[]> {
  const open = await openWindows();
  const left = readCopies().filter(({ owner }) => !open.has(owner));
  for (const { owner } of left) gone.add(owner);
  return left.toSorted((a, b) => b.savedAt - a.savedAt);
}

function setUnkept(id: string, now: readonly Named[]): void {
  const others = unkept.get().filter((other) => other.id !== id);
  if (others.length + now.length > 0 || unkept.get().length > 0) unkept.set([...others, ...now]);
}

/** Makes room by giving up the oldest copies of windows that are gone; puts them back when it isn't enough. */
function writeWithRoom(copy: RecoveryCopy): boolean {
  const store = storage();
  if (!store) return false;
  const others = readCopies().filter((other) => keyOf(other) !== keyOf(copy));
  const mayGo = others.filter(({ owner }) => gone.has(owner)).sort((a, b) => b.savedAt - a.savedAt);
  const removed: RecoveryCopy[] = [];
  const makeRoom = () => {
    const oldest = mayGo.pop();
    if (!oldest) return false;
    removed.push(oldest);
    dropCopy(oldest);
    return true;
  };
  while (others.length - removed.length >= maxCopies && makeRoom());
  do {
    if (write(store, copy)) return true;
  } while (makeRoom());
  for (const other of removed.reverse()) write(store, other);
  return false;
}

/** False when the storage is full. */
function write(store: Storage, copy: RecoveryCopy): boolean {
  try {
    store.setItem(keyOf(copy), JSON.stringify(copy));
    return true;
  } catch {
    return false;
  }
}

function readCopies(): RecoveryCopy[] {
  const store = storage();
  const keys = Array.from({ length: store?.length ?? 0 }, (_, index) => store?.key(index) ?? '');
  return keys.filter((key) => key.startsWith(prefix)).flatMap((key) => readCopy(store?.getItem(key)) ?? []);
}

function readCopy(text: string | null | undefined): RecoveryCopy | null {
  try {
    const copy: unknown = JSON.parse(text ?? '');
    const isCopy = isRecord(copy) && isRecord(copy.doc) && typeof copy.doc.id === 'string';
    return isCopy ? (copy as unknown as RecoveryCopy) : null;
  } catch {
    return null;
  }
}

/** Null where the browser forbids it. */
function storage(): Storage | null {
  try {
    return localStorage;
  } catch {
    return null;
  }
}
