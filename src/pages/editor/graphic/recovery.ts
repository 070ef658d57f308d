// Offers what a window that has gone could not save.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import { forgetRevision, noteRevision } from '../api/revisions.ts';
import { goTo } from '../state/intent.ts';
import { createStore, type Store } from '../state/store.ts';
import { createBuilder } from './createBuilder.ts';
import { designs, noteSavedDraft } from './designs.ts';
import { isSameDesign } from './isSameDesign.ts';
import { dropCopy, keepCopy, leftCopies, type RecoveryCopy } from './recoveryCopies.ts';

export const recoveries: Store<readonly RecoveryCopy[]> = createStore<readonly RecoveryCopy[]>([]);

/** Once the lists of graphics are there: what the service has is no offer. */
export async function findRecoveries(): Promise<void> {
  const copies = await leftCopies();
  const stored = new Map(designs.get().drafts.map((doc) => [doc.id, doc]));
  const isStored = ({ doc }: RecoveryCopy) => {
    const draft = stored.get(doc.id);
    return draft !== undefined && isSameDesign(draft, doc);
  };
  for (const copy of copies.filter(isStored)) dropCopy(copy);
  recoveries.set(copies.filter((copy) => !isStored(copy)));
}

export function dismissRecovery(copy: RecoveryCopy): void {
  dropCopy(copy);
  withdraw(copy);
}

/** Opens the graphic with the recovered version; one undo leads back to the stored one. */
export async function recover(copy: RecoveryCopy): Promise<Answer> {
  const doc = migrateGraphicDoc(copy.doc);
  const stored = designs.get().drafts.find(({ id }) => id === doc.id);
  const answer = stored ? await changeInto(doc, stored, copy) : await storeAgain(doc);
  if (answer.ok) dismissRecovery(copy);
  return answer;
}

async function changeInto(doc: GraphicDoc, stored: GraphicDoc, copy: RecoveryCopy): Promise<Answer> {
  if (!(await openGraphic(doc.id))) return unsaved;
  const builder = createBuilder(migrateGraphicDoc(stored));
  // When somebody has stored another version since, the service refuses this one, and the operator decides.
  noteRevision(doc.id, copy.base);
  builder.change(() => doc);
  // The old copy goes only when there is another one.
  return keepCopy(builder.draft) ? { ok: true } : builder.save();
}

/** The service doesn't have it: it was never stored, or is deleted. */
async function storeAgain(doc: GraphicDoc): Promise<Answer> {
  forgetRevision(doc.id);
  const answer = await editorApi.saveOverlayDraft(doc);
  if (!answer.ok) return answer;
  noteSavedDraft(doc);
  return (await openGraphic(doc.id)) ? answer : unsaved;
}

const openGraphic = (docId: string) => goTo({ editor: { kind: 'graphic', design: null, docId } });
const unsaved = { ok: false, error: 'unsaved' } as const;

function withdraw(copy: RecoveryCopy): void {
  recoveries.set(recoveries.get().filter((other) => other !== copy));
}
