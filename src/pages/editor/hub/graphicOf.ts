// Finds the graphic that is meant, or begins one. Nothing is stored until it is changed, but a post.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { editorApi } from '../api/editorApi.ts';
import { dated, designs, noteSavedDraft, reloadDesigns } from '../graphic/designs.ts';
import type { EditorIntent } from '../state/intent.ts';
import { typeOfGraphic } from './designs/typeOfGraphic.ts';

/** Any feed shows it whole. */
const square = { w: 1080, h: 1080 };
const postSize = { box: square, canvas: square };

/** Stored, or new from a template; null for what is gone. */
export async function graphicOf(intent: EditorIntent): Promise<GraphicDoc | null> {
  if (intent.kind !== 'graphic') return null;
  if (intent.docId !== undefined) return storedGraphic(intent.docId);
  // The library is large, and most who come here have their graphic already.
  const { startGraphic } = await import('../templates/startGraphic.ts');
  const start = intent.start ?? { kind: 'blank' };
  const doc = await startGraphic(start, intent.design);
  if (doc && start.kind === 'blank') return intent.design === 'social' ? { ...doc, ...postSize } : doc;
  // A post is whole as its template has it: whoever chooses one finds it in the social pack.
  if (doc && typeOfGraphic(doc) === 'social') await keep(doc);
  return doc;
}

async function keep(doc: GraphicDoc): Promise<void> {
  const answer = await editorApi.saveOverlayDraft(doc);
  if (answer.ok) noteSavedDraft(dated(doc, answer));
}

/** The draft; without one what is on air. */
async function storedGraphic(id: string): Promise<GraphicDoc | null> {
  await reloadDesigns();
  const { drafts, published } = designs.get();
  const stored = [...drafts, ...published].find((doc) => doc.id === id);
  return stored ? (migrateGraphicDoc(stored) as GraphicDoc) : null;
}
