// Offers what a window that has gone could not save.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { editorApi } from '../api/editorApi.ts';
import { forgetRevision, noteRevision } from '../api/revisions.ts';
import { goTo } from '../state/intent.ts';
import { notify } from '../state/notice.ts';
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
export async function recover(copy: RecoveryCopy): Promise<void> {
  const doc = migrateGraphicDoc(copy.doc);
  const stored = designs.get().drafts.find(({ id }) => id === doc.id);
  if (!stored && !(await storeAgain(doc))) return;
  if (!(await goTo({ editor: { kind: 'graphic', design: null, docId: doc.id } }))) return;
  if (stored) {
    const builder = createBuilder(migrateGraphicDoc(stored));
    // When somebody has stored another version since, the service refuses this one, and the operator decides.
    noteRevision(doc.id, copy.base);
    builder.change(() => doc);
    // The old copy goes only when there is another one.
    if (!keepCopy(builder.draft) && !(await builder.save()).ok) return;
  }
  dismissRecovery(copy);
}

/** The service doesn't have it: it was never stored, or is deleted. */
async function storeAgain(doc: GraphicDoc): Promise<boolean> {
  forgetRevision(doc.id);
  const answer = await editorApi.saveOverlayDraft(doc);
  if (answer.ok) noteSavedDraft(doc);
  else notify('control.studio.recover.failed', { error: answer.error });
  return answer.ok;
}

function withdraw(copy: RecoveryCopy): void {
  recoveries.set(recoveries.get().filter((other) => other !== copy));
}
