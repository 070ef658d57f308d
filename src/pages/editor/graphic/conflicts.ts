// Graphics that two windows have changed. Neither version is written over: the operator says how it goes on.
import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { type Answer, getJson } from '../api/requests.ts';
import { forgetRevision, noteRevision } from '../api/revisions.ts';
import { goTo, place } from '../state/intent.ts';
import { createStore, type Store } from '../state/store.ts';
import { designs, reloadDesigns, restoreDeleted, saveCopy } from './designs.ts';

/** What an open graphic offers to whoever resolves its conflict. */
export interface ConflictingGraphic {
  readonly draft: GraphicDoc;
  /** The service has this version, which is the graphic from now on. One undo leads back. */
  readonly take: (doc: GraphicDoc) => void;
  readonly save: () => Promise<Answer>;
  /** Another window has moved it to the trash. */
  readonly isTrashed: () => boolean;
  readonly resume: () => Promise<Answer>;
  readonly forget: () => Promise<void>;
}

export const conflicts: Store<readonly ConflictingGraphic[]> = createStore<readonly ConflictingGraphic[]>([]);

export function noteConflict(graphic: ConflictingGraphic, isInConflict: boolean): void {
  const known = conflicts.get();
  if (known.includes(graphic) === isInConflict) return;
  conflicts.set(isInConflict ? [...known, graphic] : known.filter((other) => other !== graphic));
}

/** Goes on with what the other window has stored. */
export async function loadOtherVersion(graphic: ConflictingGraphic): Promise<Answer> {
  const { id } = graphic.draft;
  const answer = await getJson<{ overlay: GraphicDoc }>(`/overlay?id=${encodeURIComponent(id)}`);
  if (!answer.ok) return answer;
  noteRevision(id, answer.overlay.updatedAt);
  graphic.take(migrateGraphicDoc(answer.overlay));
  return answer;
}

/** Out of the trash again, with what was changed here. */
export async function bringBack(graphic: ConflictingGraphic): Promise<Answer> {
  const answer = await restoreDeleted('graphic', graphic.draft.id);
  // Somebody was quicker. What he has changed since is a conflict like any other.
  const isBack = answer.ok || answer.error === 'exists' || answer.error === 'not_found';
  if (!isBack) return answer;
  await reloadDesigns();
  return graphic.resume();
}

export async function leaveInTrash(graphic: ConflictingGraphic): Promise<Answer> {
  const { id } = graphic.draft;
  const now = place.get();
  // Whoever has gone on to another one stays there.
  const isOpen = 'editor' in now && now.editor.kind === 'graphic' && (now.editor.docId ?? id) === id;
  await graphic.forget();
  if (isOpen) await goTo({ page: 'projects' });
  return { ok: true };
}

/** Stores this window's version as a graphic of its own, and goes on with that. A name that is taken gets a number. */
export async function keepMineAsCopy(graphic: ConflictingGraphic, name: string): Promise<Answer> {
  const { drafts, published } = designs.get();
  const copy = asNewGraphic(graphic.draft, uniqueDesignName(name, [...drafts, ...published]));
  const answer = await saveCopy(copy, graphic.draft);
  if (!answer.ok) return answer;
  // Opened again it is what the other window has stored.
  await graphic.forget();
  forgetRevision(graphic.draft.id);
  await goTo({ editor: { kind: 'graphic', design: null, docId: copy.id } });
  return answer;
}
