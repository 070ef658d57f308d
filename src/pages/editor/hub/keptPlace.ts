// Where the window was, for the time after a reload.
import { isRecord } from '#common/lib/isRecord.ts';
import { designs } from '../graphic/designs.ts';
import { openLook } from '../look/openLook.ts';
import { type Place, place } from '../state/intent.ts';
import { openGraphic } from './openGraphic.ts';

const STORED = 'qor.editors.place';

interface Kept {
  readonly at: Place;
  /** Which look was open, or a graphic of it. */
  readonly look?: string;
}

let isFollowed = false;

/** A window that was loaded anew goes on where it was. */
export function resumePlace(): void {
  if (isFollowed) return;
  isFollowed = true;
  const kept = takeKept();
  addEventListener('pagehide', keepPlace);
  // Somebody may have been led elsewhere already.
  if (!kept || place.get().visit > 0) return;
  place.set({ ...kept.at, visit: 1 });
  if (kept.look !== undefined) void openLook().open({ look: kept.look });
}

function keepPlace(): void {
  const { visit: _, ...at } = place.get();
  const editor = 'editor' in at ? at.editor : null;
  const isLook = editor?.kind === 'broadcast' || editor?.back?.kind === 'broadcast';
  const kept: Kept = { at: lastingPlace(at), ...(isLook && { look: openLook().draft.id }) };
  try {
    sessionStorage.setItem(STORED, JSON.stringify(kept));
  } catch {
    // Then the window begins at the home.
  }
}

/** A graphic that was begun here has an id to find it by as soon as it is stored. */
function lastingPlace(now: Place): Place {
  const open = openGraphic.get();
  if (!('editor' in now) || now.editor.kind !== 'graphic' || typeof open === 'string') return now;
  const { id } = open.draft;
  const { drafts, published } = designs.get();
  if ([...drafts, ...published].some((doc) => doc.id === id)) {
    const { design, back } = now.editor;
    return { editor: { kind: 'graphic', design, docId: id, ...(back && { back }) } };
  }
  // Begun once more it would be without its changes: a copy of those is offered at the home.
  return open.get().history.past.length > 0 ? { page: 'home' } : now;
}

function takeKept(): Kept | null {
  try {
    const kept: unknown = JSON.parse(sessionStorage.getItem(STORED) ?? 'null');
    sessionStorage.removeItem(STORED);
    return isRecord(kept) && isRecord(kept.at) ? (kept as unknown as Kept) : null;
  } catch {
    return null;
  }
}
