// The one list of the operator's graphics.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DesignKind } from '#common/domain/designVersions.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { patched } from '#common/lib/patched.ts';
import { editorApi } from '../api/editorApi.ts';
import { type Answer, getJson } from '../api/requests.ts';
import { baseRevision, forgetRevision, noteListed, noteRevision } from '../api/revisions.ts';
import { createStore, type Store } from '../state/store.ts';
import { dropOwnCopy } from './recoveryCopies.ts';
import { onSavedElsewhere, type SavedElsewhere, tellSaved } from './savedElsewhere.ts';
import { takeOverKinds } from './takeOverKinds.ts';

export interface Designs {
  /** Once both lists were there. Later failures leave them as they are. */
  readonly ready: boolean;
  readonly drafts: readonly GraphicDoc[];
  readonly published: readonly GraphicDoc[];
  /** Drafts as packs have brought them to viewers. */
  readonly delivered?: readonly GraphicDoc[];
}

export const designs: Store<Designs> = createStore<Designs>({ ready: false, drafts: [], published: [] });

/** What viewers can get: the operator's own, and what came in files and hasn't been published here. */
export const graphicsOnAir = oncePer(({ published, delivered = [] }: Designs) => {
  const own = new Set(published.map(({ id }) => id));
  return [...published, ...delivered.filter(({ id }) => !own.has(id))];
});

/** What viewers can get of this graphic; undefined while it has never been published. */
export const versionOnAir = (id: string) => (all: Designs) => graphicsOnAir(all).find((doc) => doc.id === id);

/** A graphic that this window has open. */
export interface OpenDesign {
  /** It has changes that the service doesn't have. */
  readonly isPending: () => boolean;
  /** This was stored beside it. One undo leads back. */
  readonly take: (doc: GraphicDoc) => void;
  /** Another window has stored this, and may go on. One undo leads back to before all of it. */
  readonly follow: (doc: GraphicDoc) => void;
  /** It is to be deleted: nothing of it may be stored again. Answers when nothing is on its way any more. */
  readonly end: () => Promise<void>;
  /** Another window has moved it to the trash, or it is back from there. */
  readonly noteTrashed: () => void;
  readonly noteRestored: () => Promise<void>;
}

const open = new Map<string, OpenDesign>();
let isFollowing = false;

/** What it returns ends that: from then on the graphic is one like any other. */
export function noteOpenDesign(id: string, design: OpenDesign): () => void {
  followOtherWindows();
  open.set(id, design);
  return () => {
    if (open.get(id) === design) open.delete(id);
  };
}

function followOtherWindows(): void {
  if (!isFollowing) onSavedElsewhere((saved) => void followOtherWindow(saved));
  isFollowing = true;
}

/** A graphic in which nothing was done here goes on with what another window has stored. */
async function followOtherWindow({ id, isPublished, isTrashed }: SavedElsewhere): Promise<void> {
  const design = open.get(id);
  if (isTrashed) {
    design?.noteTrashed();
    return reloadDesigns();
  }
  await design?.noteRestored();
  const { ready, drafts } = designs.get();
  // New, or back from the trash.
  if (ready && !drafts.some((doc) => doc.id === id)) return reloadDesigns();
  // What isn't published yet is told here, too.
  if (design && isPublished) return reloadDesigns();
  if (!design || design.isPending()) return;
  const answer = await getJson<{ overlay: GraphicDoc }>(`/overlay?id=${encodeURIComponent(id)}`);
  // Somebody may have begun here meanwhile, or closed it.
  if (!answer.ok || design.isPending() || open.get(id) !== design) return;
  const { overlay } = answer;
  if ((overlay.updatedAt ?? '') <= (baseRevision(id) ?? '')) return;
  noteRevision(id, overlay.updatedAt);
  listDraft(overlay);
  design.follow(overlay);
}

export async function reloadDesigns(): Promise<void> {
  const [own, onAir] = await Promise.all([listsOf('/overlays'), listsOf('/overlays/published')]);
  if (!own || !onAir) return;
  const { overlays: drafts = [] } = own;
  const { overlays: published = [], delivered = [] } = onAir;
  followOtherWindows();
  const isPending = (id: string) => open.get(id)?.isPending() ?? false;
  // One that comes again by the same id, in a file perhaps, is another.
  const listed = new Set(drafts.map(({ id }) => id));
  for (const { id } of designs.get().drafts) if (!listed.has(id) && !open.has(id)) forgetRevision(id);
  const news = drafts.filter(
    ({ id, updatedAt = '' }) => !isPending(id) && updatedAt > (baseRevision(id) ?? ''),
  );
  noteListed(drafts, isPending);
  designs.set({ ready: true, drafts, published, delivered });
  for (const doc of news) open.get(doc.id)?.follow(doc);
  // This window may have restored one itself, on the page of the trash.
  for (const { id } of drafts) void open.get(id)?.noteRestored();
  // The list is there already: nobody waits for what may be many saves.
  void takeOverKinds(drafts, async (id, begunAs) => {
    // Somebody may have gone on with it since the list was read.
    const doc = designs.get().drafts.find((draft) => draft.id === id);
    return !doc || (await saveDesigns([{ ...doc, begunAs }])).ok;
  });
}

/** After one was saved: the list follows without being read again. */
export function noteSavedDraft(doc: GraphicDoc): void {
  listDraft(doc);
  tellSaved({ id: doc.id, isPublished: false });
}

function listDraft(doc: GraphicDoc): void {
  const { drafts, ...others } = designs.get();
  designs.set({ ...others, drafts: withDoc(drafts, doc) });
}

/** With the time of its saving: that tells whether another window has a newer one. */
export const dated = (
  doc: GraphicDoc,
  { updatedAt }: { readonly updatedAt?: string | undefined },
): GraphicDoc => (updatedAt ? { ...doc, updatedAt } : doc);

/** Stores a copy as a graphic of its own. It stays what its original was begun as, unless it becomes a picture to post. */
export async function saveCopy(made: GraphicDoc, original: GraphicDoc): Promise<Answer> {
  const isOfKind = canvasOffAir(made) === canvasOffAir(original);
  const copy = isOfKind ? made : patched(made, { begunAs: undefined });
  const answer = await editorApi.saveOverlayDraft(copy);
  if (!answer.ok) return answer;
  noteSavedDraft(dated(copy, answer));
  return answer;
}

/** Publishing stores it as the draft, too. */
export function notePublished(doc: GraphicDoc): void {
  const { drafts, published, ...others } = designs.get();
  designs.set({ ...others, drafts: withDoc(drafts, doc), published: withDoc(published, doc) });
  tellSaved({ id: doc.id, isPublished: true });
}

/** Where the graphic is open, it has the new name there, too. */
export async function renameGraphic(doc: GraphicDoc, name: string): Promise<Answer> {
  const renamed = { ...doc, name, slug: nameSlug(name) };
  const handOver = handingOver([doc.id]);
  const answer = await editorApi.saveOverlayDraft(renamed);
  if (!answer.ok) return answer;
  handOver(dated(renamed, answer));
  return answer;
}

/**
 * Stores drafts that were changed together: all of them, or none when somebody has changed one of them meanwhile. Where one
 * is open, one undo leads back.
 */
export async function saveDesigns(docs: readonly GraphicDoc[]): Promise<Answer> {
  if (docs.some(({ id }) => open.get(id)?.isPending())) return { ok: false, error: 'revision_conflict' };
  const handOver = handingOver(docs.map(({ id }) => id));
  const answer = await editorApi.saveOverlayDrafts(docs, { checkBase: true });
  if (!answer.ok) return answer;
  for (const doc of docs) handOver(dated(doc, { updatedAt: answer.revisions?.[doc.id] }));
  return answer;
}

/**
 * Called before something is stored beside open graphics; what it returns brings it to them. Who has gone on with one
 * meanwhile keeps his version: it is based on the one before, so he is asked which of them stays.
 */
function handingOver(ids: readonly string[]): (saved: GraphicDoc) => void {
  const bases = new Map(ids.map((id) => [id, baseRevision(id) ?? '']));
  return (saved) => {
    noteSavedDraft(saved);
    const design = open.get(saved.id);
    if (design?.isPending()) noteRevision(saved.id, bases.get(saved.id));
    else design?.take(saved);
  };
}

/** An earlier version becomes the draft. Where the graphic is open, one undo leads back. */
export async function restoreGraphic(versionId: string): Promise<Answer> {
  const answer = await editorApi.restoreVersion(versionId);
  if (!answer.ok || answer.kind !== 'graphic') return answer;
  noteSavedDraft(answer.draft);
  open.get(answer.draft.id)?.take(answer.draft);
  return answer;
}

/** Takes it off air; it stays as a draft. */
export async function unpublishDesign(id: string): Promise<Answer> {
  const answer = await editorApi.unpublishOverlay(id);
  if (!answer.ok) return answer;
  forget(id, ['published']);
  // Only the service knows whether viewers still have one of it that came in a file.
  await reloadDesigns();
  return answer;
}

/** The draft goes to the trash; what viewers have stays. */
export async function discardDraft(id: string): Promise<Answer> {
  await open.get(id)?.end();
  const answer = await editorApi.deleteOverlayDraft(id);
  if (answer.ok) noteTrashed(id, ['drafts']);
  return answer;
}

/** Draft and published version go to the trash. */
export async function deleteDesign(id: string): Promise<Answer> {
  await open.get(id)?.end();
  const answer = await editorApi.deleteOverlay(id);
  if (answer.ok) noteTrashed(id, ['drafts', 'published']);
  return answer;
}

function noteTrashed(id: string, lists: Parameters<typeof forget>[1]): void {
  forget(id, lists);
  dropOwnCopy({ id });
  tellSaved({ id, isPublished: false, isTrashed: true });
}

/** Out of the trash again. "exists": something else has its id by now. */
export async function restoreDeleted(kind: DesignKind, id: string): Promise<Answer> {
  const answer = await editorApi.restoreFromTrash(kind, id);
  if (kind !== 'graphic') return answer;
  if (answer.ok) tellSaved({ id, isPublished: false });
  // Another window was quicker.
  const isBack =
    !answer.ok && answer.error === 'not_found' && designs.get().drafts.some((doc) => doc.id === id);
  return isBack ? { ok: false, error: 'exists' } : answer;
}

function forget(id: string, lists: readonly ('drafts' | 'published')[]): void {
  if (lists.includes('drafts')) forgetRevision(id);
  const known = designs.get();
  const without = lists.map((list) => [list, known[list].filter((doc) => doc.id !== id)] as const);
  designs.set({ ...known, ...Object.fromEntries(without) });
}

const withDoc = (docs: readonly GraphicDoc[], doc: GraphicDoc) => [
  ...docs.filter(({ id }) => id !== doc.id),
  doc,
];

interface Lists {
  readonly overlays?: readonly GraphicDoc[];
  readonly delivered?: readonly GraphicDoc[];
}

async function listsOf(path: string): Promise<Lists | null> {
  const answer = await getJson<Lists>(path);
  return answer.ok ? answer : null;
}
