// The league's notes about its drivers, saved while they are typed. What could not be saved stays, and goes out again.
import { listeners } from '#common/lib/listeners.ts';

const SAVE_AFTER_MS = 900;
const RETRY_AFTER_MS = 10_000;

export interface NoteView {
  readonly text: string;
  readonly state: 'stored' | 'saved' | 'typed' | 'failed';
}

export interface NoteKeeper {
  view: (custId: number) => NoteView;
  type: (custId: number, text: string) => void;
  /** Another driver is looked at. */
  forgetSaved: () => void;
  /** Takes what others have noted meanwhile: the notes as they were at `asOf`, wall clock in ms. */
  renew: (stored: StoredNotes, asOf: number) => void;
  /** Sends all that isn't saved yet. */
  flush: () => void;
  subscribe: (onChange: () => void) => () => void;
}

/** By customer id. */
export type StoredNotes = Readonly<Record<string, string>>;

/** `save` answers whether the note was stored; it may reject. */
export function createNoteKeeper(
  stored: StoredNotes,
  save: (custId: number, text: string) => Promise<boolean>,
): NoteKeeper {
  const notes = byDriver(stored);
  /** When a note was saved here: what was asked for earlier is older. */
  const savedAt = new Map<number, number>();
  /** Not stored yet, by driver. */
  const drafts = new Map<number, NoteView>();
  const sending = new Map<number, string>();
  const changes = listeners<void>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let retry: ReturnType<typeof setTimeout> | undefined;
  let typedFor: number | null = null;
  let saved: { custId: number; view: NoteView } | null = null;

  async function send(custId: number) {
    const text = drafts.get(custId)?.text;
    if (text === undefined || sending.get(custId) === text) return;
    sending.set(custId, text);
    const isStored = await save(custId, text).catch(() => false);
    if (sending.get(custId) === text) sending.delete(custId);
    if (isStored) {
      notes.set(custId, text);
      savedAt.set(custId, Date.now());
    }
    // What was typed meanwhile is newer.
    if (drafts.get(custId)?.text === text) {
      if (isStored) drafts.delete(custId);
      else drafts.set(custId, { text, state: 'failed' });
      if (isStored) saved = { custId, view: { text, state: 'saved' } };
    }
    if (!isStored) {
      clearTimeout(retry);
      retry = setTimeout(flush, RETRY_AFTER_MS);
    }
    changes.emit();
  }

  function flush() {
    clearTimeout(timer);
    clearTimeout(retry);
    typedFor = null;
    for (const custId of [...drafts.keys()]) void send(custId);
  }

  const views = new Map<number, NoteView>();
  return {
    view(custId) {
      const draft = drafts.get(custId) ?? (saved?.custId === custId ? saved.view : undefined);
      const next = draft ?? { text: notes.get(custId) ?? '', state: 'stored' };
      const known = views.get(custId);
      if (known?.text === next.text && known.state === next.state) return known;
      views.set(custId, next);
      return next;
    },
    type(custId, text) {
      if (typedFor !== null && typedFor !== custId) void send(typedFor);
      typedFor = custId;
      drafts.set(custId, { text, state: 'typed' });
      saved = null;
      clearTimeout(timer);
      timer = setTimeout(flush, SAVE_AFTER_MS);
      changes.emit();
    },
    forgetSaved() {
      if (!saved) return;
      saved = null;
      changes.emit();
    },
    renew(next, asOf) {
      const found = byDriver(next);
      for (const custId of new Set([...notes.keys(), ...found.keys()])) {
        const text = found.get(custId) ?? '';
        const isNewerHere = sending.has(custId) || (savedAt.get(custId) ?? 0) >= asOf;
        if (isNewerHere || text === (notes.get(custId) ?? '')) continue;
        notes.set(custId, text);
        if (saved?.custId === custId) saved = null;
      }
      changes.emit();
    },
    flush,
    subscribe: changes.subscribe,
  };
}

function byDriver(stored: StoredNotes): Map<number, string> {
  return new Map(Object.entries(stored).map(([custId, text]) => [Number(custId), text]));
}
